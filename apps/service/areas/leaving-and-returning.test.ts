/*
 * Plays out departures and returns in a company of three, through the same calls that a browser
 * makes, and checks what attendance, leave, bookings, tasks and chat make of them. Each test
 * builds its own company with `smallCompany`, then moves the service's clock forward and acts as
 * one person or another. The longest one walks through the working days one by one and writes down
 * what it expects as it goes, to compare that with the exported attendance at the end. The others
 * look at days before a return, at leave that loses its approver, and at an approver who can't
 * open the requests.
 */
import { randomUUID } from 'node:crypto';
import { expect, test } from 'vitest';
import type { BookingCalls } from '#contracts/bookings/booking-calls.ts';
import { addDays, WEEKDAYS, weekdayOf } from '#contracts/calendar-days.ts';
import type { ChatCalls } from '#contracts/communications/chat-calls.ts';
import type { AdminCalls } from '#contracts/company/admin-calls.ts';
import type { HrCalls } from '#contracts/people/hr-calls.ts';
import type { MemberCalls } from '#contracts/people/member-calls.ts';
import type { WorkCalls } from '#contracts/work/work-calls.ts';
import { accountsIn, createAccount } from '#service/directory/accounts.ts';
import { requireMember } from '#service/directory/members.ts';
import { openBrowserSession, SESSION_COOKIE } from '#service/frame/credentials.ts';
import { TestClient } from '#service/testing/test-client.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { foundCompany } from './companies/new-companies.ts';
import { beginAt } from './hr/testing/hr-service.ts';
import { takeOn } from './members/invitations.ts';
import { notificationsFor } from './notifications/notifications.ts';
import { outboxIn } from './outbox/outbox.ts';

type Calls = BookingCalls & ChatCalls & HrCalls & MemberCalls;

const [FIRST, LEAVES, RETURNS, LAST] = ['2026-06-01', '2026-06-12', '2026-07-03', '2026-07-08'];
const VISIT = '2026-06-24T11:00:00.000Z';

/** The owner, Omar and Rana, who all work from nine to five, from Monday to Friday. */
async function smallCompany() {
  // The clock stands at five in the morning of a Monday, four hours before work begins, so the
  // first day is still wholly ahead when people join.
  beginAt(`${FIRST}T05:00:00Z`);
  const service = await startTestService();
  const { organizationId, ids } = await service.store.transaction(() => {
    const [owner, omar, rana] = ['Nour', 'Omar', 'Rana'].map((name) =>
      createAccount(service, { name, email: `${name}@small.example`, passwordHash: null }),
    );
    if (!owner || !omar || !rana) throw new Error('There are three');
    const region = { locale: 'en', country: 'AE', baseCurrency: 'AED', timezone: 'UTC' } as const;
    const organizationId = foundCompany(service, owner.id, { companyName: 'Small', ...region });
    return { organizationId, ids: { owner: owner.id, omar: omar.id, rana: rana.id } };
  });
  const company = { ...service, organizationId };
  // Serves for a first arrival and for a return alike, since it takes on an account and not a
  // member. Without a role somebody comes in as an employee, also when they had another role
  // before.
  const join = (accountId: string, role = 'employee') =>
    service.store.transaction(() => {
      const account = accountsIn(service).get(accountId);
      takeOn({ ...company, account }, account, { role, placement: undefined });
      return requireMember(company, accountId);
    });
  // Opens a new session straight in the store at each call, so the accounts can do without a
  // password. The session is loaded before the browser is handed out, and the calls made with it
  // depend on that.
  const browserOf = async (who: keyof typeof ids) => {
    const cookie = await service.store.transaction(() => openBrowserSession(service, ids[who]));
    const browser = new TestClient(service);
    browser.setCookie(SESSION_COOKIE, cookie);
    await browser.loadSession();
    return browser;
  };
  const path = `organizations/${organizationId}/`;
  return {
    company,
    ids,
    path,
    join,
    browserOf,
    as: async (who: keyof typeof ids) => (await browserOf(who)).calls<Calls>(path),
    // The clock takes a distance and no date, so this works out how far away the moment is: from
    // 05:00 to 09:00 on the same day it advances four hours. Moments have to be asked for in
    // rising order, or the distance turns negative.
    moveTo: (day: string, time: string) =>
      service.clock.advance(Date.parse(`${day}T${time}:00Z`) - service.clock.now()),
    toldOwner: (kind: string) =>
      notificationsFor(company, ids.owner).filter((told) => told.kind === kind),
  };
}

