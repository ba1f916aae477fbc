/*
 * Runs bookings from end to end against a test service, through the same calls that members and
 * visitors make. Each test gets its own service, mostly from start, which sets up one published
 * type, the owner's hours and helpers to book, list and move the clock. Tests then change the type
 * or the host's plans and check the refusals, mails, notifications and pages that follow. Since
 * time is the service's own clock, a test must move it before it can expect reminders, joins or
 * expired requests.
 */
import { randomUUID } from 'node:crypto';
import { expect, test } from 'vitest';
import type { input } from 'zod';
import type { BookingCalls } from '#contracts/bookings/booking-calls.ts';
import type { BookingType } from '#contracts/bookings/booking-forms.ts';
import { addDays, WEEKDAYS } from '#contracts/calendar-days.ts';
import type { MeetingCalls } from '#contracts/communications/meeting-calls.ts';
import type { CustomerCalls } from '#contracts/customers/customer-calls.ts';
import type { NotificationCalls } from '#contracts/notifications/notification-calls.ts';
import type { HrCalls } from '#contracts/people/hr-calls.ts';
import type { WorkCalls } from '#contracts/work/work-calls.ts';
import { DEFAULT_RULES } from '#rules/people/schedule-rules.ts';
import { guestLinksOf } from '#service/areas/guests/guest-links.ts';
import { decideVisit, type StoredVisit, visitsOf } from '#service/areas/guests/visits.ts';
import { conversionsOf } from '#service/areas/mail/conversions.ts';
import { meetingPolicyOf, saveMeetingPolicy } from '#service/areas/meetings/meeting-policy.ts';
import { meetingsOf } from '#service/areas/meetings/meetings.ts';
import { notificationsFor, notificationsOf } from '#service/areas/notifications/notifications.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { membersOf, saveMember } from '#service/directory/members.ts';
import { DAY_MS, HOUR_MS, timestamp } from '#service/frame/clock.ts';
import { moveHours } from '#service/frame/own-zones.ts';
import { SAMPLE_COMPANY_ID, sampleId } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';

/**
 * Holds the slug that start gives its type by default, so a test that changes the slug there would
 * have to book elsewhere.
 */
const PAGE = '/local/book/sample/tour';
const SHIFT = { start: '09:00', end: '17:00' };
/** Also on weekends: the tests' day is any. */
const EVERY_MORNING = Object.fromEntries(WEEKDAYS.map((day) => [day, [['09:00', '12:00']]]));
/**
 * Matched with toMatchObject, so a refusal may carry more than its code.
 */
const refused = (code: string) => ({ code });

/** A published type whose host, the owner, is free from nine to noon UTC on a day far ahead. */
async function start(changes: Partial<input<typeof BookingType>> = {}) {
  const service = await startTestService();
  // Signs in anew at each call, which tests use to act as a member again after the clock has moved
  // by weeks.
  const as = async (key: SampleKey) => (await service.signIn(key)).calls<BookingCalls>();
  const owner = await as('owner');
  await owner('PUT bookings/availability')({ timezone: 'UTC', weekly: EVERY_MORNING });
  const hostUserIds = [samplePerson('owner').accountId];
  // The changes come last and win over the defaults. Tests also send this object back whole when
  // they update the type, so it must stay complete.
  const type = {
    name: 'Tour',
    slug: 'tour',
    durationMinutes: 60,
    hostUserIds,
    status: 'published',
    ...changes,
  } as const;
  const { id: typeId } = await owner('POST bookings/types')(type);
  // The first ten characters of a UTC timestamp are its UTC date, which at then completes with a
  // UTC time.
  const day = timestamp(service.clock, 41 * DAY_MS).slice(0, 10);
  const at = (time: string) => `${day}T${time}:00.000Z`;
  const visitor = service.visitor();
  // The key is new for each call, so two calls are two requests unless a test passes a key of its
  // own. The address stays the same, so calls without another one count as one visitor's.
  async function book(time: string, more = {}) {
    const body = {
      startsAt: at(time),
      name: 'Ana',
      email: 'ana@mail.example',
      timezone: 'Asia/Tokyo',
      requestKey: randomUUID(),
      ...more,
    };
    // Only the path is kept, to which tests add /join, /cancel or /reschedule.
    return new URL((await visitor.post<{ url: string }>(PAGE, body)).url).pathname;
  }
  const booked = async () =>
    (await owner('GET bookings')({ typeId, from: day, scope: 'all' })).items;
  /** In hours and minutes. The picker's answer covers the day as any visitor may have it. */
  async function free() {
    // Neighbouring days can come along, so only starts on the UTC day are kept, and characters 11
    // to 16 of each are its hour and minute.
    const { slots } = await owner('GET bookings/types/:id/slots')(typeId, { from: day, to: day });
    return slots.filter((start) => start.startsWith(day)).map((start) => start.slice(11, 16));
  }
  // Advances by the distance from now to the target. With 09:00 and minus three hours the clock
  // stops at 06:00 of the booked day, and mails due on the way are expected to be out once this
  // resolves.
  const moveTo = (time: string, offsetMs = 0) =>
    service.clock.advance(Date.parse(at(time)) + offsetMs - service.clock.now());
  return { service, as, owner, visitor, type, typeId, day, at, book, booked, free, moveTo };
}

test('what a host decides holds for the time and host on the screen', async () => {
  const { owner, book, booked, at } = await start();
  await book('09:00');
  const [booking] = await booked();
  const decide = owner('POST bookings/:id/action');
  const cancel = { action: 'cancel', reason: '' } as const;
  const hostUserId = samplePerson('owner').accountId;
  // What the screen showed when the host decided: the start and the host, either of which can be
  // changed to play a stale screen.
  const shown = (time: string, change = {}) => ({
    seen: { startsAt: at(time), hostUserId, ...change },
  });
  const another = { hostUserId: samplePerson('manager').accountId };
  // First a wrong time with the right host, then the right time with a wrong host: each alone is
  // enough for a conflict.
  for (const seen of [shown('10:00'), shown('09:00', another)])
    await expect(decide(booking?.id ?? '', cancel, seen)).rejects.toMatchObject(
      refused('VERSION_CONFLICT'),
    );
  // Goes through only if the two refused attempts left the booking as it was.
  await decide(booking?.id ?? '', cancel, shown('09:00'));
});

