/*
 * Runs attendance through the service's own calls while the test moves the clock, and checks days,
 * totals and open stints as a person would see them. The first tests use the calls alone: zones,
 * night shifts, changed rules and corrections. The later ones open a live office, where being
 * present starts and ends a day. Times are given in UTC, and the sample company's usual hours
 * begin at 05:00 of it.
 */
import { expect, test } from 'vitest';
import { WEEKDAYS } from '#contracts/calendar-days.ts';
import type { HrCalls } from '#contracts/people/hr-calls.ts';
import { beginAt, expectRefusal, startHrService } from '#service/areas/hr/testing/hr-service.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { HOUR_MS, MINUTE_MS } from '#service/frame/clock.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import { openLiveOffice } from '#service/live/testing/live-office.ts';
import { SAMPLE_OFFICE_ID } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { COMPANY, signInTo } from '#service/testing/test-service.ts';

const ME = 'GET company/hr/attendance/me';
const CLOCK = 'POST company/hr/attendance/clock';
const SETTINGS = 'PUT company/hr/attendance/settings';

const EVERY_DAY = WEEKDAYS.map((day) => ({ day, start: '09:00', end: '17:00' }));
/**
 * Two shifts, Tuesday to Wednesday and Wednesday to Thursday, each as an evening and a morning
 * slot. An end of 23:45 counts as midnight, so a shift has two and six hours.
 */
const TWO_NIGHTS = [
  ...(['tue', 'wed'] as const).map((day) => ({ day, start: '22:00', end: '23:45' })),
  ...(['wed', 'thu'] as const).map((day) => ({ day, start: '00:00', end: '06:00' })),
];

/**
 * The morning is cut from 02:00 to 02:30 and lasts until 06:30, so it still has six hours of work.
 */
const WITH_BREAKS = TWO_NIGHTS.flatMap((slot) =>
  slot.start === '00:00'
    ? [
        { ...slot, end: '02:00' },
        { ...slot, start: '02:30', end: '06:30' },
      ]
    : slot,
);

test('a day belongs to the schedule’s zone, and ends by itself with its hours', async () => {
  const { as, giveSchedule, moveTo, service } = await startHrService('2026-07-30T05:00:00Z');
  await giveSchedule('newcomer', 'America/Los_Angeles');
  // A Saturday in August for the company; in Los Angeles still Friday, 31 July.
  await moveTo('2026-07-31T23:00:00Z');
  const hana = await as('newcomer');
  // It is 16:00 in Los Angeles, one hour before the hours end.
  await hana(CLOCK)({ action: 'start' });
  expect(await hana(ME)()).toMatchObject({
    today: '2026-07-31',
    month: '2026-07',
    canStart: false,
  });

  // Now 22:00 on the same Friday there. The hours ended at 17:00, so 60 minutes were worked and a
  // new start comes too late.
  await moveTo('2026-08-01T05:00:00Z');
  const { days, openSince } = await hana(ME)();
  expect([days.at(-1)?.workedMinutes, openSince]).toEqual([60, null]);
  await expectRefusal(hana(CLOCK)({ action: 'start' }), 'INVALID_TRANSITION');

  const manager = await service.signIn('manager');
  const path = `${COMPANY}/company/hr/attendance/export?month=2026-07`;
  const csv = async () => (await manager.send(path)).text();
  // Her first of the month, which is forgiven.
  const late = 'late,16:00,17:00,America/Los_Angeles,60,420,0,0,,yes';
  const row = `Hana Saleh,Design Studio,2026-07-31,${late},newcomer@sample.example`;
  expect(await csv()).toContain(row);
  expect(await csv()).not.toContain('Layla');
  // The file follows the company's language, so the same manager now gets other headings and
  // another word for late.
  companiesIn(service).update(service.organizationId, { locale: 'ar' });
  expect(await csv()).toMatch(/^\uFEFF?الاسم,[\s\S]+,تأخير,16:00/);
});

