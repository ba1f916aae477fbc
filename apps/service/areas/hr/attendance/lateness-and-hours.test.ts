/*
 * Checks how one day's stints and plan become a status and minute counts, and how a month adds
 * them up. Small builders turn clock times on a single UTC day into spans, plans and day facts,
 * which go through monthFigures together with a chosen present moment. The table looks at one day
 * per case; the tests after it cover what depends on several days or on the totals.
 */
import { expect, test } from 'vitest';
import { type DayPlan, monthFigures } from './lateness-and-hours.ts';

const leniency = () => ({ graceMinutes: 10, lateAllowance: 1 });
const at = (time: string) => Date.parse(`2026-06-01T${time}Z`);
/**
 * Takes exactly "HH:MM-HH:MM", since it cuts at fixed positions. Times with seconds have to go
 * through the helper above directly.
 */
const span = (times: string) => ({ from: at(times.slice(0, 5)), to: at(times.slice(6)) });
/**
 * Changes come last and win, but nothing is recomputed: a plan given breaks still expects 480
 * minutes.
 */
const plan = (changes: object = {}): DayPlan => ({
  kind: 'fixed',
  ...span('09:00-17:00'),
  breaks: [],
  expectedMinutes: 480,
  isDue: true,
  ...changes,
});
const day = (stints: string[], changes?: object) => ({
  date: '2026-06-01',
  plan: plan(changes),
  stints: stints.map(span),
  edited: false,
});

// In the split day, leaving at 12:00 misses 300 minutes until 17:00, less the 120 of the break:
// 180. In the night case, arriving at 19:05 is measured from the end of the rest at 19:00, and
// those 5 minutes are within the grace.
test.each([
  { when: 'not there yet', facts: day([]), now: '16:59', is: { status: 'upcoming' } },
  { when: 'never came', facts: day([]), is: { status: 'absent' } },
  { when: 'nothing was recorded then', facts: day([], { isDue: false }), is: { status: 'off' } },
  { when: 'within the grace', facts: day(['09:10-17:00']), is: { status: 'present' } },
  { when: 'past it', facts: day(['09:11-17:00']), is: { status: 'late', lateMinutes: 11 } },
  {
    when: 'still there',
    facts: day(['09:00-17:00']),
    now: '10:15',
    is: { status: 'working', open: true, workedMinutes: 75, lastOut: null },
  },
  {
    when: 'out for lunch and gone early',
    facts: day(['09:00-12:00', '13:00-16:30']),
    is: { workedMinutes: 390, earlyLeaveMinutes: 30 },
  },
  {
    when: 'out for lunch',
    facts: day(['09:00-12:00']),
    now: '12:30',
    is: { workedMinutes: 180, earlyLeaveMinutes: 0 },
  },
  {
    when: 'in and out between two minutes',
    facts: { ...day([]), stints: [{ from: at('09:00:40'), to: at('17:00:20') }] },
    is: { workedMinutes: 480 },
  },
  { when: 'in early', facts: day(['08:30-17:00']), is: { overtimeMinutes: 30 } },
  {
    when: 'staying through a break',
    facts: day(['09:00-17:00'], { breaks: [span('12:00-14:00')] }),
    is: { workedMinutes: 360 },
  },
  {
    when: 'there for half of a split day',
    facts: day(['09:00-12:00'], { breaks: [span('12:00-14:00')] }),
    is: { workedMinutes: 180, earlyLeaveMinutes: 180 },
  },
  {
    when: 'the night before was free',
    facts: day(['19:05-20:00'], {
      ...span('00:00-20:00'),
      breaks: [span('06:00-19:00')],
      rest: span('06:00-19:00'),
    }),
    is: { status: 'present', lateMinutes: 0 },
  },
  {
    when: 'hours are flexible',
    facts: day(['11:00-13:00'], { kind: 'flexible_daily' }),
    is: { status: 'present', lateMinutes: 0, earlyLeaveMinutes: 0 },
  },
])('when $when', ({ facts, now = '20:00', is }) => {
  // By default it is 20:00, when the planned hours are over. Only the fields a case names are
  // compared.
  expect(monthFigures([facts], leniency, at(now)).days[0]).toMatchObject(is);
});

// The absent day between them has no late minutes and so uses up no allowance: 30 minutes late is
// tolerated, 20 minutes late is counted.
test('the allowance goes to the first late arrivals of the month', () => {
  const facts = [day(['09:30-17:00']), day([]), day(['09:20-17:00'])];
  const { days, totals } = monthFigures(facts, leniency, at('20:00'));
  expect(days.map(({ lateTolerated }) => lateTolerated)).toEqual([true, false, false]);
  expect(totals).toMatchObject({ present: 2, late: 2, lateCounted: 1, absent: 1 });
});

// Six hours worked owe 360 instead of the usual 480, and the empty day owes 0.
test('a day that somebody did not belong to as a whole owes what was worked', () => {
  const facts = [day(['09:00-15:00'], { isDue: false }), day([], { isDue: false })];
  expect(monthFigures(facts, leniency, at('20:00')).totals).toMatchObject({
    workedMinutes: 360,
    expectedMinutes: 360,
  });
});