test('a group that has begun is filled before another host begins one', async () => {
  // With turns between two hosts, the second visitor would go to the other one if a group that has
  // begun did not come first.
  const hostUserIds = [samplePerson('owner').accountId, samplePerson('admin').accountId];
  const { as, book, booked } = await start({
    hostUserIds,
    assignment: 'round_robin',
    capacity: 3,
  });
  // Gives the admin the owner's hours, so both are free at 09:00 and the choice between them is a
  // real one.
  await (await as('admin'))('PUT bookings/availability')({
    timezone: 'UTC',
    weekly: EVERY_MORNING,
  });
  // One after another, because each booking has to find the group that the one before it left.
  // Three visitors just fill the capacity of 3.
  for (const name of ['ana', 'ben', 'cy']) await book('09:00', { email: `${name}@mail.example` });
  // One name among three bookings means that one host has them all.
  expect(new Set((await booked()).map(({ host }) => host?.name)).size).toBe(1);
});

test('a call takes no more bookings than visitors', async () => {
  const { service, book } = await start({ capacity: 3 });
  // Two seats hold the host and one visitor, so the policy allows fewer than the type's capacity
  // of 3 and the second booking is refused.
  const two = { ...meetingPolicyOf(service), maxParticipants: 2 };
  await service.store.transaction(() => saveMeetingPolicy(service, two));
  await book('09:00');
  await expect(book('09:00')).rejects.toMatchObject(refused('SLOT_UNAVAILABLE'));
});

test('of two who take the last slot one gets it, and a repeated request books once', async () => {
  const { book, booked } = await start();
  // The two requests have different keys, so neither is taken for a repeat of the other. Waiting
  // with allSettled keeps the refusal as a value to compare.
  const outcomes = await Promise.allSettled([book('09:00'), book('09:00')]);
  expect(outcomes).toMatchObject([
    { status: 'fulfilled' },
    { reason: refused('SLOT_UNAVAILABLE') },
  ]);
  // One key for the four requests below, which makes them one visitor's attempts at one booking.
  const again = { requestKey: randomUUID() };
  await book('10:00', again);
  await book('10:00', again);
  // One from the race at 09:00 and one at 10:00, which was asked for twice.
  expect(await booked()).toHaveLength(2);
  // A repeat that asks for a taken time is refused like any other request.
  await expect(book('09:00', again)).rejects.toMatchObject(refused('SLOT_UNAVAILABLE'));
  // The same key with a free time moves the booking that it already made: 10:00 is gone from the
  // list afterwards, and 11:00 stands in its place.
  await book('11:00', again);
  expect((await booked()).map(({ startsAt }) => startsAt.slice(11, 16))).toEqual([
    '09:00',
    '11:00',
  ]);
});

test('whoever never got the answer has the time, host and address that they asked for last', async () => {
  const { service, owner, type, typeId, at, book, booked } = await start();
  const [ownerId, managerId] = [samplePerson('owner').accountId, samplePerson('manager').accountId];
  const again = { requestKey: randomUUID() };
  // Stands for the attempt whose answer got lost: the booking exists, at the old time and with the
  // old address.
  await book('09:00', again);
  // The owner's hours are copied to the manager, who must be free at 10:00 to be given the
  // booking.
  const { timezone, weekly } = await owner('GET bookings/availability')({});
  const manager = await service.signIn('manager');
  await manager.put(`${COMPANY}/bookings/availability`, { timezone, weekly });
  // A saved type is replaced whole, and version 1 is the one it got when it was created.
  await owner('PUT bookings/types/:id')(typeId, {
    ...type,
    hostUserIds: [ownerId, managerId],
    assignment: 'round_robin',
    version: 1,
  });
  const plan = { kind: 'appointment', title: 'Site visit' } as const;
  // Fills the owner's 10:00, so the repeated request can only be met by the manager.
  await owner('POST bookings')({ ...plan, startsAt: at('10:00'), endsAt: at('11:00') });

  await book('10:00', { ...again, email: 'ana.mori@mail.example' });
  // A list of one shows that the repeat changed the booking and added none, with time, host and
  // address all taken from the later request.
  expect(await booked()).toMatchObject([
    {
      startsAt: at('10:00'),
      host: { name: samplePerson('manager').name },
      guest: { email: 'ana.mori@mail.example' },
    },
  ]);
  // Only the address differs this time. The hour is the booking's own, so it does not stand in its
  // own way.
  await book('10:00', { ...again, email: 'ana@mori.example' });
  // The new address has to get its mail although neither time nor host changed.
  expect(outboxIn(service).filter(({ to }) => to === 'ana@mori.example')).toHaveLength(1);
});

test('one stranger books a few times an hour, and others go on booking', async () => {
  // Half-hour visits give the morning six starts, enough for the limit to be met before the slots
  // run out.
  const { book, booked } = await start({ durationMinutes: 30 });
  for (const time of ['09:00', '09:30', '10:00', '10:30', '11:00']) await book(time);
  // The sixth request from one address is refused although 11:30 is free.
  await expect(book('11:30')).rejects.toMatchObject(refused('RATE_LIMITED'));
  // The same client sends this one with another address and gets the slot, so what was used up is
  // the first address's share.
  await book('11:30', { email: 'bo@mail.example' });
  expect(await booked()).toHaveLength(6);
});

// The hour from 11:30 would end at 12:30, after the host's noon, and day 41 lies past a horizon of
// 7 days. A draft and an expired link answer alike, as if there were no such page.
test.each([
  ['outside the hours', {}, '11:30', 'SLOT_UNAVAILABLE'],
  ['beyond the horizon', { maxAdvanceDays: 7 }, '09:00', 'SLOT_UNAVAILABLE'],
  ['on a draft', { status: 'draft' }, '09:00', 'NOT_FOUND'],
  ['by an expired link', { linkExpiresAt: '2020-01-01T00:00:00Z' }, '09:00', 'NOT_FOUND'],
  [
    'without a required field',
    { fields: { phone: 'required', company: 'hidden', notes: 'hidden' } },
    '09:00',
    'VALIDATION_ERROR',
  ],
] as const)('nobody books %s', async (_, changes, time, code) => {
  // The setup is awaited inside the argument, so a failure there fails the test and cannot pass
  // for the expected refusal.
  await expect((await start(changes)).book(time)).rejects.toMatchObject(refused(code));
});