test('somebody leaves in mid-month and comes back three weeks later', async () => {
  const { company, ids, path, join, browserOf, as, moveTo, toldOwner } = await smallCompany();
  // Kept for the whole test: the removal needs this id, and the return has to give the same one
  // again.
  const { id: memberId } = await join(ids.omar);
  await join(ids.rana);
  const first = await as('owner');
  const { policy } = await first('GET company/hr/attendance/me')();
  await first('PUT company/hr/attendance/settings')({ ...policy, enabled: true });
  const work = (await browserOf('owner')).calls<WorkCalls>(`${path}company/`);
  const task = { name: 'Paint the wall', assignee: { type: 'member' as const, memberId } };
  await work('POST tasks')(task);
  // The notice of 2880 minutes is 48 hours. Booking on June 1 for June 24 respects it, and the
  // owner's change of host, 55 minutes before the visit, is expected to go through all the same.
  const { id: typeId } = await first('POST bookings/types')({
    name: 'Visit',
    slug: 'visit',
    durationMinutes: 60,
    assignment: 'round_robin',
    hostUserIds: [ids.omar, ids.owner],
    minNoticeMinutes: 2880,
    status: 'published',
  });
  const visit = await first('POST bookings')({
    kind: 'booking',
    typeId,
    startsAt: VISIT,
    hostUserId: ids.omar,
    guest: { name: 'Maya', email: 'maya@mail.example' },
  });
  const chat = await first('POST communications/conversations/direct')({ userId: ids.omar });
  const ownLeave = async () => (await as('omar'))('GET company/hr/leave')();
  const [annual] = (await ownLeave()).types;
  // June 15 to June 19, Monday to Friday of the week after he leaves. That makes the five days
  // that count as used once approved, and none of them may remain used after he has gone.
  const awayThen = { startsOn: addDays(LEAVES, 3), endsOn: addDays(LEAVES, 7), reason: '' };
  await (await as('omar'))('POST company/hr/leave')({ leaveTypeId: annual?.id ?? '', ...awayThen });
  const [asked] = (await first('GET company/hr/approvals')()).leave;
  const approval = { version: 1, decision: 'approved' } as const;
  await first('POST company/hr/leave/:id/decision')(asked?.id ?? '', approval);
  expect((await ownLeave()).types[0]).toMatchObject({ used: 5 });

  // `paid` collects the attendance rows that the export has to show, and `written` the days on
  // which a message to Omar got through. Both are filled day by day and compared after the loop.
  const paid: string[] = [];
  const written: string[] = [];
  for (let day = FIRST; day <= LAST; day = addDays(day, 1)) {
    if (['sat', 'sun'].includes(WEEKDAYS[weekdayOf(day)] ?? '')) continue;
    await moveTo(day, '09:00');
    // The day of the return is left out here, because at nine he isn't a member yet. He clocks in
    // further down, once he has joined at ten.
    const isThere = day <= LEAVES || day > RETURNS;
    const start = { action: 'start' } as const;
    // Nobody clocks out anywhere in this loop. The 480 minutes expected for a full day are the
    // eight hours from nine to five, so the end of the working hours has to close the day.
    await (await as('rana'))('POST company/hr/attendance/clock')(start);
    if (isThere) await (await as('omar'))('POST company/hr/attendance/clock')(start);
    const owner = await as('owner');
    if (day === LEAVES) {
      // Six hours after he clocked in, hence the 360 minutes expected for this day. The visit is a
      // booking and doesn't count among the meetings he holds.
      await moveTo(day, '15:00');
      const held = await owner('GET members/held')({ userId: ids.omar });
      expect(held).toMatchObject({ meetings: 0 });
      await owner('POST members/:id/remove')(memberId);
      expect(toldOwner('taken_over').map(({ title }) => title)).toEqual(
        expect.arrayContaining(['Paint the wall', 'Visit, Maya, Jun 24, 2026']),
      );
    }
    if (VISIT.startsWith(day)) {
      // Less than an hour before the visit, when its reminder has gone out. Omar is away, so the
      // guest's reminder mustn't name him and the owner gets one too. The owner then takes the
      // visit over at the same time, which the guest has to hear about.
      await moveTo(day, '10:05');
      expect(toldOwner('meeting_booking_reminder')).toHaveLength(1);
      const [reminder] = outboxIn(company).filter(({ subject }) => subject?.startsWith('Reminder'));
      expect(reminder?.text).not.toContain('Omar');
      const takeOver = { startsAt: VISIT, hostUserId: ids.owner };
      await owner('POST bookings/:id/action')(visit.id, { action: 'reschedule', ...takeOver });
      const subjects = outboxIn(company).map(({ subject }) => subject);
      expect(subjects).toContain('Somebody else will see you: Visit');
    }
    if (day === RETURNS) {
      await moveTo(day, '10:00');
      expect((await join(ids.omar)).id).toBe(memberId);
      // Moves no time, but lets what the return has set off run before the notifications are read.
      await company.clock.advance(0);
      // The wall is nobody's since he left, but his appointments are his again.
      expect(toldOwner('taken_over').map(({ title }) => title)).toEqual(['Paint the wall']);
      await (await as('omar'))('POST company/hr/attendance/clock')(start);
    }
    const message = { clientId: randomUUID(), body: `Today is ${day}` };
    // The call isn't awaited here but in the condition below, where a refusal becomes `undefined`
    // and the day stays out of `written`. It comes after the removal and after the return, so the
    // day he leaves is missing and the day he comes back is there.
    const sent = owner('POST communications/conversations/:id/messages')(chat.id, message);
    if (await sent.catch(() => undefined)) written.push(day);
    // Hours by day: six on the day he leaves, seven from ten to five on his return, otherwise
    // eight or none. A zero adds no row, so a row in the export for a day he was away fails the
    // comparison.
    const omars = { [LEAVES]: 6, [RETURNS]: 7 }[day] ?? (isThere ? 8 : 0);
    if (omars) paid.push(`Omar ${day} present ${omars * 60}`);
    paid.push(`Rana ${day} present 480`);
  }

  // An hour past the end of work, so that the last day is complete in the export too.
  await moveTo(LAST, '18:00');
  const owner = await as('owner');
  const browser = await browserOf('owner');
  const rows: string[] = [];
  for (const month of ['2026-06', '2026-07']) {
    const csv = await browser.send(`${path}company/hr/attendance/export?month=${month}`);
    for (const line of (await csv.text()).split(/\r?\n/)) {
      // Takes the first, third, fourth and eighth cell. Splitting at plain commas is enough while
      // none of the cells up to there contains one.
      const [name = '', , date, status, , , , minutes] = line.split(',');
      // Weekends come out as `off`, and the loop above skipped them, so they are dropped here as
      // well.
      if (['Omar', 'Rana'].includes(name) && status !== 'off')
        rows.push([name, date, status, minutes].join(' '));
    }
  }
  expect(rows.sort()).toEqual(paid.sort());
  // On the day that Omar left, he was gone by the time of writing.
  const met = paid.filter((line) => line.startsWith('Omar') && !line.includes(LEAVES));
  // The second word of an expected row is its date. His attendance and the messages that reached
  // him thus have to name the same days, apart from the day he left.
  expect(written).toEqual(met.map((line) => line.split(' ')[1]));

  // He had left by then, and took none of it.
  expect((await ownLeave()).types[0]).toMatchObject({ used: 0 });
  const { types } = await owner('GET company/hr/leave')();
  const days = { startsOn: addDays(LAST, 1), endsOn: addDays(LAST, 1) };
  // With Omar and Rana as plain employees there is nobody else to decide on the owner's request,
  // so it's expected to be approved at once. The correction below takes effect without a second
  // person too: nine to five gives 480 minutes.
  await owner('POST company/hr/leave')({ leaveTypeId: types[0]?.id ?? '', reason: '', ...days });
  const reason = 'Out with a customer';
  const correction = { workDate: LAST, checkIn: '09:00', checkOut: '17:00', reason };
  await owner('POST company/hr/attendance/corrections')(correction);
  expect((await owner('GET company/hr/leave')()).requests).toMatchObject([{ status: 'approved' }]);
  const today = (await owner('GET company/hr/attendance/me')()).days.at(-1);
  expect(today).toMatchObject({ date: LAST, status: 'present', workedMinutes: 480 });
});