test.each([
  { hours: 'at any time', rules: { kind: 'flexible_daily', days: EVERY_DAY, hoursPerDay: 8 } },
  { hours: 'in slots that touch at midnight', rules: { kind: 'fixed', days: TWO_NIGHTS } },
  { hours: 'with a break', rules: { kind: 'fixed', days: WITH_BREAKS } },
] as const)('a night shift $hours has all its hours, and is never late', async ({ rules }) => {
  const { as, giveSchedule, moveTo } = await startHrService('2026-06-01T12:00:00Z');
  await giveSchedule('newcomer', 'UTC', { ...rules, days: [...rules.days] });
  const hana = await as('newcomer');
  // One start each evening has to be enough. The slots in two parts need the morning recorded
  // along with the evening, and the free hours run eight hours on from 22:00.
  for (const day of ['02', '03']) {
    await moveTo(`2026-06-${day}T22:00:00Z`);
    await hana(CLOCK)({ action: 'start' });
  }
  await moveTo('2026-06-04T07:00:00Z');
  const { totals, openSince } = await hana(ME)();
  expect(totals).toMatchObject({ late: 0 });
  // Two shifts of eight hours make 960 minutes. In the case with a break, the half hour from 02:00
  // must not be counted.
  expect(totals.workedMinutes).toBe(2 * 8 * 60);
  expect(openSince).toBeNull();
});

test('who pauses at night works until the morning, and a forgotten evening lasts until midnight', async () => {
  const { as, giveSchedule, moveTo } = await startHrService('2026-06-01T12:00:00Z');
  await giveSchedule('newcomer', 'UTC', { kind: 'fixed', days: TWO_NIGHTS });
  const [hana, manager] = [await as('newcomer'), await as('manager')];
  // The pause falls on Wednesday, whose own evening slot begins at 22:00. The second start must
  // end at 06:00 and not run through to that evening.
  const steps = { '02T22:00': 'start', '03T02:00': 'end', '03T02:10': 'start' } as const;
  for (const [time, action] of Object.entries(steps)) {
    await moveTo(`2026-06-${time}:00Z`);
    await hana(CLOCK)({ action });
  }
  await moveTo('2026-06-04T07:00:00Z');
  const worked = async () =>
    (await hana(ME)()).days.find(({ date }) => date === '2026-06-03')?.workedMinutes;
  // From 00:00 to 02:00 are 120 minutes and from 02:10 to 06:00 another 230.
  expect(await worked()).toBe(350);
  // Wednesday evening was never started. The correction asks for it with the end as the schedule
  // writes it, 23:45, and gets the full 120 minutes up to midnight.
  const evening = { workDate: '2026-06-03', checkIn: '22:00', checkOut: '23:45', reason: 'Forgot' };
  const { id } = await hana('POST company/hr/attendance/corrections')(evening);
  const approval = { version: 1, decision: 'approved' } as const;
  await manager('POST company/hr/attendance/corrections/:id/decision')(id, approval);
  expect(await worked()).toBe(350 + 120);
});

test('changed hours, a shorter grace and a holiday that is tidied away judge no day that has begun', async () => {
  const { as, giveSchedule, moveTo } = await startHrService('2026-06-15T04:00:00Z');
  const from = (start: string) => ({
    kind: 'fixed' as const,
    days: EVERY_DAY.map((slot) => ({ ...slot, start })),
  });
  await giveSchedule('newcomer', 'UTC', from('09:00'));
  const [hr, hana] = [await as('hr'), await as('newcomer')];
  // Eight minutes after the start, which five minutes of grace would not cover.
  await moveTo('2026-06-15T09:08:00Z');
  await hana(CLOCK)({ action: 'start' });
  const statuses = async () => {
    const { days } = await hana(ME)();
    return days.filter(({ date }) => date >= '2026-06-15').map(({ status }) => status);
  };
  const { id } = await hr('POST company/hr/holidays')({ day: '2026-06-16', name: 'Feast' });
  // Another name for the same zone, with hours that begin two hours earlier. Neither may reach
  // back to the day that is already running.
  await giveSchedule('newcomer', 'Etc/UTC', from('07:00'));
  await hr(SETTINGS)({ ...(await hr(ME)()).policy, graceMinutes: 5 });
  await moveTo('2026-06-17T08:00:00Z');
  // Removed only once the day is over. 16 June must not turn into an absence, and has no row at
  // all.
  await hr('POST company/hr/holidays/:id/remove')(id);
  await hana(CLOCK)({ action: 'start' });
  // The 15th is judged by its old hours and grace. The 17th began at 08:00 for hours from 07:00
  // and is late.
  expect(await statuses()).toEqual(['present', 'late']);
});