test('a phone number has digits, of any script, and is kept in Latin ones', async () => {
  const fields = { phone: 'required', company: 'hidden', notes: 'hidden' } as const;
  const { book, booked } = await start({ fields });
  await expect(book('09:00', { phone: 'x' })).rejects.toMatchObject(
    refused('PHONE_WITHOUT_DIGITS'),
  );
  // Arabic-Indic digits turn into Latin ones, while the spaces between the groups stay where they
  // were typed.
  await book('09:00', { phone: '٠٥٠ ١٢٣ ٤٥٦٧' });
  expect(await booked()).toMatchObject([{ guest: { phone: '050 123 4567' } }]);
});

test('the clock of whoever enters a visitor tells the time, and is not taken for the visitor’s', async () => {
  const { service, owner, typeId, at } = await start();
  const guest = { name: 'Ben', email: 'ben@mail.example' };
  // The guest carries no time zone here; the one sent below sits beside the guest and belongs to
  // whoever enters the booking.
  const entered = { kind: 'booking', typeId, startsAt: at('09:00'), guest } as const;
  const booking = await owner('POST bookings')({ ...entered, timezone: 'Asia/Tokyo' });
  // Compared with toEqual, so a time zone slipped into the guest would fail.
  expect(booking.guest).toEqual(guest);
  // The newest mail comes first. With no zone of the guest's own, the booking's zone tells the
  // time in it.
  expect(outboxIn(service)[0]?.text).toContain('(Asia/Tokyo)');
});

test('a meeting that the host was asked to takes its time, until it is called off', async () => {
  const { service, owner, at, book, booked, free } = await start();
  // The meeting is made by a colleague through the meetings calls, and touches the owner's time
  // only because they are invited.
  const manager = (await service.signIn('manager')).calls<MeetingCalls>();
  const { id: meetingId } = await manager('POST communications/meetings')({
    title: 'Plans',
    type: 'scheduled',
    startsAt: at('10:00'),
    invitees: [samplePerson('owner').accountId],
  });
  // Starts lie half an hour apart and a visit lasts 60 minutes, so those at 09:30, 10:00 and 10:30
  // would run into the meeting at 10:00.
  expect(await free()).toEqual(['09:00', '11:00']);
  await expect(book('10:30')).rejects.toMatchObject(refused('SLOT_UNAVAILABLE'));
  await book('09:00');
  const [{ id = '' } = {}] = await booked();
  // From 09:30 to 10:30, which overlaps the meeting by half an hour. The same move is tried twice,
  // before and after the meeting is called off.
  const later = { action: 'reschedule', startsAt: at('09:30') } as const;
  await expect(owner('POST bookings/:id/action')(id, later)).rejects.toMatchObject(
    refused('SLOT_UNAVAILABLE'),
  );
  // Ending a meeting that has not begun calls it off, which gives the invited host their time
  // back.
  await manager('POST communications/meetings/:id/action')(meetingId, { action: 'end' });
  expect((await owner('POST bookings/:id/action')(id, later)).startsAt).toBe(at('09:30'));
});

test('approved leave takes the host’s own days, and a colleague is booked instead', async () => {
  const [ownerId, managerId] = [samplePerson('owner').accountId, samplePerson('manager').accountId];
  const { service, owner, type, typeId, day, book, booked, free } = await start();
  const hr = (await service.signIn('hr')).calls<HrCalls>();
  // Its next day begins at 10:00 UTC.
  const timezone = 'Pacific/Kiritimati';
  // A shift on each weekday makes the day of leave a working day, whichever weekday the test falls
  // on.
  const rules = { ...DEFAULT_RULES, days: WEEKDAYS.map((key) => ({ ...SHIFT, day: key })) };
  const schedule = { name: 'Far', timezone, rules };
  const { id: scheduleId } = await hr('POST company/hr/schedules')(schedule);
  await hr('POST company/hr/schedules/assign')({ target: 'person', id: ownerId, scheduleId });
  const next = addDays(day, 1);
  // One day of leave in the host's own zone. It covers 24 hours from 10:00 UTC of the booked day,
  // so it cuts into that morning although its date is the next one.
  const asked = { leaveTypeId: 'unpaid', startsOn: next, endsOn: next, reason: '' };
  const me = (await service.signIn('owner')).calls<HrCalls>();
  const { id } = await me('POST company/hr/leave')(asked);
  // Leave that is only asked for takes nothing: 09:00, 09:30, 10:00, 10:30 and 11:00 are still
  // free.
  expect(await free()).toHaveLength(5);
  await hr('POST company/hr/leave/:id/decision')(id, { version: 1, decision: 'approved' });
  // An hour has to end by 10:00 UTC now, when the leave begins, which leaves the first start
  // alone.
  expect(await free()).toEqual(['09:00']);

  // The owner's weekly hours are read back and given to the manager in UTC, so the colleague is
  // free all morning.
  const { timezone: _, weekly } = await owner('GET bookings/availability')({ userId: ownerId });
  const browser = await service.signIn('owner');
  const week = { timezone: 'UTC', weekly };
  await browser.put(`${COMPANY}/bookings/availability?userId=${managerId}`, week);
  const hostUserIds = [ownerId, managerId];
  await owner('PUT bookings/types/:id')(typeId, {
    ...type,
    hostUserIds,
    assignment: 'round_robin',
    version: 1,
  });
  // This hour lies within the owner's leave, so although both host the type, only the manager can
  // take it.
  await book('11:00');
  expect((await booked())[0]?.host.name).toBe(samplePerson('manager').name);
});

