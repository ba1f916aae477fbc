/*
 * Pins down the pure rules behind the flow editor: when a flow counts as complete, how waits are
 * shown and switched, how attribute values are kept, and how steps move. Presets serve as sample
 * flows here, so changing their steps can break these tests as well.
 */
import { expect, test } from 'vitest';
import type { AutomationStep, AutomationTrigger } from '#contracts/mail/automations/automations.ts';
import {
  countIn,
  isFlowComplete,
  moveStep,
  newStep,
  unitOf,
  valueAsKept,
  withWaitMode,
} from './flow-rules.ts';
import { AUTOMATION_PRESETS } from './presets.ts';

/**
 * A complete trigger, so that the steps alone decide the outcome in the cases that use it
 * unchanged.
 */
const LIST: AutomationTrigger = { type: 'list_joined', listId: 'news' };
const wait = (until: string): AutomationStep => ({ id: 'w', type: 'wait', until });
/**
 * Everything but the value is filled in, so an empty value is the one thing that can make this
 * step incomplete.
 */
const condition = (value: string): AutomationStep => ({
  id: 'c',
  type: 'condition',
  rule: { op: 'and', rules: [{ field: 'company', operator: 'equals', value }] },
  skip: 1,
});

// The times test both form and range: "9:00" lacks a digit, and "24:00" has the right form but
// lies past the last minute of the day.
test.each([
  {
    of: 'a trigger without its list',
    trigger: { ...LIST, listId: '' },
    steps: [],
    complete: false,
  },
  { of: 'no steps yet', trigger: LIST, steps: [], complete: true },
  { of: 'a time of day', trigger: LIST, steps: [wait('09:05')], complete: true },
  { of: 'a time with one digit', trigger: LIST, steps: [wait('9:00')], complete: false },
  { of: 'a time beyond the day', trigger: LIST, steps: [wait('24:00')], complete: false },
  {
    of: 'a condition without rules',
    trigger: LIST,
    steps: [newStep('condition')],
    complete: false,
  },
  { of: 'a rule without its value', trigger: LIST, steps: [condition('')], complete: false },
  { of: 'a whole rule', trigger: LIST, steps: [condition('Noor')], complete: true },
  {
    of: 'a preset without a template',
    trigger: LIST,
    steps: AUTOMATION_PRESETS.welcome(''),
    complete: false,
  },
])('$of: complete is $complete', ({ trigger, steps, complete }) => {
  expect(isFlowComplete(trigger, steps)).toBe(complete);
});

// 120 is no multiple of 1440 but is one of 60, so it opens as 2 hours; 90 leaves 30 over an hour
// and stays in minutes.
test.each([
  { minutes: 90, unit: 'minutes', count: 90 },
  { minutes: 120, unit: 'hours', count: 2 },
  { minutes: 2880, unit: 'days', count: 2 },
] as const)('$minutes minutes open as $count $unit', ({ minutes, unit, count }) => {
  expect([unitOf(minutes), countIn(unit, minutes)]).toEqual([unit, count]);
});

// Dates are read day first, so "3/4/2027" is the third of April. What cannot be read, such as
// "soon", stays as written, and so does input for a text attribute or one of unknown type.
test.each([
  ['date', '3/4/2027', '2027-04-03'],
  ['number', '1,250', '1250'],
  ['boolean', 'yes', 'true'],
  ['date', 'soon', 'soon'],
  ['text', '3/4/2027', '3/4/2027'],
  [undefined, '1,250', '1,250'],
] as const)('an attribute (%s) keeps "%s" as "%s"', (type, written, kept) => {
  expect(valueAsKept(type, written)).toBe(kept);
});

// The 90 minutes are dropped on the way to "until", so the way back gives the usual 60.
test('changing a wait over and back forgets its minutes', () => {
  const until = withWaitMode({ id: 'w', type: 'wait', minutes: 90 }, 'until');
  expect(until).toEqual({ id: 'w', type: 'wait', until: '09:00' });
  expect(withWaitMode(until, 'duration')).toEqual({ id: 'w', type: 'wait', minutes: 60 });
});

test('steps change places with their neighbour, and stop at the ends', () => {
  const steps = AUTOMATION_PRESETS.followup('letter');
  // Finds each moved step by identity, so this also checks that moving reuses the step objects and
  // does not copy them.
  const order = (moved: AutomationStep[]) => moved.map((step) => steps.indexOf(step));
  expect(order(moveStep(steps, 1, -1))).toEqual([1, 0, 2, 3]);
  expect(order(moveStep(steps, 1, 1))).toEqual([0, 2, 1, 3]);
  expect(order(moveStep(steps, 0, -1))).toEqual([0, 1, 2, 3]);
  expect(order(moveStep(steps, 3, 1))).toEqual([0, 1, 2, 3]);
});
