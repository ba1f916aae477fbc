/*
 * Drives the leave routes through a test service: one request from asking to cancelling, the
 * refusals and yearly balances, the start of leave in another time zone, and requests from another
 * area in the shared inbox. Every test starts its own service, but the steps inside a test build
 * on each other, so their order matters. Balances are read again after a step, since they are
 * worked out on each call.
 */
import { expect, test } from 'vitest';
import { LANGUAGES } from '#contracts/language.ts';
import type { HrCalls } from '#contracts/people/hr-calls.ts';
import { noticeTitle } from '#rules/notifications/notice-titles.ts';
import { expectRefusal, startHrService } from '#service/areas/hr/testing/hr-service.ts';
import { notificationsFor } from '#service/areas/notifications/notifications.ts';
import type { ApprovalSource } from '#service/records/approval-source.ts';
import { samplePerson } from '#service/sample/people.ts';
import { startTestService } from '#service/testing/test-service.ts';

/**
 * The counts below rest on this date: 1 June 2026 is a Monday, so 6 and 7 June are a weekend.
 */
const MONDAY = '2026-06-01T08:00:00Z';

const days = (startsOn: string, endsOn: string, leaveTypeId = 'annual') => ({
  leaveTypeId,
  startsOn,
  endsOn,
  reason: '',
});

test('leave costs its working days, waits for the manager, and comes back when cancelled', async () => {
  const { as, service } = await startHrService(MONDAY);
  const [hana, manager, hr] = [await as('newcomer'), await as('manager'), await as('hr')];
  const annual = async () => (await hana('GET company/hr/leave')()).types[0];
  // A Monday in the middle of the leave asked for next, so it must not be charged.
  await hr('POST company/hr/holidays')({ day: '2026-06-08', name: 'Eid' });

  // Thursday to Tuesday. Charged are 4, 5 and 9 June, but not the weekend or the holiday: 3 of 21
  // days wait and 18 remain.
  const { id } = await hana('POST company/hr/leave')(days('2026-06-04', '2026-06-09'));
  expect(await annual()).toMatchObject({ used: 0, pending: 3, remaining: 18 });
  const { leave } = await manager('GET company/hr/approvals')();
  // The end is the midnight after 9 June, so the last day lies inside the span.
  expect(leave[0]).toMatchObject({ id, days: 3, ends_at: '2026-06-10T00:00:00.000Z' });
  const [told] = notificationsFor(service, samplePerson('manager').accountId);
  expect(told).toMatchObject({ kind: 'leave_request', link: 'people?tab=approvals' });

  const decide = 'POST company/hr/leave/:id/decision';
  const approval = { version: 1, decision: 'approved' } as const;
  // None of these refusals may change the leave: the approval after them still names version 1.
  await expectRefusal(hana(decide)(id, approval), 'SELF_APPROVAL');
  await expectRefusal((await as('sales'))(decide)(id, approval), 'FORBIDDEN');
  // Rejecting takes a note, while the approval below passes without one.
  await expectRefusal(
    manager(decide)(id, { version: 1, decision: 'rejected' }),
    'VALIDATION_ERROR',
  );
  await manager(decide)(id, approval);
  const [verdict] = notificationsFor(service, samplePerson('newcomer').accountId);
  // The notice keeps the verdict and the days and gets its words in each language when it is read.
  // `\s` also matches the special spaces that a formatted date range may have around its dash.
  expect(verdict && LANGUAGES.map((language) => noticeTitle(verdict, language))).toEqual([
    expect.stringMatching(/^Jun 4\s–\s9, 2026: approved$/),
    expect.stringMatching(/يونيو.*: تمت الموافقة$/),
  ]);
  // HR may decide for her, so what refuses this is the status and not the person.
  await expectRefusal(hr(decide)(id, approval), 'LEAVE_NOT_PENDING');
  expect(await annual()).toMatchObject({ used: 3, pending: 0, remaining: 18 });
  // A holiday added after the approval gives a day back: only 4 and 5 June are still charged, and
  // 21 - 2 leaves 19.
  await hr('POST company/hr/holidays')({ day: '2026-06-09', name: 'Announced late' });
  expect(await annual()).toMatchObject({ used: 2, remaining: 19 });
  // The list of who is away looks 42 days ahead, here to 13 July, so leave in early June is on it.
  expect((await hr('GET company/hr/leave')()).away.map(({ name }) => name)).toContain('Hana Saleh');

  const cancel = 'POST company/hr/leave/:id/cancel';
  await expectRefusal(manager(cancel)(id, { version: 2 }), 'NOT_FOUND');
  // Version 2 came from the approval. Approved leave can be cancelled too, as long as it has not
  // started.
  await hana(cancel)(id, { version: 2 });
  expect(await annual()).toMatchObject({ used: 0, remaining: 21 });
});