test('a company holiday closes the day of a host with hours of their own, unless they enter it', async () => {
  const { service, owner, day, free } = await start();
  const hr = (await service.signIn('hr')).calls<HrCalls>();
  await hr('POST company/hr/holidays')({ day, name: 'Founders’ day' });
  // The owner has hours of their own from start, and the holiday closes them all the same.
  expect(await free()).toEqual([]);
  // An entry for that very day outranks the holiday. Its single hour fits one visit of 60 minutes,
  // so 10:00 is the only start.
  await owner('POST bookings/availability/overrides')({ day, intervals: [['10:00', '11:00']] });
  expect(await free()).toEqual(['10:00']);
});

test('a booking is not confirmed over what its host has planned since, but moved or cancelled', async () => {
  // Capacity 2 lets two visitors share 09:00, so confirming one must not make the other's time
  // count as taken.
  const { service, owner, at, book, booked } = await start({ approval: 'manual', capacity: 2 });
  await book('09:00');
  await book('09:00', { email: 'ben@mail.example' });
  await book('11:00');
  // Relies on the list coming in order of start: the first two are the pair at 09:00 and the third
  // is the one at 11:00.
  const [first, second, third] = (await booked()).map(({ id }) => id);
  const confirm = (id = '') => owner('POST bookings/:id/action')(id, { action: 'confirm' });
  expect((await confirm(first)).status).toBe('confirmed');
  // The first confirmed booking is of the same group, and does not block this one.
  expect((await confirm(second)).status).toBe('confirmed');

  const plan = (await service.signIn('owner')).calls<MeetingCalls>()(
    'POST communications/meetings',
  );
  // Begins in the middle of the third booking, which would last from 11:00 to 12:00 and has not
  // been confirmed yet.
  await plan({ title: 'Plans', type: 'scheduled', startsAt: at('11:30') });
  await expect(confirm(third)).rejects.toMatchObject(refused('SLOT_UNAVAILABLE'));
  // From 10:30 to 11:30 the booking ends just as the meeting begins, and times that only touch do
  // not clash.
  await owner('POST bookings/:id/action')(third ?? '', {
    action: 'reschedule',
    startsAt: at('10:30'),
  });
  expect((await confirm(third)).status).toBe('confirmed');
});

test('a booking is confirmed, moved with its meeting, reminded of, entered and marked', async () => {
  const { service, as, owner, visitor, at, book, booked, moveTo } = await start({
    approval: 'manual',
  });
  const link = await book('09:00');
  // Splits the id from the rest. Without a booking the id would be empty and the checks below
  // would fail.
  const [{ id = '', ...asked } = {}] = await booked();
  // While the request waits for its answer, there is no meeting ready either.
  expect(asked).toMatchObject({ status: 'pending', meetingState: 'pending' });
  const confirmed = await owner('POST bookings/:id/action')(id, { action: 'confirm' });
  expect(conversionsOf(service).find(`booking ${id}`)?.email).toBe('ana@mail.example');
  const moved = await owner('POST bookings/:id/action')(id, {
    action: 'reschedule',
    startsAt: at('09:30'),
  });
  // The end follows the start by the type's 60 minutes, from 09:30 to 10:30.
  expect(moved).toMatchObject({ endsAt: at('10:30'), rescheduleCount: 1, meetingState: 'ready' });
  // A moved booking gets another meeting, so an id kept from before the move no longer leads to
  // it.
  expect(moved.meetingId).not.toBe(confirmed.meetingId);
  // Tried twice: refused while the booking lies ahead, and accepted once its start has come.
  const attended = { action: 'attendance', attended: true } as const;
  await expect(owner('POST bookings/:id/action')(id, attended)).rejects.toMatchObject(
    refused('BOOKING_STATE'),
  );
  // The visitor holds a good link, but the meeting is still weeks away.
  await expect(visitor.post(`${link}/join`)).rejects.toMatchObject(refused('NOT_NOW'));

  await moveTo('09:30');
  const mails = outboxIn(service).filter(({ to }) => to === 'ana@mail.example');
  // Newest first, so the list reads backwards: asked, confirmed, moved, reminded. Nothing else may
  // have gone to the visitor in between.
  expect(mails.map(({ subject }) => subject.split(':')[0])).toEqual([
    'Reminder',
    'Your booking has moved',
    'Your booking is confirmed',
    'Waiting for confirmation',
  ]);
  // 09:30 UTC is 18:30 in the visitor's Tokyo, hence 6:30. The s flag lets the pattern run across
  // lines.
  expect(mails[0]?.text).toMatch(/6:30.*Video meeting/s);
  expect(await visitor.post(`${link}/join`)).toEqual({ url: expect.stringContaining('#invite=') });
  expect((await (await as('owner'))('POST bookings/:id/action')(id, attended)).status).toBe(
    'completed',
  );
  // Looks from the customer's side: the reminder has to show up in the timeline that bookings add
  // to a customer's page.
  const about = (await service.signIn('owner')).calls<CustomerCalls>()(
    'GET company/crm/customers/:id/360',
  );
  const { timeline } = await about(moved.customer?.id ?? '');
  expect(timeline.map(({ event_type }) => event_type)).toContain('booking.reminder_due');
});

test('a request that nobody answers reminds its host, and its visitor hears what becomes of it', async () => {
  const { service, visitor, book, moveTo } = await start({ approval: 'manual' });
  const link = await book('09:00');
  // Five minutes after the default reminder of 60 minutes before the start became due.
  await moveTo('08:05');
  const told = notificationsFor(service, samplePerson('owner').accountId);
  expect(told.map(({ kind }) => kind)).toContain('meeting_booking_reminder');
  const subjects = () =>
    outboxIn(service).flatMap(({ to, subject }) => (to === 'ana@mail.example' ? subject : []));
  const waiting = expect.stringContaining('Waiting for confirmation');
  // The first mail answered the request. The second is the reminder, which still says that the
  // visitor is waiting, since nobody has confirmed.
  expect(subjects()).toEqual([waiting, waiting]);
  await moveTo('09:00');
  // At its start an unanswered request closes by itself, and the visitor is told so by mail.
  expect(subjects()).toEqual(['Nobody confirmed this in time: Tour', waiting, waiting]);
  // The link from the first mail keeps working and tells the same.
  expect(await (await visitor.send(link)).text()).toContain('Nobody confirmed this in time');
});

