/*
 * Checks which bucket a task falls into on a fixed day, and how several lists merge into sorted
 * buckets without repeats.
 */
import { expect, test } from 'vitest';
import type { WorkTask } from '#contracts/work/work.ts';
import { bucketsOf, myWorkBucket } from './my-work-buckets.ts';

const day = '2025-03-10';
const task = (fields: Partial<WorkTask>) =>
  ({ overdue: false, due_on: null, starts_on: null, ...fields }) as WorkTask;

// The 16th is six days after the 10th and still "week"; the 17th is "later", even for a task that
// starts within the week, because the due day outranks a future start.
test.each([
  [{ due_on: '2025-03-09' }, 'overdue'],
  [{ due_on: day, overdue: true }, 'overdue'],
  [{ due_on: day }, 'today'],
  [{ starts_on: '2025-03-07', due_on: '2025-03-20' }, 'today'],
  [{ due_on: '2025-03-16' }, 'week'],
  [{ starts_on: '2025-03-12' }, 'week'],
  [{ starts_on: '2025-03-12', due_on: '2025-03-17' }, 'later'],
  [{}, 'none'],
])('%o belongs to %s', (fields, bucket) => {
  expect(myWorkBucket(task(fields), day)).toBe(bucket);
});

test('a task of two lists shows once, and one that only has a start comes last', () => {
  const twice = task({ id: 'twice', due_on: '2025-03-15' });
  const starting = task({ id: 'starting', starts_on: '2025-03-11' });
  const sooner = task({ id: 'sooner', due_on: '2025-03-12' });
  const lists = { blocked: [starting, twice], upcoming: [twice, sooner] };
  // Input order is starting, twice, sooner, so the expected order comes from sorting alone.
  const { week } = bucketsOf({ day, overdue: [], today: [], later: [], ...lists });
  expect(week.map(({ id }) => id)).toEqual(['sooner', 'twice', 'starting']);
});
