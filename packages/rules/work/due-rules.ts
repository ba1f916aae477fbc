import { addDays, weekdayOf } from '#contracts/calendar-days.ts';
import type { WorkTask } from '#contracts/work/work.ts';
import { isUnfinished } from './task-statuses.ts';

type Dated = Pick<WorkTask, 'status' | 'due_on' | 'calledOff'>;

export function isToDo({ status, calledOff }: Omit<Dated, 'due_on'>): boolean {
  return isUnfinished({ status }) && !calledOff;
}

/** It may be finished on the whole of its due day. */
export function isOverdue(task: Dated, today: string): boolean {
  return isToDo(task) && task.due_on !== null && task.due_on < today;
}

/** The colour of its due date. */
export function dueTone(
  task: Dated & Pick<WorkTask, 'overdue'>,
  today: string,
): 'danger' | 'warning' | undefined {
  if (!task.due_on || !isToDo(task)) return undefined;
  if (task.overdue || isOverdue(task, today)) return 'danger';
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