test('another time for reminders holds for every booking ahead, and nobody hears twice', async () => {
  const { service, as, book, moveTo } = await start();
  await book('09:00');
  const remind = async (reminderMinutes: number) => {
    const owner = await as('owner');
    // The embed part is added by the overview and is no setting, so it is taken off before saving.
    // Reading afresh each time also brings the current version, without which the next save would
    // conflict.
    const { embed: _, ...settings } = (await owner('GET bookings/overview')()).settings;
    await owner('PUT bookings/settings')({ ...settings, reminderMinutes });
    // Moves no time, but lets what has become due by the new setting run.
    await service.clock.advance(0);
  };
  const reminders = () =>
    outboxIn(service).filter(
      ({ to, subject }) => to === 'ana@mail.example' && subject.startsWith('Reminder'),
    ).length;
  await remind(0);
  // Stops at 06:00, ahead of the start, with no reminder sent.
  await moveTo('09:00', -3 * HOUR_MS);
  expect(reminders()).toBe(0);
  // A day before is over by now, and the visitor has heard nothing yet.
  await remind(24 * 60);
  // With 24 hours the reminder was due at 09:00 the day before, so it goes out as soon as the
  // setting is saved.
  expect(reminders()).toBe(1);
  // By this setting a reminder would be due at 08:00, which the clock passes next. The booking
  // remembers the start it was reminded of, so the count stays at one.
  await remind(60);
  await moveTo('09:00');
  expect(reminders()).toBe(1);
});

test('somebody new becomes a customer with a contact, to whom a later booking is only suggested', async () => {
  const { service, owner, book, booked } = await start({
    fields: { phone: 'optional', company: 'optional', notes: 'hidden' },
  });
  // Nobody like this is known yet, so a customer is made, named after the company, with Ana as its
  // contact.
  await book('09:00', { company: 'Dune Books', phone: '+971 50 123 4567' });
  // Known by the address, which is that of the first booking's contact.
  await book('10:00');
  // Both name and address are new, and only the phone is left to match. The two spellings are
  // alike once spaces and hyphens are gone.
  await book('11:00', { name: 'Ana M.', email: 'ana@home.example', phone: '+971-501234567' });
  const [first, ...later] = await booked();
  expect(first?.customer?.name).toBe('Dune Books');
  for (const { id, customer } of later) {
    // A likely match is never tied to the booking by itself; somebody has to decide on it.
    expect(customer).toBeNull();
    // Asked for one by one, because rows in a list leave the suggestions empty.
    const { suggestedCustomers } = await owner('GET bookings/:id')(id);
    expect(suggestedCustomers).toEqual([first?.customer]);
  }
  const read = (await service.signIn('owner')).calls<CustomerCalls>()(
    'GET company/crm/customers/:id',
  );
  expect((await read(first?.customer?.id ?? '')).contacts).toMatchObject([
    { name: 'Ana', email: 'ana@mail.example', is_primary: true },
  ]);
});

test('a visitor cancels within the notice only, which frees the slot', async () => {
  const { service, visitor, book, moveTo } = await start({
    cancelNoticeMinutes: 180,
    locationKind: 'velkari_world',
  });
  // Weeks ahead of the start, so well before the notice of 180 minutes runs out.
  await visitor.post(`${await book('09:00')}/cancel`, { reason: 'Ill' });
  const news = notificationsOf(service).where({ kind: 'meeting_booking_cancelled' });
  // The host's news names the visitor as the one who acted, who is no member.
  expect(news).toMatchObject([{ actor_name: 'Ana' }]);
  // Booking the same hour again works only because the cancelled one gave it back.
  const link = await book('09:00');
  // Two hours are left, fewer than the three that the notice asks for.
  await moveTo('09:00', -2 * HOUR_MS);
  await expect(visitor.post(`${link}/cancel`)).rejects.toMatchObject(refused('TOO_LATE'));
  await moveTo('09:00');
  // Too late to cancel does not mean too late to come: the link leads on to the office, with a
  // guest's pass in its fragment.
  expect(await visitor.post(`${link}/join`)).toEqual({
    url: expect.stringContaining('/visit?lang=en#guest='),
  });
});

test('a talk in the office runs over: its visitor stays, and may come back', async () => {
  const { service, visitor, book, moveTo } = await start({ locationKind: 'velkari_world' });
  const link = await book('09:00');
  await moveTo('09:00');
  const { url } = await visitor.post<{ url: string }>(`${link}/join`);
  const guest = service.visitor();
  // The pass stands after the # in the link. The test takes it out and sends it as the guest's own
  // authorization.
  guest.headers.set('Authorization', `Bearer ${url.split('#guest=')[1]}`);
  await guest.post('live/guest/enter', { name: 'Ana' });
  // Reads the visit anew each time, since its status changes between the checks.
  const visitOfAna = () => visitsOf(service).where({ displayName: 'Ana' })[0] as StoredVisit;
  // The guest has asked to enter and waits until somebody lets them in.
  await service.store.transaction(() => decideVisit(service, visitOfAna(), { approve: true }));
  // Ten minutes past the booked end at 10:00.
  await moveTo('10:10');
  // The end of the booking does not end a visit that is under way.
  expect(visitOfAna().status).toBe('active');
  expect(await visitor.post(`${link}/join`)).toHaveProperty('url');
});

test('the follow-up of a booked meeting names it, and so does the project that takes the task', async () => {
  const { service, owner, book, booked } = await start();
  await book('09:00');
  const [{ id = '', meetingId = '' } = {}] = await booked();
  // Makes a task out of the booking and answers with its id.
  const { taskId } = await owner('POST bookings/:id/follow-up')(id, { name: 'Send the offer' });
  const work = (await service.signIn('owner')).calls<WorkCalls>(`${COMPANY}/company/`);
  const { meetings, version } = await work('GET work/tasks/:id')(taskId);
  expect(meetings).toMatchObject([{ id: meetingId }]);
  // Any project of the sample will do; it had no part in the booking.
  const projectId = sampleId('project marina');
  await work('POST work/tasks/:id')(taskId, { version, projectId });
  // The project names the meeting through its task: nobody linked the two directly.
  expect((await work('GET work/projects/:id')(projectId)).meetings).toEqual(meetings);
});

