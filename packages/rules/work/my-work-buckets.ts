/*
 * Sorts tasks into buckets by their days, relative to the day that the work itself carries. The
 * lists are walked in a fixed order, a task met again is skipped, and its dates rather than its
 * list decide the bucket.
 */
import { addDays } from '#contracts/calendar-days.ts';
import type { MyWork, WorkTask } from '#contracts/work/work.ts';
import { byDueDay } from './due-rules.ts';

export type Bucket = 'overdue' | 'today' | 'week' | 'later' | 'none';

type Dated = Pick<WorkTask, 'due_on' | 'starts_on'> & { overdue?: boolean };

/** What has started counts as today; "week" is the six days after today, not a calendar week. */
export function myWorkBucket({ overdue, due_on, starts_on }: Dated, day: string): Bucket {
  if (overdue || (due_on && due_on < day)) return 'overdue';
  // Lateness was ruled out above, so a started task lands here even if it is due weeks from now.
  if (due_on === day || (starts_on && starts_on <= day)) return 'today';
  const reference = due_on ?? starts_on;
  if (!reference) return 'none';
  return reference <= addDays(day, 6) ? 'week' : 'later';
}

export type Buckets = Record<Bucket, WorkTask[]>;

const LISTS = ['overdue', 'blocked', 'today', 'upcoming', 'later'] as const;

export function bucketsOf(work: Pick<MyWork, 'day' | (typeof LISTS)[number]>): Buckets {
  const buckets: Buckets = { overdue: [], today: [], week: [], later: [], none: [] };
  const seen = new Set<string>();
  for (const task of LISTS.flatMap((list) => work[list])) {
    if (!seen.has(task.id)) buckets[myWorkBucket(task, work.day)].push(task);
    seen.add(task.id);
  }
  // Today and none keep the order of the lists; tasks without a due day go last.
  for (const tasks of [buckets.overdue, buckets.week, buckets.later]) tasks.sort(byDueDay);
  return buckets;
}
