/*
 * Puts a task away together with everything below it, and brings the same group back. Archiving
 * stamps each task with its former status and the id of the task that was archived, and restoring
 * gathers the group by that id. A restored task is fitted to what changed meanwhile: its parent's
 * project, people who left, and dependencies that would now run in a circle.
 */
import { isUnfinished } from '#rules/work/task-statuses.ts';
import { hasLeft } from '#service/areas/work/assignees.ts';
import {
  asBefore,
  getTask,
  subtasksOf,
  type Task,
  tasksOf,
} from '#service/areas/work/work-records.ts';
import type { ActorContext, CompanyContext } from '#service/frame/context.ts';
import { revise } from '#service/frame/versions.ts';
import { openCircles } from './task-dependencies.ts';
import { saveTask } from './task-news.ts';
import { planReminder } from './task-reminders.ts';

/** Its subtasks go with it. */
export function archiveTask(actor: ActorContext, task: Task, version: number) {
  // When T is archived, its blocked subtask gets { from: 'blocked', withId: T }, and T carries its
  // own id too.
  const archived = ({ status }: Task) => ({
    status: 'archived' as const,
    archived: { from: status, withId: task.id },
  });
  for (const below of allBelow(actor, task)) tasksOf(actor).update(below.id, archived(below));
  const kept = { ...revise(task, version, {}), ...archived(task) };
  return saveTask(actor, kept, 'entity.archived');
}

/** The subtasks that went with it come back too, but not those that were archived before. */
export function restoreTask(actor: ActorContext, task: Task, version: number): Task {
  const parent = tasksOf(actor).find(task.parent_id ?? '');
  // Meanwhile the task above may have gone to another project.
  const isMoved = parent !== undefined && parent.project_id !== task.project_id;
  // A milestone belongs to one project, so it is dropped when the project changes. If nothing
  // moved, this is false and spreads to nothing.
  const placing = isMoved && { project_id: parent.project_id, milestone_id: null };
  const restored = withoutLeavers(actor, revise(task, version, { ...placing }));
  const below = tasksOf(actor)
    .all()
    .filter(({ id, archived }) => archived?.withId === task.id && id !== task.id)
    .map((one) => withoutLeavers(actor, { ...asBefore(one), ...placing }));
  for (const one of below) tasksOf(actor).save(one);
  for (const one of [restored, ...below]) planReminder(actor, one);
  saveTask(actor, restored, 'entity.restored');
  // Has to follow the saves, since the search for circles reads the stored tasks. It may cut
  // dependencies, hence the fresh read for the answer.
  openCircles(actor, [restored, ...below]);
  return getTask(actor, task.id);
}

/** Who left the company meanwhile has no open tasks. */
function withoutLeavers(actor: ActorContext, task: Task): Task {
  if (!isUnfinished(task)) return task;
  return { ...task, assignee_ids: task.assignee_ids.filter((id) => !hasLeft(actor, id)) };
}

/**
 * Goes down to any depth, each child before its own children. The task itself is not included.
 */
export function allBelow(company: CompanyContext, task: Task): Task[] {
  return subtasksOf(company, task.id).flatMap((child) => [child, ...allBelow(company, child)]);
}