test('a booking says when its host will be away on leave, a holiday or a day off', async () => {
  const { service, owner, day, book, booked } = await start();
  await book('09:00');
  // Asks again each time, as the mark is worked out from the plans of the moment and not kept with
  // the booking.
  const isMarked = async () => (await booked())[0]?.hostIsAway;
  expect(await isMarked()).toBe(false);
  const hr = (await service.signIn('hr')).calls<HrCalls>();
  // The holiday is entered after the booking, and the host has nothing of their own for that day,
  // so it holds for them.
  const { id } = await hr('POST company/hr/holidays')({ day, name: 'Feast' });
  expect(await isMarked()).toBe(true);
  const told = notificationsFor(service, samplePerson('owner').accountId);
  // The newest notification comes first. It gives the day twice, as the first and last of a range.
  expect(told[0]?.facts).toMatchObject({ says: 'holidayBooked', days: [day, day] });
  // Hours entered for that very day win over the holiday, so the host will be there after all.
  await owner('POST bookings/availability/overrides')({ day, intervals: [['09:00', '12:00']] });
  expect(await isMarked()).toBe(false);
  await hr('POST company/hr/holidays/:id/remove')(id);
  // The holiday is gone by now, and an entry without hours alone makes the day off.
  await owner('POST bookings/availability/overrides')({ day, intervals: [] });
  expect(await isMarked()).toBe(true);
});

test.each(['from the list', 'after an early look'])(
  'whoever cancels a booked call %s is told whose it is, and the customer hears of it',
  async (how) => {
    const { service, book, booked } = await start();
    await book('09:00');
    const [{ meetingId = '' } = {}] = await booked();
    const meetings = (await service.signIn('owner')).calls<MeetingCalls>();
    // Joining early opens the meeting weeks before its time. Ending it must still count as calling
    // it off, or the booking would stay open.
    if (how === 'after an early look')
      await meetings('POST communications/meetings/:id/join')(meetingId ?? '');
    // Read before ending it, so whoever is about to cancel sees which booking hangs on this call.
    expect(await meetings('GET communications/meetings/:id')(meetingId ?? '')).toMatchObject({
      reliedOnBy: [{ name: 'Tour · Ana' }],
    });
    await meetings('POST communications/meetings/:id/action')(meetingId ?? '', { action: 'end' });
    // The booking is cancelled through its meeting, without a call to bookings, and counts as a
    // member's doing.
    expect(await booked()).toMatchObject([{ status: 'cancelled', cancelledBy: 'member' }]);
    const letters = outboxIn(service).filter(({ to }) => to === 'ana@mail.example');
    expect(letters.map(({ subject }) => subject)).toContainEqual(
      expect.stringMatching(/cancelled/i),
    );
  },
);

test('pressing Join again makes no second guest, and cancelling shuts the office’s door', async () => {
  const { service, owner, visitor, type, typeId, book, booked, moveTo } = await start();
  const toMeeting = await book('09:00');
  // The type moves to the office after its first booking, which keeps the meeting it was made
  // with. So one type gives the test a booking of each kind.
  await owner('PUT bookings/types/:id')(typeId, {
    ...type,
    locationKind: 'velkari_world',
    version: 1,
  });
  const toOffice = await book('10:00');
  const [first, second] = await booked();
  // Ten minutes before ten suits both: the first booking is still on, and the second is near
  // enough to join.
  await moveTo('09:50');
  // Each link is pressed twice in a row.
  for (const link of [toMeeting, toMeeting, toOffice, toOffice]) await visitor.post(`${link}/join`);
  // Collections of a company are opened with its id, which the bare service does not carry.
  const company = { ...service, organizationId: SAMPLE_COMPANY_ID };
  // Arrays must match in length, so a second guest seat from the repeated press would fail here.
  expect(meetingsOf(company).get(first?.meetingId ?? '').seats).toMatchObject([
    { role: 'host' },
    { role: 'guest', name: 'Ana' },
  ]);
  await visitor.post(`${toOffice}/cancel`, {});
  // The pass carries the booking's own id, which is why a second press makes no other, and why
  // cancelling finds the one to shut.
  expect(guestLinksOf(company).where({ guestEmail: 'ana@mail.example' })).toMatchObject([
    { id: second?.id, isRevoked: true },
  ]);
});

test('after a host has left, the type says so and a colleague takes over the booking', async () => {
  const { accountId: managerId, memberId } = samplePerson('manager');
  const { service, as, owner, visitor, type, typeId, day, at, book, booked } = await start();
  // Each save needs the version that the one before it left, so the calls below count up from 1.
  const hosted = (hostUserIds: string[], version: number) =>
    owner('PUT bookings/types/:id')(typeId, { ...type, hostUserIds, version });
  const ownerId = samplePerson('owner').accountId;
  await hosted([managerId], 1);
  await service.signIn('manager').then((browser) =>
    browser.put(`${COMPANY}/bookings/availability`, {
      timezone: 'UTC',
      weekly: EVERY_MORNING,
    }),
  );
  const link = await book('09:00');
  // An appointment belongs to no type, so changing the type's hosts cannot hand it over. It needs
  // a colleague to move it.
  const visit = await (await as('manager'))('POST bookings')({
    kind: 'appointment',
    title: 'First visit',
    startsAt: at('11:00'),
    endsAt: at('11:30'),
  });
  membersOf(service).update(memberId, { status: 'removed' });
  expect((await owner('GET bookings/overview')()).readiness).toContain('host_has_left');
  // The type is still published, but its only host is gone, so the page opens with no time to
  // offer.
  const times = await (await visitor.send(`${PAGE}/times?zone=UTC`)).text();
  expect(times).toContain('Nothing can be booked right now.');
  await hosted([ownerId], 2);
  // The times for moving this booking, reached by the visitor's own link, come from the new host's
  // hours.
  const others = await (await visitor.send(`${link}/times?zone=UTC&from=${day}`)).text();
  expect(others).toContain(at('09:30'));
  // The visitor only picks a time; the booking goes to the owner because its old host cannot keep
  // it.
  await visitor.post(`${link}/reschedule`, { startsAt: at('09:30') });
  const [booking] = await booked();
  expect(booking).toMatchObject({ startsAt: at('09:30'), host: { userId: ownerId } });
  const moved = { action: 'reschedule', startsAt: at('10:00'), hostUserId: ownerId } as const;
  // Both are put at 10:00 with the owner, one after the other. The appointment is accepted
  // although the visitor's booking was moved there just before.
  for (const id of [booking?.id ?? '', visit.id]) {
    const { host } = await owner('POST bookings/:id/action')(id, moved);
    expect(host.userId).toBe(ownerId);
  }
});

