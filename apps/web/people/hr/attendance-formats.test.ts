/*
 * Checks the attendance helpers that need no React: the schedule summary, the date steps and the
 * rule for a coming start. The inputs are fixed dates and times in UTC, so no result depends on
 * the day or the device of the run.
 */
import { expect, test } from 'vitest';
import type { AttendanceDay } from '#contracts/people/attendance.ts';
import type { ScheduleRules } from '#contracts/people/work-schedules.ts';
import { comingStart, recentMonths, scheduleSummary, weekAround } from './attendance-formats.ts';
import { ATTENDANCE_TEXTS } from './attendance-texts.ts';

const mon = { day: 'mon', start: '09:00', end: '13:00' } as const;
const sat = { ...mon, day: 'sat' } as const;

test.each<[ScheduleRules, string]>([
  [{ kind: 'fixed', days: [mon, sat] }, 'sat، mon · \u206609:00–13:00\u2069'],
  [{ kind: 'fixed', days: [mon, { ...sat, end: '17:00' }] }, 'sat، mon · …'],
  [{ kind: 'fixed', days: [] }, '—'],
  [{ kind: 'flexible_daily', days: [mon] }, 'mon · 8 h a day, any time'],
  [{ kind: 'flexible_weekly', days: [mon], hoursPerWeek: 20 }, 'mon · 20 h a week'],
])('schedule %#', (rules, summary) => {
  // Fixes the language without the hook, which could not run outside a component.
  const a = ATTENDANCE_TEXTS.text.bind(null, 'en');
  // Weekdays are named by their own keys, so the result also shows that Saturday comes first
  // though the rules list Monday first.
  expect(scheduleSummary(rules, a, (day) => day)).toBe(summary);
});

test('weeks begin on Saturday, and months step back over the new year', () => {
  // 2026-01-03 is itself a Saturday and stays; 2026-01-02 is a Friday and goes back six days.
  expect([weekAround('2026-01-03')[0], weekAround('2026-01-02')[0]]).toEqual([
    '2026-01-03',
    '2025-12-27',
  ]);
  expect(recentMonths('2026-02', 3)).toEqual(['2026-02', '2026-01', '2025-12']);
});

test.each([
  ['before their hours', { lastOut: null }, ['09'], '09'],
  ['before a break is over', { lastOut: '13' }, ['09', '16'], '16'],
  ['at work', { lastOut: null, open: true }, ['09'], undefined],
  ['gone home', { lastOut: '13' }, ['09'], undefined],
])(
  'who is %s is told when their hours begin, if they do',
  (_, { lastOut, ...day }, starts, told) => {
    const today = '2026-06-09';
    const at = (hour: string) => `${today}T${hour}:00:00.000Z`;
    // The cast lets a day carry just the fields that `comingStart` reads.
    const days = [{ date: today, ...day, lastOut: lastOut && at(lastOut) } as AttendanceDay];
    const stints = starts.map((hour) => ({ from: Date.parse(at(hour)), to: Date.parse(at('20')) }));
    const recorded = [{ date: today, timezone: 'UTC', stints }];
    expect(comingStart({ today, days, recorded })).toBe(told && at(told));
  },
);
