/*
 * Holds which status a task may move to from which, and answers questions about such moves from
 * that one table, including a way back through one status in between.
 */
import type { TaskStatus } from '#contracts/work/work.ts';

export const TASK_TRANSITIONS: Readonly<Record<TaskStatus, readonly TaskStatus[]>> = {
  open: ['in_progress', 'completed', 'cancelled'],
  in_progress: ['blocked', 'completed', 'cancelled'],
  blocked: ['in_progress', 'cancelled'],
  completed: ['open'],
  cancelled: [],
};

export const BOARD_STATUSES = ['open', 'in_progress', 'blocked', 'completed'] as const;

export function canTransition(from: TaskStatus, to: TaskStatus): boolean {
  if (from === to) return true;
  // The own-key check makes a status outside the table yield false instead of failing.
  return Object.hasOwn(TASK_TRANSITIONS, from) && TASK_TRANSITIONS[from].includes(to);
}

/** The steps that take a change back, without closing the task on the way; none where there is no way. */
export function stepsBack(from: TaskStatus, to: TaskStatus): TaskStatus[] {
  if (canTransition(from, to)) return [to];
  // From completed to in_progress the way leads through open. From in_progress to open there is
  // none, as only completed leads there and it counts as closed.
  const between = TASK_TRANSITIONS[from].find(
    (status) => isUnfinished({ status }) && canTransition(status, to),
  );
  return between ? [between, to] : [];
}

export function isUnfinished({ status }: { status: string }): boolean {
  return status !== 'completed' && status !== 'cancelled';
}
