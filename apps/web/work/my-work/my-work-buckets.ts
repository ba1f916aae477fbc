/*
 * Spreads the tasks from the service's lists over buckets by due day, keeping each task once.
 */
import type { MyWork, WorkTask } from '#contracts/work/work.ts';
import { type Bucket, byDueDay, myWorkBucket } from '#rules/work/due-rules.ts';

export type Buckets = Record<Bucket, WorkTask[]>;

const LISTS = ['overdue', 'blocked', 'today', 'upcoming', 'later'] as const;

export function bucketsOf(work: Pick<MyWork, 'day' | (typeof LISTS)[number]>): Buckets {
  const buckets: Buckets = { overdue: [], today: [], week: [], later: [], none: [] };
  // The lists may overlap, for instance when a blocked task is also overdue; the first one met is
  // kept.
  const seen = new Set<string>();
  for (const task of LISTS.flatMap((list) => work[list])) {
    if (!seen.has(task.id)) buckets[myWorkBucket(task, work.day)].push(task);
    seen.add(task.id);
  }
  // Sorts the new arrays in place, which leaves the service's lists as they were.
  for (const tasks of [buckets.overdue, buckets.week, buckets.later]) tasks.sort(byDueDay);
  return buckets;
}
