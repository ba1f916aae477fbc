/*
 * Checks which schedule holds for a person, and that past days survive a change of hours or time
 * zone. Most tests fix the clock, give somebody new hours through the service and read the result
 * back from that person's own attendance. The others follow a move of the whole company and the
 * administration's page for the company week.
 */
import { expect, test } from 'vitest';
import type { AdminCalls } from '#contracts/company/admin-calls.ts';
import { DEFAULT_RULES } from '#rules/people/schedule-rules.ts';
import { expectRefusal, startHrService } from '#service/areas/hr/testing/hr-service.ts';
import { hoursWithZones } from '#service/frame/own-zones.ts';
import { sampleId } from '#service/sample/ids.ts';

const WEDNESDAY = '2026-06-17T08:00:00Z';
const COMPANY_WEEK = sampleId('schedule Company week');

test('a person’s schedule wins over the department’s, and a removed one falls back', async () => {
  const { as, giveSchedule } = await startHrService(WEDNESDAY);
  const [hr, priya] = [await as('hr'), await as('support')];
  // Asked anew after each step, so it shows which level holds at that moment.
  const source = async () => (await priya('GET company/hr/attendance/me')()).schedule.source;
  const archive = hr('POST company/hr/schedules/:id/archive');
  const own = await giveSchedule('support', 'Asia/Kolkata');
  expect(await source()).toBe('person');
  // Each archive takes away the narrowest schedule left: first the person's, then the
  // department's. The company week is the last to fall back on and cannot go.
  await archive(own);
  expect(await source()).toBe('department');
  await archive(sampleId('schedule Customer care shift'));
  expect(await source()).toBe('company');
  await expectRefusal(archive(COMPANY_WEEK), 'SCHEDULE_NOT_ARCHIVABLE');
});

test('new hours leave the days before them as they were', async () => {
  const { as, giveSchedule } = await startHrService(WEDNESDAY);
  const yusuf = await as('employee');
  const past = async () => (await yusuf('GET company/hr/attendance/me')()).days.slice(0, 16);
  const before = await past();
  const sundays = [{ day: 'sun', start: '06:00', end: '07:00' } as const];
  // Two changes on one day. The Lisbon hours never held for a whole day, so the second change has
  // to keep the hours from before the first for the past, not Lisbon's.
  await giveSchedule('employee', 'Europe/Lisbon', { kind: 'fixed', days: sundays });
  await giveSchedule('employee', 'Europe/Paris');
  expect(await past()).toEqual(before);
});

test('a company that moves takes along the hours that had its time zone, and reads which have not', async () => {
  const { as, service } = await startHrService(WEDNESDAY);
  const admin = (await service.signIn('owner')).calls<AdminCalls>();
  const { name, locale, country } = await admin('GET admin/profile')();
  await admin('PUT admin/profile')({ name, locale, country, timezone: 'Australia/Sydney' });
  const { schedules } = await (await as('owner'))('GET company/hr/schedules')();
  // The company week and the care shift had the company's old zone and move with it. London
  // differed from it and stays.
  expect(schedules.map(({ timezone }) => timezone)).toEqual([
    'Australia/Sydney',
    'Australia/Sydney',
    'Europe/London',
  ]);
  const zones = new Set(hoursWithZones(service).map(({ timezone }) => timezone));
  expect(zones).not.toContain('Asia/Dubai');
  const london = { kind: 'schedule', name: 'London, flexible', timezone: 'Europe/London' };
  // The profile names the hours that kept a zone of their own, so an administrator can see what
  // the move left alone.
  expect((await admin('GET admin/profile')()).ownZones).toContainEqual(london);
});

test('a company that corrects its time zone in the morning can start work at once', async () => {
  const { as, service, moveTo } = await startHrService('2026-06-14T12:00:00Z');
  const admin = (await service.signIn('owner')).calls<AdminCalls>();
  const { name, locale, country } = await admin('GET admin/profile')();
  const moveZone = (timezone: string) =>
    admin('PUT admin/profile')({ name, locale, country, timezone });
  await moveZone('Europe/London');
  await moveTo('2026-06-16T05:15:00Z');
  // At 05:15 UTC it is 06:15 in London and 09:15 in Dubai, the same date in both, so the corrected
  // zone applies from this very day.
  await moveZone('Asia/Dubai');
  const start = (await as('newcomer'))('POST company/hr/attendance/clock')({ action: 'start' });
  expect((await start).openSince).toMatch('T05:15');
});

// One change comes before 09:00 UTC and one after it, and both must give the same lateness.
test.each(['07:00', '09:20'])(
  'whoever gets other hours at %s comes as on every day',
  async (time) => {
    const { as, giveSchedule, moveTo } = await startHrService('2026-06-15T12:00:00Z');
    await giveSchedule('newcomer', 'UTC');
    await moveTo(`2026-06-17T${time}:00Z`);
    await giveSchedule('newcomer', 'Asia/Dubai');
    await moveTo('2026-06-17T09:30:00Z');
    const hana = await as('newcomer');
    await hana('POST company/hr/attendance/clock')({ action: 'start' });
    const { days } = await hana('GET company/hr/attendance/me')();
    // Thirty minutes late at 09:30 UTC means due at 09:00 UTC. That is already 13:00 in Dubai, so
    // the switch during the day must not make the person hours late.
    expect(days.at(-1)).toMatchObject({ date: '2026-06-17', lateMinutes: 30 });
  },
);

test('the administration’s hours are the company week, and never flatten a split one', async () => {
  const owner = await (await startHrService(WEDNESDAY)).as('owner');
  const morning = { day: 'sun', start: '08:00', end: '12:00' } as const;
  const plain = { timezone: 'Asia/Amman', days: [morning] };
  await owner('PUT admin/working-hours')(plain);
  // The leave page takes its workdays from the same company week, so the single Sunday shows up
  // there at once.
  expect((await owner('GET company/hr/leave')()).workdays).toEqual(['sun']);

  const week = { name: 'Week', timezone: 'UTC', rules: DEFAULT_RULES };
  const split = (start: string) =>
    owner('PUT company/hr/schedules/:id')(COMPANY_WEEK, {
      ...week,
      rules: { kind: 'fixed', days: [morning, { day: 'sun', start, end: '17:00' }] },
    });
  await expectRefusal(split('11:00'), 'VALIDATION_ERROR');
  await split('13:00');
  // Two slots on one Sunday are more slots than days, which makes the page read-only even for the
  // owner, and the save after it is refused for the same reason.
  expect((await owner('GET admin/working-hours')()).canManage).toBe(false);
  await expectRefusal(owner('PUT admin/working-hours')(plain), 'FORBIDDEN');
  const second = owner('POST company/hr/schedules')({ ...week, companyDefault: true });
  await expectRefusal(second, 'VERSION_CONFLICT');
});
