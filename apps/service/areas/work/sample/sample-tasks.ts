/*
 * Turns the task stories into stored tasks with a believable past. For each story it works out an
 * age, adds the task as the manager at that time, then records its change of status and its
 * comments as later events by other people. Tasks are added in the order written, and a story's
 * parent and the tasks it waits for stand before it, so they exist by then.
 */
import { addDays } from '#contracts/calendar-days.ts';
import { addTask } from '#service/areas/work/tasks/task-changes.ts';
import { saveComment } from '#service/areas/work/tasks/task-comments.ts';
import { saveWithEvent, type Task, tasksOf } from '#service/areas/work/work-records.ts';
import { companyDay } from '#service/directory/company-day.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { sampleActor, samplePerson } from '#service/sample/people.ts';
import { LABELS, STORIES_BY_PROJECT, type TaskStory } from './task-stories.ts';

/**
 * Returns null for a missing key, which is how tasks outside a project or milestone get an empty
 * link.
 */
const idOf = (kind: string, key?: string | null) => (key ? sampleId(`${kind} ${key}`) : null);

export function addSampleTasks(company: CompanyContext): void {
  const today = companyDay(company);
  for (const [project, stories] of STORIES_BY_PROJECT) {
    for (const [key, story] of Object.entries(stories)) {
      const daysAgo = ageOf(story);
      // The actor's time and created_on come from the same daysAgo, so the two agree.
      const task = addTask(sampleActor(company, 'manager', { daysAgo }), {
        ...fieldsOf(key, story, today),
        project_id: idOf('project', project),
        created_on: addDays(today, -daysAgo),
      });
      addHistory(company, task, story);
    }
  }
}

/** Planned a week before its first day; what lies ahead, on one of the last sixteen days. */
function ageOf({ starts, due }: TaskStory): number {
  // The start day counts first, then the due day. A story with neither is treated as 5 and comes
  // out 7 days old.
  const first = starts ?? due ?? 5;
  // A first day of -5 gives 12 days ago. From today on, the remainder keeps the age between 2 and
  // 16: 8 gives 10, 14 gives 16 and 15 gives 2 again.
  return first < 0 ? 7 - first : 2 + (first % 15);
}

function fieldsOf(key: string, story: TaskStory, today: string) {
  const { name, description, status, priority, approval, file } = story;
  // Compared with undefined, because 0 is a real offset meaning today.
  const day = (offset?: number) => (offset === undefined ? null : addDays(today, offset));
  // A completion day is set only for completed tasks, even if the story gives one. An approval of
  // either kind also marks the task as requiring it.
  return {
    id: sampleId(`task ${key}`),
    name,
    description,
    status,
    priority,
    milestone_id: idOf('milestone', story.milestone),
    parent_id: idOf('task', story.parent),
    starts_on: day(story.starts),
    due_on: day(story.due),
    completed_on: status === 'completed' ? day(story.completed ?? story.due) : null,
    assignee_ids: story.who?.map((who) => samplePerson(who).memberId),
    labels: story.labels?.map((label) => ({ id: sampleId(`label ${label}`), ...LABELS[label] })),
    attachments: file
      ? [{ id: sampleId(`attachment ${key}`), file_id: sampleId(`file ${file}`) }]
      : [],
    dependencies: story.after?.map((other) => ({
      id: sampleId(`dependency ${key} ${other}`),
      depends_on_id: sampleId(`task ${other}`),
    })),
    approval_required: approval !== undefined,
    approval: approval && { status: approval },
  } satisfies Partial<Task>;
}

function addHistory(company: CompanyContext, created: Task, story: TaskStory): void {
  // The first person named acts for the task, or the manager if nobody is.
  const { status, who: [assignee = 'manager'] = [] } = story;
  let task = created;
  if (status && status !== 'open') {
    const isDone = status === 'completed';
    // The sign is turned round: a task completed on day -9 is recorded 9 days ago. Other changes
    // of status are dated a day and a half back.
    const daysAgo = isDone ? -(story.completed ?? story.due ?? 0) : 1.5;
    const actor = sampleActor(company, assignee, { daysAgo });
    // The task already has this status from its creation; the event adds the step to its history.
    task = saveWithEvent(actor, tasksOf, task, isDone ? 'task.completed' : 'entity.updated', {
      to: status,
    });
  }
  for (const [by, hoursAgo, body] of story.comments ?? []) {
    // Each save returns the task for the next one, so the comments build on the latest record.
    task = saveComment(sampleActor(company, by, { daysAgo: hoursAgo / 24 }), task, body);
  }
}
