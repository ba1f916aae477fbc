import type { Language } from '#contracts/language.ts';
import type { Named, WorkTask } from '#contracts/work/work.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import {
  cite,
  paragraphs,
  plainName,
  replyTable,
  sayingIn,
} from '#service/records/assistant-help.ts';

export const MOST_LISTED = 10;

export const STATE_WORDS = defineTexts({
  open: ['Open', 'مفتوحة'],
  in_progress: ['In progress', 'قيد التنفيذ'],
  blocked: ['Blocked', 'متعثّرة'],
  completed: ['Done', 'منجزة'],
  cancelled: ['Cancelled', 'ملغاة'],
  called_off: ['Called off', 'توقف العمل عليها'],
  on_track: ['On track', 'على المسار'],
  at_risk: ['At risk', 'معرّض للتأخير'],
  off_track: ['Off track', 'خارج المسار'],
});

export const citeTask = (task: Named) => cite('tasks', task);
export const citeProject = (project: Named) => cite('projects', project);

export function namesOf(items: readonly Named[], language: Language): string {
  return items.map(({ name }) => plainName(name)).join(sayingIn(language)(', ', '، '));
}

/** Says who does each of them, unless all are the asker's own. */
export function taskTable(
  tasks: readonly WorkTask[],
  language: Language,
  { areOwn = false } = {},
): string {
  const say = sayingIn(language);
  const who = ({ assignees }: WorkTask) =>
    assignees.map(({ name }) => name).join(say(', ', '، ')) || '—';
  const rows = tasks
    .slice(0, MOST_LISTED)
    .map((task) => [
      task.name,
      ...(areOwn ? [] : [who(task)]),
      STATE_WORDS.text(language, task.status),
      formatMediumDate(task.due_on, language),
    ]);
  const heads = [
    say('Task', 'المهمة'),
    ...(areOwn ? [] : [say('Assigned to', 'المكلَّف')]),
    say('Status', 'الحالة'),
    say('Due', 'الاستحقاق'),
  ];
  return paragraphs(replyTable(heads, rows), moreThanListed(tasks, language));
}

export function moreThanListed({ length }: readonly unknown[], language: Language) {
  const more = length - MOST_LISTED;
  return more > 0 && sayingIn(language)(`And ${more} more.`, `وغيرها: ${more}.`);
}