test('what cannot be leave is refused, and each year has its own balance', async () => {
  const { as, moveTo } = await startHrService(MONDAY);
  const hana = await as('newcomer');
  const ask = hana('POST company/hr/leave');
  // Four weeks from a Monday to a Friday: 20 of the 21 annual days wait, and one is left.
  await ask(days('2026-08-03', '2026-08-28'));
  // In turn: 28 August is taken, even for another type; 5 and 6 September are a weekend; the end
  // comes before the start; two days are asked for where one is left; and the last is far too
  // long, though unpaid leave has no balance to exceed.
  for (const [asked, code] of [
    [days('2026-08-28', '2026-08-31', 'sick'), 'LEAVE_OVERLAP'],
    [days('2026-09-05', '2026-09-06'), 'LEAVE_NO_WORKING_DAYS'],
    [days('2026-09-08', '2026-09-07'), 'LEAVE_DATES_INVALID'],
    [days('2026-09-07', '2026-09-08'), 'LEAVE_BALANCE_EXCEEDED'],
    [days('2026-09-07', '9999-01-01', 'unpaid'), 'VALIDATION_ERROR'],
  ] as const) {
    await expectRefusal(ask(asked), code);
  }
  // 31 December is a Thursday and takes the last day of 2026. The six working days from 1 to 8
  // January are charged to 2027.
  await ask(days('2026-12-31', '2027-01-08'));
  expect((await hana('GET company/hr/leave')()).types[0]?.remaining).toBe(0);

  const { id } = await ask(days('2026-12-29', '2026-12-30', 'sick'));
  // The sick leave is over by now and still waits. It can be decided all the same, and it stays
  // listed because it ended within the last 31 days.
  await moveTo('2027-01-04T08:00:00Z');
  const approval = { version: 1, decision: 'approved' } as const;
  await (await as('manager'))('POST company/hr/leave/:id/decision')(id, approval);
  const { types, requests } = await (await as('newcomer'))('GET company/hr/leave')();
  // Balances are those of 2027: the six January days wait, and the sick days approved just now
  // count for 2026.
  expect(types).toMatchObject([{ pending: 6 }, { used: 0 }, { used: 0 }]);
  expect(requests).toContainEqual(expect.objectContaining({ id, status: 'approved' }));
});

test('leave has started once its first day has, where the person works', async () => {
  const { as, giveSchedule, moveTo } = await startHrService(MONDAY);
  await giveSchedule('newcomer', 'Pacific/Auckland');
  const hana = await as('newcomer');
  const { id } = await hana('POST company/hr/leave')(days('2026-06-02', '2026-06-02'));
  const { requests } = await hana('GET company/hr/leave')();
  expect(requests.find((one) => one.id === id)?.starts_at).toBe('2026-06-02T00:00:00+12:00');
  // 12:30 UTC on 1 June is 00:30 on 2 June in Auckland. The leave has begun there, though by UTC
  // it is still the day before.
  await moveTo('2026-06-01T12:30:00Z');
  const cancelling = hana('POST company/hr/leave/:id/cancel')(id, { version: 1 });
  await expectRefusal(cancelling, 'LEAVE_NOT_CANCELLABLE');
});

test('another area’s requests reach the inbox, and are decided there with a reason', async () => {
  const verdicts: unknown[] = [];
  const requestedBy = samplePerson('finance').accountId;
  const taxi = { id: 'taxi', name: 'Taxi', requestedBy, createdAt: MONDAY, version: 2 };
  const source: ApprovalSource = {
    entityType: 'trips',
    waitingFor: ({ permissions }) => (permissions.has('finance.approve') ? [taxi] : []),
    decide: (_caller, id, verdict) => verdicts.push({ id, ...verdict }),
  };
  const service = await startTestService({ name: 'trips', approvals: [source] });
  const approval = { version: 2, decision: 'approved', reason: 'Fine' } as const;
  // Each row holds who decides, what differs from a sound approval, whether the inbox lists the
  // request for them, and the refusal to expect, with `null` for none. Only the last row gets
  // through.
  for (const [who, change, isListed, code] of [
    ['finance', {}, false, 'SELF_APPROVAL'],
    ['employee', {}, false, 'LEAVE_NOT_PENDING'],
    ['owner', { version: 1 }, true, 'VERSION_CONFLICT'],
    ['owner', { reason: ' ' }, true, 'VALIDATION_ERROR'],
    ['owner', {}, true, null],
  ] as const) {
    const call = (await service.signIn(who)).calls<HrCalls>();
    const { approvals } = await call('GET company/hr/approvals')();
    expect(approvals.some(({ id }) => id === 'taxi')).toBe(isListed);
    const decide = call('POST company/approval-requests/:id/decision');
    const deciding = decide('taxi', { ...approval, ...change });
    await (code ? expectRefusal(deciding, code) : deciding);
  }
  // One entry proves that the refused rows never reached the source. It gets the verdict without
  // the version, which was compared before.
  expect(verdicts).toEqual([{ id: 'taxi', decision: 'approved', reason: 'Fine' }]);
});