test('a new first day or another role of whoever comes back changes nothing in their former days', async () => {
  const { ids, path, as, browserOf, join, moveTo } = await smallCompany();
  const owner = await as('owner');
  const { policy } = await owner('GET company/hr/attendance/me')();
  await owner('PUT company/hr/attendance/settings')({ ...policy, enabled: true });
  // The order matters below: Omar is `members[0]`, and Rana starts out as `restricted` but comes
  // back as an employee.
  const members = [await join(ids.omar), await join(ids.rana, 'restricted')];
  const profile = { jobTitle: '', departmentId: null, managerUserId: null, workLocation: '' };
  const anew = { ...profile, employmentType: 'full_time', startedOn: LEAVES } as const;
  const setFirstDay = () => owner('PATCH company/hr/people/:id')(members[0]?.id ?? '', anew);
  // The working day is over and neither has clocked in. That leaves Omar absent, while Rana gets
  // no row for it, and her later role mustn't add one.
  await moveTo(FIRST, '18:00');
  for (const { id } of members) await owner('POST members/:id/remove')(id);
  // He is on the list before he works again, from which he is taken once by mistake.
  await moveTo('2026-06-08', '08:00');
  await join(ids.omar);
  await setFirstDay();
  await moveTo('2026-06-10', '08:00');
  await owner('POST members/:id/remove')(members[0]?.id ?? '');
  // The first day isn't set again after this second return. The one given before the mistaken
  // removal has to hold, so no row may appear between June 8 and June 11.
  await join(ids.omar);
  await moveTo(LEAVES, '08:00');
  await join(ids.rana);
  const file = await (await browserOf('owner')).send(`${path}company/hr/attendance/export`);
  // The limit of four keeps name, an empty cell, date and status. The empty one explains the two
  // spaces in the expected rows.
  const rows = (await file.text()).split(/\r?\n/).map((line) => line.split(',', 4).join(' '));
  expect(rows.filter((row) => /^(Omar|Rana)/.test(row))).toEqual([
    `Omar  ${FIRST} absent`,
    `Omar  ${LEAVES} upcoming`,
    `Rana  ${LEAVES} upcoming`,
  ]);
});

