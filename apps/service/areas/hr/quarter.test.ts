/*
 * Lives through a quarter in three time zones and compares the payroll export with the diary kept
 * for each person. The exported months are turned into short lines, one for each day that is not
 * off, and must equal the diary's own lines. For people whose diary reaches the last day, the used
 * leave must agree as well.
 */
import { expect, test } from 'vitest';
import type { HrCalls } from '#contracts/people/hr-calls.ts';
import { samplePerson } from '#service/sample/people.ts';
import type { TestService } from '#service/testing/test-service.ts';
import { COMPANY } from '#service/testing/test-service.ts';
import { FIRST, LAST, liveQuarter } from './testing/quarter.ts';

test.each([
  ['Asia/Dubai', 1],
  ['America/New_York', 2],
  ['Australia/Sydney', 3],
])('a quarter in %s is paid as everybody has written it down', async (zone, seed) => {
  const { service, people } = await liveQuarter(zone, seed);
  const paid = await payrollRows(service, ['2026-02', '2026-03', '2026-04']);
  for (const { key, diary } of people) {
    const { name } = samplePerson(key);
    // Whole months are exported, so days outside the quarter are cut off by comparing text. A line
    // starts with its day and goes on with a space; the tilde sorts after a space, so lines of the
    // last day still fall inside the upper bound.
    const own = paid.filter(
      (row) => row.name === name && FIRST <= row.line && row.line <= `${LAST}~`,
    );
    // Soft expectations let the loop go on, so one run shows every person who differs, named by
    // key.
    expect
      .soft(
        own.map(({ line }) => line),
        key,
      )
      .toEqual(diary.lines(FIRST, LAST));
    if (diary.lastDay < LAST) continue;
    const { types } = await (await service.signIn(key)).calls<HrCalls>()('GET company/hr/leave')();
    // Taken by position: the answer has to list annual leave first and sick leave second.
    const [annual, sick] = types.map(({ used }) => used);
    expect.soft([annual, sick], key).toEqual([diary.leaveDays('annual'), diary.leaveDays('sick')]);
  }
});

/** What the file for payroll says of each day that is not off. */
async function payrollRows(service: TestService, months: string[]) {
  const hr = await service.signIn('hr');
  const files = months.map(async (month) =>
    (await hr.answer(`${COMPANY}/company/hr/attendance/export?month=${month}`)).text(),
  );
  // The files come back in the order of the months, whichever finishes first, so a person's days
  // stay in sequence across them.
  const rows = (await Promise.all(files)).flatMap((file) => file.split(/\r?\n/));
  return rows
    .map((row) => row.split(','))
    .filter(([, , , status]) => status !== 'off')
    .map(([name, , day, status, , , , worked, late, early, over]) => ({
      name,
      line: [day, status, worked, late, early, over].join(' '),
    }));
}
