/*
 * Tests visits, settings and guest promotion through the same calls a signed-in owner makes, on a
 * service started anew for each test. The start helper swaps the sample visits for the given ones;
 * later steps often write to the store directly to set times or statuses that no call would
 * produce on demand. Results are then read back through the routes, the audit log, the outbox or
 * the staff list. Stored status and shown status can differ, because a visit whose page has gone
 * silent is listed as ended while its record still says active.
 */
import { expect, test } from 'vitest';
import type { GuestAdminCalls, PromotionRequest } from '#contracts/visitors/guest-admin-calls.ts';
import type { GuestCalls } from '#contracts/visitors/guest-calls.ts';
import type { VisitorCalls } from '#contracts/visitors/visitor-calls.ts';
import { guestPolicyFromPreset } from '#rules/visitors/guest-policy-rules.ts';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { type StoredVisit, visitsOf } from '#service/areas/guests/visits.ts';
import { activeDepartments } from '#service/areas/hr/departments.ts';
import { WorkCalendar } from '#service/areas/hr/schedules/working-days-and-holidays.ts';
import { staffOf } from '#service/areas/hr/staff.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { createAccount } from '#service/directory/accounts.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { DAY_MS, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import { auditPage } from '#service/records/audit.ts';
import { SAMPLE_COMPANY_ID, SAMPLE_OFFICE_ID, sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';

/** A company whose only visits are those given, each under its name as id. */
async function start(given: Record<string, Partial<StoredVisit>>) {
  const service = await startTestService();
  const visits = visitsOf(service);
  const policy = guestPolicyFromPreset(
    'workspace_visitor',
    { worldId: SAMPLE_OFFICE_ID },
    { expiresAt: timestamp(service.clock, DAY_MS) },
  );
  await service.store.transaction(() => {
    // The sample company brings visits of its own, which would upset the exact counts and status
    // lists below.
    for (const { id } of visits.all()) visits.remove(id);
    for (const [id, visit] of Object.entries(given)) {
      // Without further fields a visit is an active office guest seen just now. The given fields
      // are spread last, so they win over these defaults.
      visits.save({
        id,
        displayName: id,
        kind: 'office',
        status: 'active',
        createdAt: timestamp(service.clock),
        lastSeenAt: timestamp(service.clock),
        policy,
        ...visit,
      });
    }
  });
  const owner = await service.signIn('owner');
  return {
    service,
    visitors: owner.calls<VisitorCalls>(),
    guests: owner.calls<GuestCalls>(`live/${COMPANY}/`),
    records: owner.calls<GuestAdminCalls>(),
    // Reads the statuses as stored, without regard to when a page last reported.
    statuses: () => visits.all().map(({ status }) => status),
  };
}

test('the emergency stop shows out all but meeting guests, once, and keeps its reason', async () => {
  // Two of the four fall under the stop: the active office guest and the one waiting for an event.
  // The meeting guest is exempt and the last has already ended, hence endedVisits is 2.
  const { service, visitors, guests, statuses } = await start({
    inside: {},
    waiting: { kind: 'event', status: 'requested' },
    meeting: { kind: 'meeting' },
    gone: { status: 'ended' },
  });
  // Kept to show further down that the stop leaves the settings version alone.
  const { version } = await visitors('GET visitors/settings')();
  expect(
    await visitors('POST visitors/emergency')({ disabled: true, reason: ' Fire drill ' }),
  ).toEqual({
    disabled: true,
    endedVisits: 2,
  });
  // Nobody is left to show out, so the second call counts 0 but still succeeds.
  expect(await visitors('POST visitors/emergency')({ disabled: true, reason: 'Again' })).toEqual({
    disabled: true,
    endedVisits: 0,
  });
  expect(statuses()).toEqual(['revoked', 'revoked', 'active', 'ended']);
  // An array must match in length too, so this also proves that the repeated stop wrote no second
  // entry. The spaces around the first reason are gone.
  expect(auditPage(service, { action: 'visitors.' }).items).toMatchObject([
    { reason: 'Fire drill' },
  ]);
  expect(await visitors('GET visitors/settings')()).toMatchObject({
    version,
    emergencyDisabledAt: expect.any(String),
  });

  // The stop has revoked this visit, so it is put back to waiting by hand to try a decision while
  // the stop is on.
  await service.store.transaction(() =>
    visitsOf(service).update('waiting', { status: 'requested' }),
  );
  await expect(
    guests('POST guest-visits/:id/decide')('waiting', { approve: true }),
  ).rejects.toMatchObject({ code: 'VISITORS_PAUSED' });
  // Lifting the stop is enough: the same decision that was just refused now goes through.
  await visitors('POST visitors/emergency')({ disabled: false, reason: 'All clear' });
  expect(await guests('POST guest-visits/:id/decide')('waiting', { approve: true })).toMatchObject({
    status: 'active',
  });
});

test('saving settings checks the version and never lifts the stop', async () => {
  const { visitors } = await start({});
  // Leaves out the time of the stop, so what is sent back is only the ordinary settings with the
  // version they were read at.
  const { emergencyDisabledAt: _, ...seen } = await visitors('GET visitors/settings')();
  await visitors('POST visitors/emergency')({ disabled: true, reason: 'Fire drill' });
  // Uses the version read before the stop and still passes, because the stop does not raise it.
  // This save does.
  await visitors('PUT visitors/settings')({ ...seen, officeVisitorsEnabled: false });
  // The same version is now one save behind, so sending it again conflicts.
  await expect(visitors('PUT visitors/settings')(seen)).rejects.toMatchObject({
    code: 'VERSION_CONFLICT',
  });
  // The stop is still on after an ordinary save, and the refused second save has not switched
  // office visitors back on.
  expect((await visitors('GET visitors/overview')()).enabled).toEqual({
    emergency: true,
    officeVisitors: false,
  });
});

test('a decision may be repeated, but not reversed', async () => {
  const { guests } = await start({ ada: { status: 'requested' } });
  await guests('POST guest-visits/:id/decide')('ada', { approve: false });
  // Denying twice gives the same answer as denying once, so a repeated click does no harm.
  expect(await guests('POST guest-visits/:id/decide')('ada', { approve: false })).toMatchObject({
    status: 'denied',
  });
  await expect(
    guests('POST guest-visits/:id/decide')('ada', { approve: true }),
  ).rejects.toMatchObject({ code: 'INVALID_TRANSITION' });
  // Ending a visit that was denied succeeds but keeps it denied, rather than turning it into an
  // ended one.
  expect(await guests('POST guest-visits/:id/end')('ada')).toMatchObject({ status: 'denied' });
});

test("the overview counts by the company's calendar", async () => {
  const { service, visitors } = await start({
    waiting: { status: 'requested' },
    early: {},
    first: {},
    inside: {},
  });
  // The month begins in Kiritimati at 10:00 UTC of the day before.
  const local = new Date(service.clock.now() + 14 * 3_600_000);
  // The shifted date is read with UTC getters, which gives the local year and month; taking the 14
  // hours off again turns local midnight into real time. At 12:00 UTC on 31 May it is 02:00 on 1
  // June there, so the month began at 10:00 UTC on 31 May.
  const monthMs = Date.UTC(local.getUTCFullYear(), local.getUTCMonth()) - 14 * 3_600_000;
  const at = (minutes: number) => new Date(monthMs + minutes * 60_000).toISOString();
  await service.store.transaction(() => {
    companiesIn(service).update(SAMPLE_COMPANY_ID, { timezone: 'Pacific/Kiritimati' });
    const visits = visitsOf(service);
    // Let in one minute before the month began. It ends within the month, yet counts for neither
    // the total, the average nor the purposes, since the admission decides.
    visits.update('early', {
      status: 'ended',
      purpose: 'vendor',
      admittedAt: at(-1),
      endedAt: at(500),
    });
    // Let in at the very first moment of the month, which still belongs to it, and stays 40
    // minutes.
    visits.update('first', {
      status: 'ended',
      purpose: 'sales',
      admittedAt: at(0),
      endedAt: at(40),
    });
    // Still inside, so it counts as a visit of the month but has no length to average.
    visits.update('inside', { purpose: 'sales', admittedAt: timestamp(service.clock) });
  });
  // The month holds the visits named first and inside, both for sales. The average is 40 because
  // only the first of them has ended; the 501 minutes of the early one stay out.
  expect(await visitors('GET visitors/overview')()).toMatchObject({
    activeNow: 1,
    waiting: 1,
    month: 2,
    averageMinutes: 40,
    topPurposes: [{ purpose: 'sales', visits: 2 }],
  });
});

test('whoever closed the page has left when it last reported, and comes back into the same visit', async () => {
  const { service, visitors, guests } = await start({ gone: {}, inside: {}, lost: {} });
  const ago = (minutes: number) => timestamp(service.clock, -minutes * MINUTE_MS);
  await service.store.transaction(() => {
    // Last reported 30 minutes after being let in, and silent for 30 minutes since.
    visitsOf(service).update('gone', { admittedAt: ago(60), lastSeenAt: ago(30) });
    // Last reported a minute before being let in, so there is no time inside that could be
    // measured.
    visitsOf(service).update('lost', { admittedAt: ago(60), lastSeenAt: ago(61) });
  });
  const listed = async (status?: 'active' | 'ended') =>
    (await visitors('GET visitors/visits')({ status })).visits.map(({ id }) => id).sort();
  // All three are still stored as active; only the one who reported just now counts as being here.
  expect((await visitors('GET visitors/overview')()).activeNow).toBe(1);
  expect(await guests('GET guest-visits/summary')()).toMatchObject({ active: 1 });
  expect([await listed('active'), await listed('ended')]).toEqual([['inside'], ['gone', 'lost']]);

  // Ending the visit by hand must not stretch it to the present: the length stays at the 30
  // minutes up to the last report, not 60.
  await guests('POST guest-visits/:id/end')('gone');
  const { visits } = await visitors('GET visitors/visits')({});
  expect(Object.fromEntries(visits.map((one) => [one.id, one.durationMinutes]))).toEqual({
    gone: 30,
    inside: null,
    lost: null,
  });
  // A fresh report is all it takes to come back. The status is not written, since it never stopped
  // being active in the store.
  await service.store.transaction(() =>
    visitsOf(service).update('lost', { lastSeenAt: timestamp(service.clock) }),
  );
  expect(await listed('active')).toEqual(['inside', 'lost']);
});

test('whoever closed the page at the door is not waited on, and was never inside if let in then', async () => {
  // Both wait at the door, but one page last reported years ago.
  const { service, visitors, guests } = await start({
    here: { status: 'requested' },
    gone: { status: 'requested', lastSeenAt: '2020-01-01T08:00:00.000Z' },
  });
  expect((await visitors('GET visitors/overview')()).waiting).toBe(1);
  expect(await guests('GET guest-visits/summary')()).toMatchObject({ requested: 1 });
  // The list still shows both as requested, unlike the counts above, and marks the one whose page
  // is closed.
  const { visits } = await visitors('GET visitors/visits')({ status: 'requested' });
  const marks = visits.map(({ id, hasClosedPage }) => [id, hasClosedPage]);
  expect(Object.fromEntries(marks)).toEqual({ here: false, gone: true });

  // Letting in somebody whose page is closed is allowed. The visit is then listed as ended with no
  // times at all, because the guest was never inside.
  await guests('POST guest-visits/:id/decide')('gone', { approve: true });
  const { visits: ended } = await visitors('GET visitors/visits')({ status: 'ended' });
  expect(ended).toMatchObject([{ id: 'gone', admittedAt: null, endedAt: null }]);
  // Once the page reports again, the approval takes effect: the same visit turns active and shows
  // a time of admission.
  await service.store.transaction(() =>
    visitsOf(service).update('gone', { lastSeenAt: timestamp(service.clock) }),
  );
  const { visits: inside } = await visitors('GET visitors/visits')({ status: 'active' });
  expect(inside).toMatchObject([{ id: 'gone', admittedAt: expect.any(String) }]);
});

/**
 * The least a promotion can carry. It has no address, so each test adds one or relies on the
 * guest's account.
 */
const PROMOTION: PromotionRequest = {
  role: 'employee',
  departmentId: null,
  workingSchedule: null,
  seat: null,
};

test('an invited guest gets department, hours and seat on accepting', async () => {
  const { service, records } = await start({ Ada: {} });
  const [departmentId = null] = activeDepartments(service).keys();
  const hours = { start: '07:30', end: '13:05' };
  const email = 'ada@guest.example';
  // The address is written with a capital here and in lower case on accepting, so the match must
  // not depend on case.
  const { link } = await records('POST guests/:id/promote')('Ada', {
    ...PROMOTION,
    email: 'Ada@guest.example',
    departmentId,
    workingSchedule: hours,
    seat: { label: 'B4' },
  });
  // Sending the invitation already ends the visit, before anybody has accepted. That is also why
  // the second promotion below is refused.
  expect(await records('GET guests/:id')('Ada')).toMatchObject({
    status: 'ended',
    promotion: { status: 'invited' },
  });
  await expect(
    records('POST guests/:id/promote')('Ada', { ...PROMOTION, email }),
  ).rejects.toMatchObject({
    code: 'INVALID_TRANSITION',
  });

  // The token is whatever follows the invitation parameter in the returned link.
  await service.visitor().post('product/auth/accept-invitation', {
    organizationId: SAMPLE_COMPANY_ID,
    token: link?.split('invitation=')[1],
    email,
    password: SAMPLE_PASSWORD,
  });
  // No name is sent on accepting, so the new member carries the display name of the visit.
  const ada = staffOf(service).find(({ name }) => name === 'Ada');
  // The label of the seat ends up as the work location in the profile.
  expect(ada?.profile).toMatchObject({ departmentId, workLocation: 'B4' });
  expect(ada && new WorkCalendar(service).scheduleOf(ada).rules.days[0]).toMatchObject(hours);
  expect(await records('GET guests/:id')('Ada')).toMatchObject({
    promotion: { status: 'completed' },
  });
});

test('a guest joins at once by an account with a proven address; who only claims one is invited', async () => {
  const { service, records } = await start({ Ada: {}, Impostor: {} });
  await service.store.transaction(() => {
    for (const name of ['Ada', 'Impostor']) {
      const email = `${name.toLowerCase()}@guest.example`;
      // The only difference between the two accounts, and so the reason one becomes a member at
      // once and the other is invited.
      const addressProven = name === 'Ada';
      const { id } = createAccount(service, { name, email, passwordHash: null, addressProven });
      visitsOf(service).update(name, { accountId: id });
    }
  });
  const verified = async (id: string) => (await records('GET guests/:id')(id)).user?.verified;
  expect([await verified('Ada'), await verified('Impostor')]).toEqual([true, false]);
  // No link comes back, as there is nothing left to accept.
  expect(await records('POST guests/:id/promote')('Ada', PROMOTION)).toEqual({
    mode: 'membership',
    link: null,
  });
  expect(await records('POST guests/:id/promote')('Impostor', PROMOTION)).toMatchObject({
    mode: 'invitation',
  });
  // The request named no address, so the invitation goes to the one on the account, where only its
  // real holder can read it.
  expect(outboxIn(service)[0]).toMatchObject({ to: 'impostor@guest.example' });
  expect(staffOf(service).find(({ name }) => name === 'Ada')?.member.role).toBe('employee');
  // An invitation alone makes nobody a member.
  expect(staffOf(service).some(({ name }) => name === 'Impostor')).toBe(false);
});

// In order: a guest with neither account nor address, a department that does not exist, hours that
// end before they start, and a guest whose account already belongs to an employee.
test.each([
  { visit: {}, changes: { email: undefined }, code: 'VALIDATION_ERROR' },
  { visit: {}, changes: { departmentId: sampleId('nowhere') }, code: 'VALIDATION_ERROR' },
  {
    visit: {},
    changes: { workingSchedule: { start: '17:00', end: '09:00' } },
    code: 'VALIDATION_ERROR',
  },
  { visit: { accountId: samplePerson('employee').accountId }, changes: {}, code: 'ALREADY_MEMBER' },
])(
  'promoting $visit with $changes gets $code, and the visit goes on',
  async ({ visit, changes, code }) => {
    const { records, statuses } = await start({ Ada: visit });
    // The changes come last, so the undefined address of the first case wipes out the one given
    // here.
    await expect(
      records('POST guests/:id/promote')('Ada', {
        ...PROMOTION,
        email: 'ada@guest.example',
        ...changes,
      }),
    ).rejects.toMatchObject({ code });
    // A refused promotion must not end the visit on the way, as a successful one does.
    expect(statuses()).toEqual(['active']);
  },
);

test('a visit counts each of the company’s envelopes once, and no other', async () => {
  const { visitors } = await start({ inside: {} });
  const link = (key: string) =>
    visitors('POST visitors/visits/:id/sign-envelopes')('inside', {
      envelopeId: sampleId(`envelope ${key}`),
    });
  await link('marina');
  // An envelope the company does not have is refused instead of being counted.
  await expect(link('of nobody')).rejects.toMatchObject({ status: 404 });
  // Still 1 after linking the same envelope twice and failing once with another.
  expect(await link('marina')).toMatchObject({ signEnvelopes: 1 });
});
