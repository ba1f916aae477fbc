/*
 * Runs events through a whole test service, from planning to their end, and checks what
 * organisers, guests and the outbox get to see. Each test calls plan, which starts a service of
 * its own and creates one event, then acts through the organiser's calls or as a guest who holds a
 * link. Time moves when a test advances the service's clock, which also runs the jobs that begin
 * and end events. The steps within a test build on one another, so their order matters.
 */
import { expect, test } from 'vitest';
import type { AdminCalls } from '#contracts/company/admin-calls.ts';
import type { EventCalls } from '#contracts/visitors/event-calls.ts';
import type { OfficeEvent } from '#contracts/visitors/office-events.ts';
import { VISITOR_MARK_HEADER } from '#contracts/visitors/visits.ts';
import { eventPhase } from '#rules/visitors/event-door-rules.ts';
import { visitsOf } from '#service/areas/guests/visits.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { officeEventsOf } from '#service/areas/visitors/office-events.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { placesInUseOf } from '#service/areas/worlds/places-in-use.ts';
import { DAY_MS, HOUR_MS, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import { SAMPLE_OFFICE_ID } from '#service/sample/ids.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { attendeesCsv, attendeesOf } from './attendees.ts';

/**
 * Without details the event is public, begins in a day and lasts an hour. The returned body
 * already contains the details, so a test can send it back with a single field changed.
 */
async function plan(details: Partial<OfficeEvent> = {}) {
  const service = await startTestService();
  const owner = await service.signIn('owner');
  const visitors = owner.calls<EventCalls>();
  const body = {
    worldId: SAMPLE_OFFICE_ID,
    name: 'Launch',
    visibility: 'public' as const,
    startsAt: timestamp(service.clock, DAY_MS),
    endsAt: timestamp(service.clock, DAY_MS + HOUR_MS),
    ...details,
  };
  // The token is what follows the "=" in the link. A call with a body is a POST, one without is a
  // GET, and the browser mark tells one visitor from another.
  const ask = (link: string, path: string, body?: object, browser = 'unknown') =>
    service.fetch(
      new Request(`${service.origin}/api/v1/live/guest/${path}`, {
        method: body ? 'POST' : 'GET',
        headers: {
          authorization: `Bearer ${link.split('=')[1]}`,
          'content-type': 'application/json',
          [VISITOR_MARK_HEADER]: browser,
        },
        body: JSON.stringify(body),
      }),
    );
  /** What the link's page makes of the event. */
  async function doorsAt(link = '') {
    const { entrance } = await (await ask(link, 'world')).json();
    // The phase is worked out with the service's clock, so it follows the time that a test has
    // advanced to.
    return entrance.event.isCancelled ? 'cancelled' : eventPhase(entrance, service.clock.now());
  }
  /** Gives "admitted", "requested" or the refusal's code. */
  async function enter(link = '', name = 'Guest') {
    // The mark is made from the name, so entering twice as "Ines" is one person coming back, while
    // "Omar" is somebody else.
    const answer = await ask(link, 'enter', { name, acceptTerms: true }, `Browser of ${name}`);
    if (!answer.ok) return (await answer.json()).error.code;
    // This looks at the last stored visit, so it has to be read before another guest enters.
    return visitsOf(service).all().at(-1)?.status === 'active' ? 'admitted' : 'requested';
  }
  /** Gives the refusal's code, if there is one. */
  async function register(link = '', email = '') {
    const answer = await ask(link, 'register', { name: 'Guest', email, consent: true });
    return answer.ok ? undefined : (await answer.json()).error.code;
  }
  return {
    service,
    register,
    owner,
    visitors,
    body,
    doorsAt,
    enter,
    event: await visitors('POST visitors/events')(body),
  };
}

test('an event runs from its link to its end, and counts each person once', async () => {
  const { service, visitors, event, doorsAt, enter } = await plan({ roomIds: ['cafe'] });
  const { id } = event;
  // The first two addresses differ just in their capitals and count as one person, hence the two
  // mails below.
  const invitees = ['a@b.example', 'A@b.example', 'c@d.example'].map((email) => ({ email }));
  const first = await visitors('POST visitors/events/:id/invitations')(id, { invitees });
  // Inviting the first address again gives it a new personal link, and the earlier one stops
  // working, as is checked further down.
  const again = await visitors('POST visitors/events/:id/invitations')(id, {
    invitees: invitees.slice(0, 1),
  });
  expect(first.emailsQueued).toBe(2);
  // The link is handed out when it is made. Reading the event later does not show it.
  expect((await visitors('GET visitors/events/:id')(id)).link).toBeUndefined();
  expect(await enter(event.link)).toBe('EVENT_NOT_OPEN');
  // An event that has not begun cannot be ended.
  await expect(visitors('POST visitors/events/:id/end')(id)).rejects.toMatchObject({ status: 409 });

  expect(await doorsAt(event.link)).toBe('before');
  await visitors('POST visitors/events/:id/start')(id);
  expect(await doorsAt(event.link)).toBe('open');
  // A new public link replaces the one that came with the event, but leaves the personal links
  // alone.
  const { link } = await visitors('POST visitors/events/:id/link')(id);
  expect(await enter(event.link)).toBe('GUEST_LINK_EXPIRED');
  expect(await enter(first.invited[0]?.link)).toBe('GUEST_LINK_EXPIRED');
  // The name starts like a spreadsheet formula, for the sake of the export at the end of this
  // test.
  expect(await enter(link, '=Sum')).toBe('admitted');
  expect(await enter(again.invited[0]?.link)).toBe('admitted');
  expect(await enter(again.invited[0]?.link)).toBe('admitted');
  expect((await visitors('GET visitors/events/:id')(id)).stats).toMatchObject({
    invited: 2,
    active: 2,
    awaiting: 1,
  });
  expect(placesInUseOf(service).count({ label: 'Launch' })).toBe(1);

  const { stats } = await visitors('POST visitors/events/:id/end')(id);
  // With the end, the two inside have left, and the one who was awaited becomes a no-show.
  expect(stats).toMatchObject({ admitted: 2, active: 0, left: 2, noShow: 1, awaiting: 0 });
  // Ending it a second time is no error and changes nothing.
  expect((await visitors('POST visitors/events/:id/end')(id)).status).toBe('ended');
  expect(placesInUseOf(service).count({ label: 'Launch' })).toBe(0);
  expect(await doorsAt(link)).toBe('ended');
  // The page still opens and tells the phase, but the door stays shut.
  expect(await enter(link)).toBe('EVENT_NOT_OPEN');
  await expect(visitors('POST visitors/events/:id/link')(id)).rejects.toMatchObject({
    code: 'INVALID_TRANSITION',
  });
  const attendees = attendeesOf(service, officeEventsOf(service).get(id));
  const csv = attendeesCsv(attendees, { locale: 'en', timezone: 'Asia/Dubai' });
  expect(csv).toContain(',c@d.example,,,,invited,no_show');
  // The apostrophe in front makes a spreadsheet read the name as text and not as a formula.
  expect(csv).toContain("'=Sum,");
});

test('links that are out follow a change, and the clock ends the event at its new time', async () => {
  const { service, visitors, event, body, doorsAt, enter } = await plan();
  const endsAt = timestamp(service.clock, DAY_MS + 3 * HOUR_MS);
  // A new event has version 1. The first change raises it, so sending the same body again meets a
  // conflict.
  const change = { ...body, endsAt, approvalMode: 'host', version: 1 } as const;
  expect((await visitors('PUT visitors/events/:id')(event.id, change)).link).toBeUndefined();
  await expect(visitors('PUT visitors/events/:id')(event.id, change)).rejects.toMatchObject({
    code: 'VERSION_CONFLICT',
  });
  // Two hours after the start is past the old end (one hour) and before the new one (three hours),
  // so the link below works just because it followed the change.
  await service.clock.advance(DAY_MS + 2 * HOUR_MS);
  expect(await enter(event.link)).toBe('requested');
  // This reaches the new end exactly, and the ending job runs while the clock advances.
  await service.clock.advance(HOUR_MS);
  expect(officeEventsOf(service).get(event.id).status).toBe('ended');
  // Whoever comes late reads so, and does not trouble the host for a new link.
  expect(await doorsAt(event.link)).toBe('ended');
  expect(await enter(event.link)).toBe('GUEST_LINK_EXPIRED');
});

test('whoever registered or was invited hears once of a new time, and that it is cancelled', async () => {
  // Fixed times let the mail's text be compared: 15:00 to 16:00 in UTC is 6:00 to 7:00 PM in
  // Riyadh, three hours ahead.
  const { service, visitors, event, body, register, doorsAt } = await plan({
    startsAt: '2040-01-02T15:00:00Z',
    endsAt: '2040-01-02T16:00:00Z',
    timezone: 'Asia/Riyadh',
  });
  const { id, link } = event;
  await visitors('POST visitors/events/:id/invitations')(id, {
    invitees: [{ email: 'ines@b.example' }],
  });
  // Ines was invited in small letters and registers with a capital. She remains one attendee and
  // gets each piece of news once.
  await register(link, 'Ines@b.example');
  await register(link, 'omar@b.example');
  const [confirmation] = outboxIn(service);
  // Date formatting may use special spaces around the dash and before PM, which \s matches as
  // well.
  expect(confirmation?.text).toMatch(/January 2, 2040, 6:00\s–\s7:00\sPM \(Asia\/Riyadh\)/);

  const startsAt = '2040-01-02T15:30:00Z';
  // Both changes carry the same new start. Just the first differs from the stored time, so the
  // second sends no news.
  for (const description of ['Later', 'Longer'])
    await visitors('PUT visitors/events/:id')(id, { ...body, startsAt, description });
  await visitors('POST visitors/events/:id/cancel')(id);
  // Cancelling again sends no second mail, because the event is closed by then.
  await visitors('POST visitors/events/:id/cancel')(id);
  expect(await doorsAt(link)).toBe('cancelled');
  const news = outboxIn(service).filter(({ subject }) => subject.startsWith('Launch'));
  // The outbox lists the newest mail first, so the cancellation stands before the new time.
  expect(news.map(({ to, subject }) => `${to}: ${subject}`)).toEqual([
    'omar@b.example: Launch is cancelled',
    'ines@b.example: Launch is cancelled',
    'omar@b.example: Launch has a new time',
    'ines@b.example: Launch has a new time',
  ]);
});

test('an event begins by itself, and its limits count people: who left may return', async () => {
  const limits = { capacityRegistered: 1, capacityAdmitted: 1, capacityConcurrent: 1 };
  const { service, visitors, event, body, register, enter } = await plan(limits);
  const { id, link } = event;
  const invitees = [{ email: 'one@b.example' }, { email: 'two@b.example' }];
  await visitors('POST visitors/events/:id/invitations')(id, { invitees });
  expect(await register(link, 'ines@b.example')).toBeUndefined();
  // The same address with a capital takes no second place, so the one place is still hers when
  // Omar asks.
  expect(await register(link, 'Ines@b.example')).toBeUndefined();
  expect(await register(link, 'omar@b.example')).toBe('EVENT_BOOKED_OUT');

  // This reaches the start exactly. Nobody calls for a start, yet the event goes live.
  await service.clock.advance(DAY_MS);
  expect(officeEventsOf(service).get(id).status).toBe('live');
  expect(await enter(link, 'Ines')).toBe('admitted');
  expect(await enter(link, 'Ines')).toBe('admitted');
  // A function, because the visit has to be read again after the event changes.
  const timeOfInes = () => visitsOf(service).all().at(-1)?.policy.validity.expiresAt;
  expect(timeOfInes()).toBe(body.endsAt);
  // The live event now ends after 30 minutes instead of an hour, and the time of the visit inside
  // shrinks with it.
  const endsAt = timestamp(service.clock, 30 * MINUTE_MS);
  await visitors('PUT visitors/events/:id')(id, { ...body, endsAt });
  expect(timeOfInes()).toBe(endsAt);

  const mails = outboxIn(service).length;
  await visitors('PUT visitors/events/:id')(id, {
    ...body,
    endsAt: timestamp(service.clock, DAY_MS),
  });
  // Moving the end of a live event sends no mail.
  expect(outboxIn(service)).toHaveLength(mails);

  expect(await enter(link, 'Omar')).toBe('EVENT_FULL');
  // Ines's page stays silent for these four minutes, after which she counts as having left.
  await service.clock.advance(4 * MINUTE_MS);
  expect((await visitors('GET visitors/events/:id')(id)).stats).toMatchObject({
    registered: 1,
    active: 0,
    left: 1,
  });
  // Nobody is inside now, but the one admission is used up by Ines. She may return, because people
  // are counted and not entries.
  expect(await enter(link, 'Omar')).toBe('EVENT_FULL');
  expect(await enter(link, 'Ines')).toBe('admitted');
});

test('deleting its office cancels an event and its link', async () => {
  const { owner, visitors, event, enter } = await plan({ worldId: SAMPLE_STUDIO_ID });
  await owner.calls<AdminCalls>()('DELETE worlds/:id')(SAMPLE_STUDIO_ID, {
    confirmation: 'Studio',
  });
  expect((await visitors('GET visitors/events/:id')(event.id)).status).toBe('cancelled');
  // The link is refused although the event's time still lies a day ahead.
  expect(await enter(event.link)).toBe('GUEST_LINK_EXPIRED');
});

test('an event names only what exists, and ends in the future', async () => {
  const { service, visitors, body } = await plan();
  // The start lies in the past too, so that the times stay in order and the end, one millisecond
  // ago, is what is refused.
  const past = {
    startsAt: timestamp(service.clock, -DAY_MS),
    endsAt: timestamp(service.clock, -1),
  };
  // Each fault is laid over a body that is otherwise sound, so the refusal can be put down to it
  // alone.
  for (const fault of [
    past,
    { timezone: 'Mars/Olympus' },
    { roomIds: ['attic'] },
    { presenterUserIds: [crypto.randomUUID()] },
  ]) {
    await expect(visitors('POST visitors/events')({ ...body, ...fault })).rejects.toMatchObject({
      status: 400,
    });
  }
});
