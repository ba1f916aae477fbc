/*
 * Offers a task to a fixed row of skills and returns the first idea that one gives; undefined
 * passes the task on. A request with the words of both move and add is thus offered to move first.
 */
import { add, move, remove } from './skills/arranging-skills.ts';
import { colour } from './skills/colour-skill.ts';
import {
  alignment,
  brandLook,
  columnWidth,
  hideOnPhones,
  size,
  spacing,
} from './skills/look-skills.ts';
import type { Idea, Skill, Task } from './skills/task.ts';
import { replacePicture, rewrite } from './skills/writing-skills.ts';

/** The first that understands the request answers it: "add a green button" adds. */
const SKILLS: readonly Skill[] = [
  remove,
  move,
  add,
  hideOnPhones,
  brandLook,
  colour,
  columnWidth,
  size,
  rewrite,
  replacePicture,
  spacing,
  alignment,
];

export function editFor(task: Task): Idea {
  for (const skill of SKILLS) {
    const idea = skill(task);
    // An idea without operations, such as a refusal to remove the footer, ends the search too.
    if (idea) return idea;
  }
  return {
    summary: task.say(
      'I found no change in that. Name a part of the email and what should become of it, such as "make the button green".',
      'لم أجد في ذلك تغييرًا. سمِّ جزءًا من الرسالة وما تريده له، مثل «اجعلي الزر أخضر».',
    ),
    operations: [],
  };
}