test('who waits for their hours, and is given others, begins with those', async () => {
  const { as, giveSchedule, moveTo } = await startHrService('2026-06-14T12:00:00Z');
  const from = (start: string, end: string) => ({
    kind: 'fixed' as const,
    days: EVERY_DAY.map(({ day }) => ({ day, start, end })),
  });
  await giveSchedule('newcomer', 'UTC', from('09:00', '17:00'));
  const hana = await as('newcomer');
  await moveTo('2026-06-16T08:30:00Z');
  // Half an hour early, so the stint recorded here waits for 09:00.
  await hana(CLOCK)({ action: 'start' });
  // Given while the stint is still waiting, so nothing has been worked under the old hours.
  await giveSchedule('newcomer', 'UTC', from('17:00', '22:00'));
  await moveTo('2026-06-16T22:00:00Z');
  // From 17:00 to 22:00 are 300 minutes, and nothing is left of the start at 09:00.
  const today = { status: 'present', firstIn: '2026-06-16T17:00:00.000Z', workedMinutes: 300 };
  expect((await hana(ME)()).days.at(-1)).toMatchObject(today);
});

test('nobody is absent on days when nothing was recorded', async () => {
  const { as, moveTo } = await startHrService('2026-06-01T04:00:00Z');
  const hr = await as('hr');
  // Switched off at 04:00, before the day's hours begin. The answer is kept because it holds the
  // policy that the next change builds on.
  const off = await hr(SETTINGS)({ ...(await hr(ME)()).policy, enabled: false });
  await expectRefusal(hr(CLOCK)({ action: 'start' }), 'ATTENDANCE_OFF');
  await moveTo('2026-06-03T04:00:00Z');
  await hr(SETTINGS)({ ...off, enabled: true });
  await moveTo('2026-06-04T04:00:00Z');
  const days = (await hr(ME)()).days.map(({ date, status }) => [date, status]);
  // The 1st and 2nd have no row, as recording was off when their hours began. On the 3rd it came
  // back an hour before them, so that day counts as absent.
  expect(days).toEqual([
    ['2026-06-03', 'absent'],
    ['2026-06-04', 'upcoming'],
  ]);
});

test('recording that was off for a moment ends nobody’s day', async () => {
  const { as, moveTo } = await startHrService('2026-06-01T06:00:00Z');
  const [hr, hana] = [await as('hr'), await as('newcomer')];
  await hana(CLOCK)({ action: 'start' });
  await moveTo('2026-06-01T08:00:00Z');
  // Turning recording off ends the running stint, though the person did nothing.
  const off = await hr(SETTINGS)({ ...(await hr(ME)()).policy, enabled: false });
  await moveTo('2026-06-01T08:01:00Z');
  await hr(SETTINGS)({ ...off, enabled: true });
  // A new stint begins at the minute of the return, without another start by hand.
  expect((await hana(ME)()).openSince).toMatch('T08:01');
});

test('a correction is checked, decided by the manager, and changes the day', async () => {
  const { as, moveTo } = await startHrService('2026-06-09T04:00:00Z');
  await moveTo('2026-06-10T04:00:00Z');
  const [hana, manager] = [await as('newcomer'), await as('manager')];
  const day = { workDate: '2026-06-09', checkIn: '09:00', checkOut: '17:30', reason: 'On site' };
  // Changes one field of a request that is good otherwise, so each refusal has a single cause.
  const ask = (changes = {}) =>
    hana('POST company/hr/attendance/corrections')({ ...day, ...changes });
  await expectRefusal(ask({ workDate: '2026-06-11' }), 'CORRECTION_FUTURE');
  // Today is 10 June, so this lies eight days back.
  await expectRefusal(ask({ workDate: '2026-06-02' }), 'CORRECTION_TOO_OLD');
  // An end equal to the start would be a span of no length.
  await expectRefusal(ask({ checkOut: '09:00' }), 'CORRECTION_TIMES');
  const { id } = await ask();
  // The same day again, while the first request still waits.
  await expectRefusal(ask(), 'CORRECTION_PENDING');

  const decide = 'POST company/hr/attendance/corrections/:id/decision';
  const approval = { version: 1, decision: 'approved' } as const;
  // Refused in turn: the requester, and then a colleague who does not decide for them.
  await expectRefusal(hana(decide)(id, approval), 'SELF_APPROVAL');
  const sales = await as('sales');
  await expectRefusal(sales(decide)(id, approval), 'FORBIDDEN');
  expect(await sales('GET company/hr/attendance/team')()).toMatchObject({
    people: [],
    corrections: [],
  });
  // Without the people the corrections still come, found by who may decide them.
  const waiting = await manager('GET company/hr/attendance/team')({ people: false });
  expect(waiting.people).toEqual([]);
  expect(waiting.corrections.map((one) => one.id)).toContain(id);
  await manager(decide)(id, approval);
  // The last row is today, so yesterday is the one before. 09:00 at the company is 05:00 UTC, and
  // an end at 17:30 is 30 minutes past the hours.
  expect((await hana(ME)()).days.at(-2)).toMatchObject({
    status: 'present',
    edited: true,
    firstIn: '2026-06-09T05:00:00.000Z',
    overtimeMinutes: 30,
  });
});

