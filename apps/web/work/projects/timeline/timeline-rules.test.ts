/*
 * Checks the timeline's geometry and row order in plain numbers. Nearly all cases share one month
 * window, 3 March to 13 April 2025, with days of 34 px and rows of 44 px. Rows are built by
 * `timelineRows`, so its sorting and choice of shape count in the results too.
 */
import { expect, test } from 'vitest';
import {
  dependencyLines,
  placeOf,
  scrollStartFor,
  scrollTopFor,
  timelineRows,
  windowAround,
} from './timeline-rules.ts';

const march = windowAround('2025-03-10', 'month');
/**
 * Null passes through, so a task can lack either date.
 */
const day = (text: string | null) => text && `2025-${text}`;
const task = (name: string, start: string | null, due: string | null) =>
  ({ id: name, name, status: 'open', starts_on: day(start), due_on: day(due) }) as const;

test('a month starts a week before its anchor and has 42 days', () => {
  expect([march.days[0], march.days.at(-1), march.days.length]).toEqual([
    '2025-03-03',
    '2025-04-13',
    42,
  ]);
});

// 4 March is column 1, so its offset is 34 + 3 = 37, and three days are 3 * 34 - 6 = 96 wide.
test.each([
  ['inside', '03-04', '03-06', { isVisible: true, offset: 37, width: 96 }],
  ['only due', null, '03-04', { isVisible: true, offset: 37, width: 12 }],
  ['due before its start', '03-06', '03-04', { isVisible: true, offset: 105, width: 28 }],
  ['longer than the window', '01-01', '12-31', { isVisible: true, offset: 3, width: 1422 }],
  ['after the window', '05-01', '05-09', { isVisible: false, offset: 1397, width: 28 }],
])('a task %s has its place', (name, start, due, place) => {
  const rows = timelineRows([task(name, start, due)], []);
  expect(rows.map((row) => placeOf(row, march))).toEqual([place]);
});

test.each([
  ['above every bar goes down to the first', 0, 440],
  ['among the bars stays', 500, 500],
  ['below every bar goes up to the first', 900, 440],
])('a frame %s', (_, top, expected) => {
  // Ten rows lie before the window, so the visible bars start at 10 * 44 = 440.
  const tasks = ['01-05', '03-12', '06-01'].flatMap((due) => Array(10).fill(task(due, null, due)));
  expect(scrollTopFor(timelineRows(tasks, []), march, { top, height: 400 })).toBe(expected);
});

test('a phone opens on the eve of the anchor, a wide frame on the first day', () => {
  // The eight days up to the anchor need 272 px: more than 226, so six are skipped, 6 * 34 = 204.
  expect([226, 900].map((room) => scrollStartFor(march, room))).toEqual([204, 0]);
});

test('rows go by day and name, and lines join only those that have a date', () => {
  const rows = timelineRows(
    [task('c', '03-05', null), task('b', '03-03', '03-03'), task('undated', null, null)],
    [
      { id: 'a', name: 'a', due_on: '2025-03-05' },
      { id: 'open end', name: 'open end', due_on: null },
    ],
  );
  expect(rows.map(({ id }) => id)).toEqual(['b', 'a', 'c']);
  const edges = ['b', 'undated'].map((id) => ({ id, task_id: 'c', depends_on_id: id }));
  expect(dependencyLines(edges, rows, march)).toEqual([{ id: 'b', path: 'M31 22 h10 V110 H71' }]);
});
