import { addDays, weekdayOf } from '#contracts/calendar-days.ts';
import type { TaskStatus, WorkTask } from '#contracts/work/work.ts';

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
  return Object.hasOwn(TASK_TRANSITIONS, from) && TASK_TRANSITIONS[from].includes(to);
}

/** The steps that take a change back, without closing the task on the way; none where there is no way. */
export function stepsBack(from: TaskStatus, to: TaskStatus): TaskStatus[] {
  if (canTransition(from, to)) return [to];
  const between = TASK_TRANSITIONS[from].find(
    (status) => isUnfinished({ status }) && canTransition(status, to),
  );
  return between ? [between, to] : [];
}

export function isUnfinished({ status }: { status: string }): boolean {
  return status !== 'completed' && status !== 'cancelled';
}

export function dueTone(
  task: Pick<WorkTask, 'status' | 'due_on' | 'overdue'>,
  today: string,
): 'danger' | 'warning' | undefined {
  if (!task.due_on || !isUnfinished(task)) return undefined;
  if (task.overdue || task.due_on < today) return 'danger';
  return task.due_on === today ? 'warning' : undefined;
}

/** The first such day strictly after `day`; 0 is Sunday. */
export function nextWeekdayAfter(day: string, weekday: number): string {
  return addDays(day, (weekday - weekdayOf(day) + 7) % 7 || 7);
}

export function nextMondayAfter(day: string): string {
  return nextWeekdayAfter(day, 1);
}

/** What has no day comes last. */
export function byDueDay(one: { due_on: string | null }, other: { due_on: string | null }): number {
  return (one.due_on ?? '9999').localeCompare(other.due_on ?? '9999');
}

export type Bucket = 'overdue' | 'today' | 'week' | 'later' | 'none';

type Dated = Pick<WorkTask, 'due_on' | 'starts_on'> & { overdue?: boolean };

/** What has started counts as today; "week" is the six days after today, not a calendar week. */
export function myWorkBucket({ overdue, due_on, starts_on }: Dated, day: string): Bucket {
  if (overdue || (due_on && due_on < day)) return 'overdue';
  if (due_on === day || (starts_on && starts_on <= day)) return 'today';
  const reference = due_on ?? starts_on;
  if (!reference) return 'none';
  return reference <= addDays(day, 6) ? 'week' : 'later';
}