test('the office starts the day of who waits in it, and ends it when they have left', async () => {
  beginAt('2026-06-01T04:58:00Z'); // two minutes before their hours
  const office = await openLiveOffice();
  const call = (await signInTo(office.service, 'newcomer')).calls<HrCalls>();
  // Moves the clock on before it asks, so each question, also a repeated one, costs the minutes it
  // names.
  const openAfter = async (minutes: number) => {
    await office.clock.advance(minutes * MINUTE_MS);
    return (await call(ME)()).openSince;
  };
  const first = await office.enter('newcomer');
  expect(await openAfter(0)).toBeNull();
  // Succeeds two minutes early, but nothing is open until the hours begin.
  expect(await call(CLOCK)({ action: 'start' })).toEqual({ openSince: null });
  expect(await openAfter(2)).toMatch('T05:00');

  await call(CLOCK)({ action: 'end' });
  // Still in the office after ending by hand, and the office must not start the day again by
  // itself.
  expect(await openAfter(1)).toBeNull();

  // Coming in anew does start it, at 05:01.
  const second = await office.enter('newcomer');
  expect(await openAfter(0)).toMatch('T05:01');
  first.closeTab();
  // Two pages were open. Closing one must leave a single session and the day running; only the
  // second ends it. Each attempt moves the clock by a minute, so the service has time to notice.
  await expect.poll(async () => (await openAfter(1)) && office.room.sessions.length).toBe(1);
  second.closeTab();
  await expect.poll(() => openAfter(1)).toBeNull();
});

test.each([
  { hadEnded: true, offices: [SAMPLE_STUDIO_ID] },
  { hadEnded: false, offices: [SAMPLE_STUDIO_ID] },
  { hadEnded: true, offices: [SAMPLE_STUDIO_ID, SAMPLE_OFFICE_ID] },
])(
  'a short loss of the network ends no day, and begins none anew that had been ended: $hadEnded in $offices.length',
  async ({ hadEnded, offices }) => {
    beginAt('2026-06-01T05:00:00Z');
    const office = await openLiveOffice();
    const call = (await signInTo(office.service, 'newcomer')).calls<HrCalls>();
    // Used again after the cut, to come back to the same offices.
    const openPages = async () => {
      const pages = await Promise.all(offices.map((id) => office.approach('newcomer', id)));
      for (const page of pages) await page.until('connected');
      return pages;
    };
    const pages = await openPages();
    await office.clock.advance(MINUTE_MS);
    if (hadEnded) await call(CLOCK)({ action: 'end' });
    await office.clock.advance(MINUTE_MS);
    for (const page of pages) page.cutConnection();
    const sessions = liveChannelOf(office.service).sessions(office.service.organizationId);
    // The sessions are still there and have only lost their link, which is what sets a cut apart
    // from leaving.
    await expect.poll(() => sessions.every(({ link }) => link === null)).toBe(true);
    await office.clock.advance(MINUTE_MS);
    await openPages();
    await office.clock.advance(MINUTE_MS);
    // Ended by hand stays ended after the return, and a running day is still running.
    expect((await call(ME)()).openSince === null).toBe(hadEnded);
  },
);

