import { expect, test } from 'vitest';
import type { HrCalls } from '#contracts/people/hr-calls.ts';
import { samplePerson } from '#service/sample/people.ts';
import { COMPANY } from '#service/testing/test-service.ts';
import { FIRST, LAST, liveQuarter } from './testing/quarter.ts';

test.each([
  ['Asia/Dubai', 1],
  ['America/New_York', 2],
  ['Australia/Sydney', 3],
])('a quarter in %s is paid as everybody has written it down', async (zone, seed) => {
  const { service, diaries } = await liveQuarter(zone, seed);
  const hr = await service.signIn('hr');
  const rows: string[][] = [];
  for (const month of ['2026-02', '2026-03', '2026-04']) {
    const path = `${COMPANY}/company/hr/attendance/export?month=${month}`;
    const csv = await (await hr.answer(path)).text();
    rows.push(...csv.split(/\r?\n/).map((row) => row.split(',')));
  }
  for (const [key, diary] of diaries) {
    const { name } = samplePerson(key);
    const recorded = rows
      .filter(([who, , day = '']) => who === name && FIRST <= day && day <= LAST)
      .map(([, , day, status, , , , ...minutes]) => [day, status, ...minutes.slice(0, 4)].join(' '))
      .filter((line) => !line.includes(' off '));
    expect.soft(recorded, key).toEqual(diary.lines(FIRST, LAST));

    const { types } = await (await service.signIn(key)).calls<HrCalls>()('GET company/hr/leave')();
    const used = types.slice(0, 2).map((type) => type.used);
    expect.soft(used, key).toEqual([diary.leaveDays('annual'), diary.leaveDays('sick')]);
  }
});