test('a booking that was another colleague’s is new to whoever gets it, and that one hears so', async () => {
  const { service, as, owner, type, typeId, at, book, booked } = await start();
  const manager = await as('manager');
  await manager('PUT bookings/availability')({ timezone: 'UTC', weekly: EVERY_MORNING });
  // Booked while the owner is the only host, so it is surely theirs when the manager joins the
  // type.
  await book('09:00');
  const { accountId: hostUserId } = samplePerson('manager');
  const hostUserIds = [...type.hostUserIds, hostUserId];
  const byTurns = { ...type, assignment: 'round_robin', hostUserIds, version: 1 } as const;
  await owner('PUT bookings/types/:id')(typeId, byTurns);
  const [{ id = '' } = {}] = await booked();
  const given = { action: 'reschedule', startsAt: at('10:00'), hostUserId } as const;
  // Somebody who is neither the old host nor the new one hands it over, so both have news to hear.
  const admin = await as('admin');
  await admin('POST bookings/:id/action')(id, given);
  const told = notificationsFor(service, hostUserId).filter(({ link }) => link?.endsWith(id));
  // One notification, and of a new booking: the manager never had it, so telling them that it
  // moved would make no sense.
  expect(told.map(({ kind }) => kind)).toEqual(['meeting_booking_new']);
  const [newest] = notificationsFor(service, samplePerson('owner').accountId);
  expect(newest?.facts).toMatchObject({ says: 'withColleague', about: 'Tour · Ana' });
});

test('a booking whose type was archived is moved, but onto nobody else’s time', async () => {
  const { owner, type, typeId, at, book, booked } = await start({ capacity: 2 });
  // A second type with the same host, whose bookings take the same person's time.
  const { id: otherId } = await owner('POST bookings/types')({ ...type, slug: 'b', name: 'Other' });
  // One booking to move, and a group that fills 10:00 to its capacity of 2.
  for (const time of ['09:00', '10:00', '10:00']) await book(time);
  const ben = { name: 'Ben', email: 'ben@mail.example' };
  await owner('POST bookings')({
    kind: 'booking',
    typeId: otherId,
    startsAt: at('11:00'),
    guest: ben,
  });
  const id = (await booked()).find(({ startsAt }) => startsAt === at('09:00'))?.id ?? '';
  await owner('POST bookings/types/:id/archive')(typeId);
  const move = (time: string) =>
    owner('POST bookings/:id/action')(id, { action: 'reschedule', startsAt: at(time) });
  // At 10:00 the group is full, 10:30 would cut into it, and at 11:00 Ben sits with the same host
  // for another type.
  for (const taken of ['10:00', '10:30', '11:00'])
    await expect(move(taken)).rejects.toMatchObject(refused('SLOT_UNAVAILABLE'));
  // The afternoon lies outside the host's hours, which end at noon, yet a member may move the
  // booking there.
  expect(await move('14:00')).toMatchObject({ startsAt: at('14:00') });
});

test('whoever takes over at short notice finds the time free, and no host who left is named', async () => {
  const [owner, manager] = [samplePerson('owner'), samplePerson('manager')];
  const { service, as, visitor, type, typeId, day, at, book, moveTo, ...first } = await start();
  const asOwner = first.owner;
  const hosted = (hostUserIds: string[], version: number) =>
    asOwner('PUT bookings/types/:id')(typeId, { ...type, hostUserIds, version });
  await hosted([manager.accountId], 1);
  const { timezone, weekly } = await asOwner('GET bookings/availability')({});
  const manages = await service.signIn('manager');
  await manages.put(`${COMPANY}/bookings/availability`, { timezone, weekly });
  const page = await book('11:00');
  // Saves the member directly as removed, so the booking stays with a host who has gone.
  await service.store.transaction(() =>
    saveMember(service, { ...membersOf(service).get(manager.memberId), status: 'removed' }),
  );
  await hosted([owner.accountId], 2);
  // Five minutes after the reminder for 11:00 became due.
  await moveTo('10:05');
  // The host has left, so the host's reminder goes to those who manage bookings, the owner among
  // them.
  const news = notificationsFor(service, owner.accountId);
  expect(news.map(({ kind }) => kind)).toContain('meeting_booking_reminder');
  const reminder = outboxIn(service).find(({ subject }) => subject?.startsWith('Reminder'));
  // With no host to present, the visitor is given the company's name.
  expect(reminder?.text).toContain('Cedar & Palm');
  expect(reminder?.text).not.toContain(manager.name);
  expect(await (await visitor.send(page)).text()).not.toContain(manager.name);

  const later = await as('owner');
  const freeTimes = async (wish = {}) => {
    const asked = { from: day, to: day, ...wish };
    const { slots } = await later('GET bookings/types/:id/slots')(typeId, asked);
    return slots.filter((slot) => slot.startsWith(day));
  };
  // It is 10:05, so 10:30 is the next start. The visitor's booking at 11:00 belongs to somebody
  // who left, and does not take the owner's time.
  expect(await freeTimes()).toEqual([at('10:30'), at('11:00')]);
  // The 11:00 that a member is offered is still refused to a new visitor.
  await expect(book('11:00')).rejects.toMatchObject(refused('SLOT_UNAVAILABLE'));
  const [{ id = '' } = {}] = (await later('GET bookings')({ typeId, scope: 'all' })).items;
  // An entry without hours closes the owner's whole day.
  await later('POST bookings/availability/overrides')({ day, intervals: [] });
  // Naming the booking to be moved brings back the time it already has, even outside the new
  // host's hours, and no other.
  const outsideTheirHours = await freeTimes({ hostUserId: owner.accountId, movingId: id });
  expect(outsideTheirHours).toEqual([at('11:00')]);
  const takeOver = { startsAt: at('11:00'), hostUserId: owner.accountId };
  const taken = later('POST bookings/:id/action')(id, { action: 'reschedule', ...takeOver });
  // The start stays the same and only the host changes, which does not count as a move.
  expect(await taken).toMatchObject({ host: { userId: owner.accountId }, rescheduleCount: 0 });
});

