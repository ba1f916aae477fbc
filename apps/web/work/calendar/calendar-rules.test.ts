import { expect, test } from 'vitest';
import type { WorkTask } from '#contracts/work/work.ts';
import { daysOf, entriesByDay, rangeOf, readDrop, turnPage } from './calendar-rules.ts';

const task = { id: 'a', status: 'open', starts_on: null, due_on: '2025-03-12' } as WorkTask;

test.each([
  ['month', '2025-03-31', '2025-02-23', '2025-04-05'],
  ['month', '2026-02-10', '2026-02-01', '2026-02-28'],
  ['week', '2025-03-09', '2025-03-09', '2025-03-15'],
  ['week', '2025-03-15', '2025-03-09', '2025-03-15'],
] as const)('the %s of %s runs from %s to %s', (view, day, from, to) => {
  expect(rangeOf(view, day)).toEqual({ from, to });
});

test('turning from the last day of January skips no month', () => {
  expect(turnPage('month', '2025-01-31', 1)).toBe('2025-02-01');
  expect(turnPage('month', '2025-01-31', -1)).toBe('2024-12-01');
});

test.each([
  ['{"id":"a","kind":"start"}', '2025-03-12', 'startsOn'],
  ['{"id":"a","kind":"other"}', '2025-03-13', 'dueOn'],
  ['{"id":"a","kind":"due"}', '2025-03-12', undefined],
  ['{"id":"gone"}', '2025-03-13', undefined],
  ['null', '2025-03-13', undefined],
  ['some text', '2025-03-13', undefined],
])('dropping %s on %s changes %s', (payload, day, field) => {
  expect(readDrop(payload, [task], day)?.field).toBe(field);
});

test('a task marks its start and its due day, leave every day, and a hidden layer none', () => {
  const days = daysOf({ from: '2025-03-11', to: '2025-03-13' });
  const work = { tasks: [{ ...task, starts_on: '2025-03-11' }], milestones: [] };
  const events = {
    meetings: [],
    leave: [{ name: 'N', startsOn: '2025-01-01', endsOn: '2025-03-12' }],
  };
  const kinds = (layers: ('tasks' | 'leave')[]) =>
    [...entriesByDay(days, layers, work, events).values()].map((day) =>
      day.map(({ kind }) => kind),
    );
  expect(kinds(['tasks', 'leave'])).toEqual([['leave', 'start'], ['leave', 'due'], []]);
  expect(kinds(['tasks'])).toEqual([['start'], ['due'], []]);
});