test('who is cut off more than once in a long midday break is at work again in the afternoon', async () => {
  beginAt('2026-06-01T08:58:00Z');
  const office = await openLiveOffice();
  const hr = (await signInTo(office.service, 'hr')).calls<HrCalls>();
  // The break lasts from 09:00 to 13:00, and the test begins two minutes before it.
  const days = EVERY_DAY.flatMap(({ day }) => [
    { day, start: '05:00', end: '09:00' },
    { day, start: '13:00', end: '17:00' },
  ]);
  const rules = { kind: 'fixed', days } as const;
  const split = { name: 'Split', timezone: 'UTC', rules };
  const { id: scheduleId } = await hr('POST company/hr/schedules')(split);
  const { accountId: id } = samplePerson('newcomer');
  await hr('POST company/hr/schedules/assign')({ target: 'person', id, scheduleId });
  // Each round takes an hour and a minute, so after two it is 11:00, still within the break.
  for (const _ of ['at noon', 'an hour later']) {
    const page = await office.enter('newcomer');
    await office.clock.advance(HOUR_MS);
    page.cutConnection();
    await expect.poll(() => office.room.sessions[0]?.link).toBeNull();
    await office.clock.advance(MINUTE_MS);
  }
  await office.enter('newcomer');
  await office.clock.advance(3 * HOUR_MS);
  const call = (await signInTo(office.service, 'newcomer')).calls<HrCalls>();
  // Three hours later it is 14:00, and the stint has to begin with the afternoon's slot.
  expect((await call(ME)()).openSince).toMatch('T13:00');
});

test('with free hours, an office that was left open over night begins no day until somebody moves', async () => {
  beginAt('2026-06-01T05:00:00Z');
  const office = await openLiveOffice();
  const hr = (await signInTo(office.service, 'hr')).calls<HrCalls>();
  const rules = { kind: 'flexible_daily', days: EVERY_DAY } as const;
  const { id: scheduleId } = await hr('POST company/hr/schedules')({
    ...{ name: 'Free', timezone: 'UTC' },
    rules: { ...rules, days: [...rules.days] },
  });
  const { accountId: id } = samplePerson('newcomer');
  await hr('POST company/hr/schedules/assign')({ target: 'person', id, scheduleId });
  // Two sign-ins of one person. The office is open on the computer only.
  const [computer, phone] = [
    await signInTo(office.service, 'newcomer'),
    await signInTo(office.service, 'newcomer'),
  ];
  const lookAt = (device: typeof phone) => device.post(`${COMPANY}/communications/chat/presence`);
  const call = computer.calls<HrCalls>();
  const openAfter = async (ms: number) => {
    await office.clock.advance(ms);
    return (await call(ME)()).openSince;
  };

  const evening = await office.enter(computer);
  for (const device of [computer, phone]) await lookAt(device);
  expect(await openAfter(0)).toMatch('01T05:00');
  // Now 01:00 on 2 June. The free day ended at midnight, and an open page alone must not begin the
  // next.
  expect(await openAfter(20 * HOUR_MS)).toBeNull();
  // The page says each second that nothing has changed, and comes back after a cut.
  const { x, z } = evening.self.position;
  // Reports the place where the person already stands.
  await office.report(evening, [x, z]);
  expect(await openAfter(MINUTE_MS)).toBeNull();
  evening.cutConnection();
  await expect.poll(() => office.room.sessions[0]?.link).toBeNull();
  expect(await openAfter(MINUTE_MS)).toBeNull();
  // Coming back after a cut is no sign of a person either.
  const night = await office.enter(computer);
  expect(await openAfter(MINUTE_MS)).toBeNull();

  const { position, floorId } = night.self;
  // The position is the same as before, but this is a movement message with a walk, and it begins
  // the day.
  const step = { position, floorId, rotation: 0, animation: 'walk', sequence: 99 } as const;
  night.send('player.movement', step);
  await night.caughtUp();
  // The last digit is left open, as the steps above have moved the clock by some minutes.
  expect(await openAfter(MINUTE_MS)).toMatch('02T01:0');

  // Who reads or listens moves nothing, but has come back to this screen.
  expect(await openAfter(24 * HOUR_MS)).toBeNull();
  // A look at the phone says nothing about the computer on which the office is open, so only the
  // second look begins the day.
  await lookAt(phone);
  expect(await openAfter(MINUTE_MS)).toBeNull();
  await lookAt(computer);
  expect(await openAfter(MINUTE_MS)).toMatch('03T01:0');
});