test('what only somebody who leaves could decide is decided', async () => {
  const { company, ids, path, as, browserOf, join, toldOwner } = await smallCompany();
  const { id: memberId } = await join(ids.rana, 'hr');
  const { id: omarsId } = await join(ids.omar);
  const { policy } = await (await as('owner'))('GET company/hr/attendance/me')();
  await (await as('owner'))('PUT company/hr/attendance/settings')({ ...policy, enabled: true });
  const days = { startsOn: '2026-06-15', endsOn: '2026-06-16', reason: '' };
  for (const who of ['owner', 'omar'] as const) {
    const { types } = await (await as(who))('GET company/hr/leave')();
    // Both ask for the same two days. The owner can't decide on his own request, so it waits for
    // Rana, while Omar's can still be decided by the owner after she has gone.
    await (await as(who))('POST company/hr/leave')({ leaveTypeId: types[0]?.id ?? '', ...days });
  }
  const statusFor = async (who: keyof typeof ids) =>
    (await (await as(who))('GET company/hr/leave')()).requests.map(({ status }) => status);
  expect(await statusFor('owner')).toEqual(['submitted']);
  await (await as('owner'))('POST members/:id/remove')(memberId);
  // One millisecond is enough for what the removal has set off to run.
  await company.clock.advance(1);
  expect(await statusFor('owner')).toEqual(['approved']);
  expect(toldOwner('leave_decided').map(({ title }) => title)).toEqual([
    expect.stringContaining('approved, as nobody else is left to decide'),
  ]);
  expect(await statusFor('omar')).toEqual(['submitted']);

  const { types } = await (await as('omar'))('GET company/hr/leave')();
  // The second type is sick leave, as the export shows below. It's for June 1, a day on which Omar
  // is still a member, unlike the leave he asked for from June 15.
  const ill = { leaveTypeId: types[1]?.id ?? '', startsOn: FIRST, endsOn: FIRST, reason: 'Ill' };
  await (await as('omar'))('POST company/hr/leave')(ill);
  await (await as('owner'))('POST members/:id/remove')(omarsId);
  const { leave } = await (await as('owner'))('GET company/hr/approvals')();
  // The later request has dropped off the list with his departure. The sick day remains to be
  // decided, because it belongs to his time in the company.
  expect(leave.map(({ reason }) => reason)).toEqual(['Ill']);
  const approval = { version: 1, decision: 'approved' } as const;
  await (await as('owner'))('POST company/hr/leave/:id/decision')(leave[0]?.id ?? '', approval);
  const csv = await (await browserOf('owner')).send(`${path}company/hr/attendance/export`);
  // Where he is to be reached now is his own business.
  expect(await csv.text()).toContain(`Omar,,${FIRST},sick leave,,,UTC,0,0,0,0,,,\r\n`);
});

test('nobody waits for somebody who may approve, but opens no list of requests', async () => {
  const { ids, path, as, browserOf, join } = await smallCompany();
  const admin = (await browserOf('owner')).calls<AdminCalls>(path);
  const approver = { name: 'Approver', description: '', permissions: ['people.approve' as const] };
  // Her role holds `people.approve` and nothing else. If that alone made the owner's request wait
  // for her, it would stay `submitted`, for she can't open the list it stands on.
  await join(ids.rana, (await admin('POST admin/roles')(approver)).id);
  const owner = await as('owner');
  const [annual] = (await owner('GET company/hr/leave')()).types;
  const days = { startsOn: LEAVES, endsOn: LEAVES, reason: '' };
  await owner('POST company/hr/leave')({ leaveTypeId: annual?.id ?? '', ...days });
  expect((await owner('GET company/hr/leave')()).requests).toMatchObject([{ status: 'approved' }]);
});
