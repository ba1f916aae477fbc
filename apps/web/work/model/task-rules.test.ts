/*
 * Pins the rules for status changes, due days, week starts and project colours, along with the
 * English wording of due days. The due-day cases measure from one fixed day, so the outcome does
 * not hang on when the tests run. Label and tone are checked from the same table, which keeps the
 * two in agreement.
 */
import { expect, test, vi } from 'vitest';
import type { TaskStatus } from '#contracts/work/work.ts';
import { dueTone, nextMondayAfter } from '#rules/work/due-rules.ts';
import { canTransition, stepsBack } from '#rules/work/task-statuses.ts';
import { dueLabel } from '#work/texts/due-texts.ts';
import { WORK_TEXTS, type WorkText } from '#work/texts/work-texts.ts';
import { projectColor } from './project-colours.ts';

const TODAY = '2024-03-11';
const w: WorkText = (key, values) => WORK_TEXTS.text('en', key, values);

// `constructor` is a name that plain objects inherit, so a bare lookup in a table of statuses
// would find something there. It must be refused like an unknown status.
test.each([
  ['completed', 'completed', true],
  ['completed', 'open', true],
  ['blocked', 'completed', false],
  ['in_progress', 'open', false],
  ['cancelled', 'open', false],
  ['constructor', 'open', false],
])('from %s to %s: %s', (from, to, isAllowed) => {
  expect(canTransition(from as TaskStatus, to as TaskStatus)).toBe(isAllowed);
});

// A completed task is reopened first, hence two steps to `in_progress`. An empty list means that
// no way back exists.
test.each([
  { from: 'completed', to: 'in_progress', steps: ['open', 'in_progress'] },
  { from: 'completed', to: 'open', steps: ['open'] },
  { from: 'in_progress', to: 'blocked', steps: ['blocked'] },
  { from: 'in_progress', to: 'open', steps: [] },
  { from: 'cancelled', to: 'open', steps: [] },
] as const)('from $from back to $to leads $steps', ({ from, to, steps }) => {
  expect(stepsBack(from, to)).toEqual(steps);
});

// In the first of these zones, the clocks changed on the day before.
test.each(['America/Los_Angeles', 'Pacific/Auckland'])('due days read the same in %s', (zone) => {
  vi.stubEnv('TZ', zone);
  // Six days ahead, the 17th still goes by its weekday; seven days ahead, the 18th takes a date,
  // since `Monday` could be read as today. Another year is written out.
  const cases: [string | null, TaskStatus, string, string?][] = [
    [null, 'open', ''],
    ['2024-03-08', 'open', '3 days late', 'danger'],
    ['2024-03-10', 'blocked', '1 day late', 'danger'],
    ['2024-03-10', 'completed', 'Mar 10'],
    [TODAY, 'open', 'Today', 'warning'],
    [TODAY, 'cancelled', 'Today'],
    ['2024-03-12', 'open', 'Tomorrow'],
    ['2024-03-17', 'open', 'Sunday 17'],
    ['2024-03-18', 'open', 'Mar 18'],
    ['2025-01-01', 'open', 'Jan 1, 2025'],
  ];
  for (const [due_on, status, text, tone] of cases) {
    // `toEqual` treats an undefined `tone` as absent, so rows without a tone fit here as well.
    expect(dueLabel({ due_on, status }, TODAY, 'en', w)).toEqual({ text, tone });
    expect(dueTone({ due_on, status, overdue: false }, TODAY)).toBe(tone);
  }
});

test('the service’s word that a task is overdue holds over the device’s day', () => {
  expect(dueTone({ due_on: TODAY, status: 'open', overdue: true }, TODAY)).toBe('danger');
});

test('work of an archived project is late for nobody', () => {
  // The same day on an ordinary open task reads `3 days late` above; `calledOff` removes both
  // wording and tone.
  const task = { due_on: '2024-03-08', status: 'open', calledOff: 'task' } as const;
  expect(dueLabel(task, TODAY, 'en', w)).toEqual({ text: 'Mar 8' });
  expect(dueTone({ ...task, overdue: false }, TODAY)).toBeUndefined();
});

test('next week begins on the Monday strictly after', () => {
  // A Sunday, a Monday and a Friday: the Monday itself must move on a full week, to the 13th.
  expect(['2024-05-05', '2024-05-06', '2024-05-10'].map(nextMondayAfter)).toEqual([
    '2024-05-06',
    '2024-05-13',
    '2024-05-13',
  ]);
});

test('a project’s colour follows from its id', () => {
  expect([projectColor('abc'), projectColor(null)]).toEqual(['#0891b2', '#9aa3b2']);
});