test('past and ahead are answered as the days of any zone have them', async () => {
  const { as, owner, day, at, moveTo } = await start();
  const late = { title: 'Late call', startsAt: at('17:00'), endsAt: at('17:30') };
  const early = { title: 'Early call', startsAt: at('09:00'), endsAt: at('09:30') };
  await owner('POST bookings')({ kind: 'appointment', ...late });
  await moveTo('16:00');
  const later = await as('owner');
  // At 17:00 UTC it is already the next day in zones from seven hours ahead, so a list from
  // tomorrow has to include the late call.
  expect((await later('GET bookings')({ from: addDays(day, 1) })).items).toMatchObject([late]);
  // Even twelve hours behind UTC, 17:00 is 05:00 of the same date, so nowhere does the late call
  // fall on the day before.
  const further = { to: addDays(day, -1), q: late.title };
  expect((await later('GET bookings')(further)).items).toEqual([]);
  await later('POST bookings')({ kind: 'appointment', ...early });
  // The early call, entered after the fact, does: 09:00 UTC is 21:00 of the day before, twelve
  // hours behind.
  expect((await later('GET bookings')({ ...further, q: early.title })).items).toHaveLength(1);
});

test.each([
  { chosen: null, kept: 'Europe/London' },
  { chosen: 'Asia/Dubai', kept: 'Asia/Dubai' },
])(
  'when the company moves, a host whose own time zone is $chosen has hours in $kept',
  async (zone) => {
    const service = await startTestService();
    const host = (await service.signIn('owner')).calls<BookingCalls & NotificationCalls>();
    // Null means that no zone was chosen, and the host goes where the company goes.
    await host('PUT notification-preferences')({ timezone: zone.chosen });
    const weekly = Object.fromEntries(WEEKDAYS.map((day) => [day, []]));
    // The stored hours are the same in both cases, so only the preference can tell a host who
    // lives in Dubai from one who merely followed the company.
    await host('PUT bookings/availability')({ timezone: 'Asia/Dubai', weekly });
    // Runs in a transaction, since moving the hours writes to the store.
    await service.store.transaction(() => moveHours(service, 'Asia/Dubai', 'Europe/London'));
    const { timezone } = await host('GET bookings/availability')({});
    expect(timezone).toBe(zone.kept);
  },
);

test('the page opens on the first days that have a free time', async () => {
  // The notice is 28,800 minutes, or 20 days, so the first days have nothing free. The page is
  // asked for without a day and has to look further by itself.
  const { visitor } = await start({ minNoticeMinutes: 20 * 24 * 60 });
  expect(await (await visitor.send(`${PAGE}/times?zone=UTC`)).text()).toContain('name="startsAt"');
});

test('a colleague reaches a booking only through its customer, and never its visitor', async () => {
  const { service, owner, book, booked } = await start();
  await book('09:00');
  const [{ id = '' } = {}] = await booked();
  // The booking made its visitor a customer. The tie is cut first, so that nothing connects the
  // colleague to it.
  await owner('POST bookings/:id/action')(id, { action: 'link_customer', customerId: null });
  const browser = await service.signIn('sales');
  const sales = browser.calls<BookingCalls>();
  // Without a customer they may see, the booking is answered as if it did not exist.
  await expect(sales('GET bookings/:id')(id)).rejects.toMatchObject(refused('NOT_FOUND'));
  await owner('POST bookings/:id/action')(id, {
    action: 'link_customer',
    customerId: sampleId('customer rossi'),
  });
  // The link to a customer opens the booking to the colleague, yet the guest stays hidden from
  // whoever is not in charge.
  expect(
    (await sales('GET bookings/customers/:id')(sampleId('customer rossi'))).items,
  ).toMatchObject([{ id, guest: null }]);
  const ownerId = samplePerson('owner').accountId;
  // Kept as functions, so each request starts only when its turn comes and its refusal is caught
  // there.
  for (const attempt of [
    () => sales('POST bookings/:id/action')(id, { action: 'cancel' }),
    () => sales('POST bookings/:id/link')(id),
    () => sales('GET bookings')({ scope: 'all' }),
    () => browser.post(`${COMPANY}/bookings/availability/reset?userId=${ownerId}`),
  ]) {
    await expect(attempt()).rejects.toMatchObject(refused('FORBIDDEN'));
  }
});

test('the page escapes what was typed, and only allowed websites may frame it', async () => {
  const { owner, visitor } = await start({ name: '<b>Tour</b>' });
  // Takes what follows frame-ancestors in the policy. It is compared whole, so a further website
  // in the list would fail the test.
  const framers = async (query: string) =>
    (await visitor.send(PAGE + query)).headers
      .get('content-security-policy')
      ?.split('frame-ancestors ')[1]
      ?.trim();
  expect(await (await visitor.send(PAGE)).text()).not.toContain('<b>');
  // Without the embed query the page may be framed by its own site alone, whatever the settings
  // allow.
  expect(await framers('')).toBe("'self'");
  expect(await framers('?embed=1')).toBe("'self' www.sample.example localhost:*");
  const { embed: _, ...settings } = (await owner('GET bookings/overview')()).settings;
  // Saving moves the version on, while the settings read above keep the old one for the last
  // check.
  await owner('PUT bookings/settings')({ ...settings, widgetEnabled: false });
  // With the widget off, the embedded page is gone.
  expect((await visitor.send(`${PAGE}?embed=1`)).status).toBe(404);
  // Sends the old version again, which would undo the change just made, and is refused for it.
  await expect(owner('PUT bookings/settings')(settings)).rejects.toMatchObject(
    refused('VERSION_CONFLICT'),
  );
});
