/*
 * Runs guest visits through a test service, mostly by the same calls that a guest's browser and a
 * member's would make. `openReception` sets up an office with its owner signed in and hands out
 * helpers that make links and walk guests through them. A client carries one token, so a link and
 * the visit it led to are two separate clients, and their answers can be compared. Time passes
 * only by moving the office's clock, which also sets off the jobs that end visits. One test needs
 * no service and checks `reachOf` directly.
 */
import { expect, test } from 'vitest';
import type { Conversation } from '#contracts/communications/chat.ts';
import { GUEST_PREFIX } from '#contracts/communications/media.ts';
import type { JoinAnswer } from '#contracts/communications/meeting-calls.ts';
import type { Meeting } from '#contracts/communications/meetings.ts';
import type { NotificationCalls } from '#contracts/notifications/notification-calls.ts';
import type { GuestCalls, GuestLinkRequest } from '#contracts/visitors/guest-calls.ts';
import { VisitRules } from '#contracts/visitors/guest-policy.ts';
import { OfficeEvent } from '#contracts/visitors/office-events.ts';
import type { VisitorCalls } from '#contracts/visitors/visitor-calls.ts';
import type { VisitRecord } from '#contracts/visitors/visitor-records.ts';
import type { EventRegistered, GuestVisitView, VisitContact } from '#contracts/visitors/visits.ts';
import { createTestOffice } from '#rules/office/test-office.ts';
import { guestPolicyFromPreset } from '#rules/visitors/guest-policy-rules.ts';
import { jobOf } from '#service/areas/hr/departments.ts';
import { meetingsOf } from '#service/areas/meetings/meetings.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { officeEventsOf } from '#service/areas/visitors/office-events.ts';
import {
  saveVisitorSettings,
  visitorSettingsOf,
} from '#service/areas/visitors/visitor-settings.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { HOUR_MS, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import { openLiveOffice } from '#service/live/testing/live-office.ts';
import { samplePerson } from '#service/sample/people.ts';
import { TestClient } from '#service/testing/test-client.ts';
import { COMPANY, signInTo } from '#service/testing/test-service.ts';
import { guestLinksOf, saveNewLink } from './guest-links.ts';
import { visitsOf } from './visits.ts';
import { reachOf } from './where-guests-may-go.ts';

const CHATS = 'communications/visit/conversations';
/**
 * The same refusal is expected whether a visit was ended, revoked or ran out, and also from a link
 * past its time.
 */
const OVER = { status: 401, code: 'GUEST_LINK_EXPIRED' };
/**
 * The owner makes the links in `invite` and is thereby their host, unless a test rewrites the
 * policy.
 */
const HOST_ID = samplePerson('owner').accountId;

async function openReception() {
  const office = await openLiveOffice();
  const owner = await signInTo(office.service, 'owner');
  const guests = owner.calls<GuestCalls>(`live/${COMPANY}/`);

  // Accepts a bare token or a whole link. Only what follows the last `=` is kept, so a link ending
  // in `=abc` and a plain `abc` give the same client.
  function holding(tokenOrLink = '') {
    const client = new TestClient(office.service);
    client.headers.set('Authorization', `Bearer ${tokenOrLink.split('=').at(-1)}`);
    return client;
  }

  // The client returned holds the link's token, with the link's id attached for tests that revoke
  // or look up the link.
  async function invite(request: Partial<GuestLinkRequest> = {}) {
    const usual = { preset: 'workspace_visitor', expiresInHours: 24 } as const;
    const { id, link } = await guests('POST worlds/:worldId/guest-links')(SAMPLE_STUDIO_ID, {
      ...usual,
      ...request,
    });
    return Object.assign(holding(link), { id });
  }

  // The client returned holds the visit's token, not the link's, and its `id` is that of the
  // visit. Fields in `body` replace the usual ones, so a test can refuse the terms or give another
  // name.
  async function enter(link: TestClient, body: object = {}) {
    const request = { name: 'Nora Quist', acceptTerms: true, ...body };
    const { visit } = await link.post<GuestVisitView>('live/guest/enter', request);
    return Object.assign(holding(visit?.token), { id: visit?.id ?? '' });
  }

  // Switches approval off, so the guest is inside as soon as this resolves. The request is spread
  // last and may override that.
  const admit = async (request: Partial<GuestLinkRequest> = {}) =>
    enter(await invite({ approvalRequired: false, ...request }));

  return { office, owner, guests, holding, invite, enter, admit };
}

type Reception = Awaited<ReturnType<typeof openReception>>;

test('a guest waits outside until the host, who may come in later, lets them in', async () => {
  const { office, owner, guests, invite, enter } = await openReception();
  const link = await invite();
  const guest = await enter(link);
  // Neither the link nor the waiting visit may show or open anything of the office. The two are
  // refused with different codes, hence the alternatives in the pattern.
  for (const outsider of [link, guest]) {
    const view = await outsider.get<object>('live/guest/world');
    expect(['snapshot', 'visit'].filter((part) => part in view)).toEqual([]);
    await expect(outsider.post('live/guest/ticket')).rejects.toThrow(/GUEST_(NOT_ADMITTED|AUTH)/);
    await expect(outsider.get(CHATS)).rejects.toThrow(/GUEST_(NOT_ADMITTED|AUTH)/);
  }

  // Both come in after the guest has asked. The host must still learn of the request, and the
  // colleague must not.
  const [host, colleague] = [await office.enter('owner'), await office.enter('employee')];
  await host.caughtUp();
  expect(host.received('guest.visit_requested')).toEqual([
    { visitId: guest.id, name: 'Nora Quist' },
  ]);
  expect(colleague.received('guest.visit_requested')).toEqual([]);
  const listNews = owner.calls<NotificationCalls>()('GET company/notifications');
  const { unread, items } = await listNews({});
  expect(items[0]?.title).toBe('Waiting at the door: Nora Quist');

  await guests('POST guest-visits/:id/decide')(guest.id, { approve: true });
  // Deciding also settles the notice about the request, so exactly one unread item goes away.
  expect((await listNews({})).unread).toBe(unread - 1);
  await office.receive(guest);
  await host.caughtUp();
  expect(host.received('guest.visit_decided')).toEqual([{ visitId: guest.id }]);
  // Word of a newcomer reaches the host's page in its own time, so this polls instead of reading
  // once.
  await expect.poll(() => host.others.map(({ name }) => name)).toContain('Nora Quist');
  expect(await guest.get('live/guest/directory')).toMatchObject([{ host: true, present: true }]);
});

test('whoever has no further right sees who comes to them, and nobody else’s visitors', async () => {
  const { office, invite, enter } = await openReception();
  await enter(await invite(), { name: 'The owner’s visitor' });
  const link = await invite();
  const { policy } = guestLinksOf(office.service).get(link.id);
  // A visit takes over the link's policy on arrival, so the host has to be swapped before the
  // guest enters.
  const scope = { ...policy.scope, hostUserId: samplePerson('sales').accountId };
  guestLinksOf(office.service).update(link.id, { policy: { ...policy, scope } });
  await enter(link);
  const noors = (await signInTo(office.service, 'sales')).calls<GuestCalls>(`live/${COMPANY}/`);
  const waiting = await noors('GET guest-visits')({ status: 'requested' });
  // Two guests are waiting, but the first one's host is the owner, so only the second is listed.
  expect(waiting.map(({ displayName }) => displayName)).toEqual(['Nora Quist']);
});

test('who left the company gets nobody in by their own link, until somebody there agrees', async () => {
  const { office, owner, holding, enter } = await openReception();
  const sarahs = (await signInTo(office.service, 'manager')).calls<GuestCalls>(`live/${COMPANY}/`);
  const request = { preset: 'workspace_visitor', expiresInHours: 24 } as const;
  const open = { ...request, approvalRequired: false };
  // Made while its host is still a member, and without approval. Only the removal below can
  // therefore explain why approval is asked for afterwards.
  const link = holding(
    (await sarahs('POST worlds/:worldId/guest-links')(SAMPLE_STUDIO_ID, open)).link,
  );
  await owner.post(`${COMPANY}/members/${samplePerson('manager').memberId}/remove`);
  expect(await link.get('live/guest/world')).toMatchObject({ approvalRequired: true });
  const nora = await enter(link);
  expect(await nora.get('live/guest/visit')).toMatchObject({ status: 'requested' });
  // Somebody who is still a member can answer in place of the host who left.
  await owner.calls<GuestCalls>(`live/${COMPANY}/`)('POST guest-visits/:id/decide')(nora.id, {
    approve: true,
  });
  expect(await nora.get('live/guest/visit')).toMatchObject({ status: 'active' });
});

// Each row ends the visit its own way, given the reception and the ids of the visit and its link.
// What must follow is the same for all of them.
test.each<[string, (at: Reception, ids: { visit: string; link: string }) => Promise<unknown>]>([
  ['the host ends it', ({ guests }, { visit }) => guests('POST guest-visits/:id/end')(visit)],
  ['its link is revoked', ({ guests }, { link }) => guests('POST guest-links/:id/revoke')(link)],
  ['guests are switched off', ({ guests }) => guests('PUT guest-policy')({ enabled: false })],
  ['its time is up', ({ office }) => office.clock.advance(HOUR_MS)],
  [
    'the emergency stop is pulled',
    ({ owner }) => owner.post(`${COMPANY}/visitors/emergency`, { disabled: true, reason: 'Drill' }),
  ],
])('a visit is over at once when %s', async (_, end) => {
  const reception = await openReception();
  // Sixty minutes counted from admission, while the link holds for 24 hours. Advancing the clock
  // by one hour thus ends the visit through its own time, not through the link's.
  const visitor = VisitRules.parse({ visitMinutes: 60 });
  const link = await reception.invite({ approvalRequired: false, visitor });
  const guest = await reception.enter(link);
  // The guest has to be connected first. Without a live session the empty list below would prove
  // nothing.
  await reception.office.receive(guest);
  await end(reception, { visit: guest.id, link: link.id });
  expect(reception.office.room.sessions).toEqual([]);
  await expect(guest.get('live/guest/visit')).rejects.toMatchObject(OVER);
  await expect(guest.post('communications/visit/voice/token')).rejects.toMatchObject(OVER);
});

test('reception says why it turns somebody away', async () => {
  const { office, guests, invite, enter } = await openReception();
  const visitor = VisitRules.parse({});
  const once = await invite({
    ...{ visitor, maxUses: 1, profileFields: ['email', 'phone', 'job_title'] },
    // Known, so it is not asked for again.
    guestEmail: 'vera@outside.example',
  });
  await expect(enter(once, { acceptTerms: false })).rejects.toThrow('TERMS_REQUIRED');
  await expect(enter(once)).rejects.toThrow('Complete: phone, job_title');
  // The two refused attempts have not used up the single use: this third one gets in, and only the
  // fourth finds the link exhausted.
  const unanswered = await enter(once, { profile: { phone: '1', jobTitle: 'Buyer' } });
  await expect(enter(once)).rejects.toThrow('409 GUEST_LINK_EXHAUSTED');

  // A link with a name on it is meant for one person, so declining that person closes the link
  // itself. The unnamed one stays open for the next guest.
  const [personal, shared] = [await invite({ displayName: 'Victor Hale' }), await invite()];
  for (const link of [personal, shared]) {
    const declined = await enter(link);
    await guests('POST guest-visits/:id/decide')(declined.id, { approve: false });
    await expect(declined.get('live/guest/visit')).rejects.toThrow('GUEST_VISIT_DENIED');
  }
  await expect(personal.get('live/guest/world')).rejects.toThrow('GUEST_VISIT_DENIED');
  await expect(enter(personal)).rejects.toThrow('GUEST_VISIT_DENIED');
  await enter(shared);

  // After eight hours the request nobody answered has run out, well before its link's 24 hours.
  // Sixteen more make 24, and then the shared link is over too.
  await office.clock.advance(8 * HOUR_MS);
  await expect(unanswered.get('live/guest/visit')).rejects.toMatchObject(OVER);
  await office.clock.advance(16 * HOUR_MS);
  await expect(shared.get('live/guest/world')).rejects.toMatchObject(OVER);
});

test('a token opens no member route, no other chat and no closed room beyond its scope', async () => {
  const { office, owner, admit } = await openReception();
  // The first guest is bound to one room and the second to none, which is what sets them apart at
  // the meeting room's door below.
  const [guest, other] = [await admit({ roomId: 'open-area' }), await admit()];
  await expect(guest.get(`${COMPANY}/communications/conversations`)).rejects.toThrow('401');
  const stranger = { userId: samplePerson('employee').accountId };
  // The employee is not this guest's host, so no direct chat may be opened with them.
  await expect(guest.post(`${CHATS}/direct`, stranger)).rejects.toThrow('403');

  const { id } = await guest.post<Conversation>(`${CHATS}/direct`, { userId: HOST_ID });
  const message = { body: 'I am here', clientId: 'first-message' };
  // Sent twice with one `clientId`, as a browser does when the first answer was lost. The owner's
  // unread count of 1 below shows that it was stored once.
  for (const _ of ['lost', 'again']) await guest.post(`${CHATS}/${id}/messages`, message);
  // Another guest is told that there is no such chat, not that it is closed to them.
  await expect(other.get(`${CHATS}/${id}/messages`)).rejects.toThrow('404');
  expect(await owner.get(`${COMPANY}/communications/conversations`)).toContainEqual(
    expect.objectContaining({ id, name: 'Nora Quist', unreadCount: 1 }),
  );

  const refusals = [];
  for (const page of [await office.receive(guest), await office.receive(other)]) {
    page.send('room.join', { roomId: 'meeting' });
    await page.caughtUp();
    refusals.push(page.refusals);
  }
  // In the order of the loop: the guest bound to `open-area` is refused, the other walks in.
  expect(refusals).toEqual([['ROOM_ACCESS_DENIED'], []]);
});

// Without a floor in the link, a workspace visitor is kept to the floor of the default spawn
// point, here `ground`. With `upper` they start at the spawn point on that floor. For a
// collaborator null means no limit on floors.
test.each([
  { preset: 'workspace_visitor', floorId: null, spawn: 'entrance', floors: ['ground'] },
  { preset: 'workspace_visitor', floorId: 'upper', spawn: 'landing', floors: ['upper'] },
  { preset: 'collaborator', floorId: null, spawn: 'entrance', floors: null },
] as const)('a $preset for floor $floorId has $floors', ({ preset, floorId, spawn, floors }) => {
  const office = createTestOffice();
  const spot = { position: { x: 0, y: 0, z: 0 }, rotation: 0 };
  office.settings.defaultSpawnPoint = 'entrance';
  // `landing` comes first on purpose: a rule that merely took the first spawn point would fail the
  // rows that expect `entrance`. The one existing point serves as the pattern for both.
  office.spawnPoints = office.spawnPoints.slice(0, 1).flatMap((usual) => [
    { ...usual, ...spot, id: 'landing', floorId: 'upper' },
    { ...usual, ...spot, id: 'entrance', floorId: 'ground' },
  ]);
  const scope = { worldId: SAMPLE_STUDIO_ID, floorId };
  const policy = guestPolicyFromPreset(preset, scope, { expiresAt: new Date().toISOString() });
  expect(reachOf(policy, office)).toMatchObject({ spawnId: spawn, floorIds: floors });
});

test('a link that names seats keeps its guest off the others', async () => {
  const { office, admit } = await openReception();
  const refusals = [];
  // Both guests try `chair-1`. The one whose link names `chair-2` is refused, and the one whose
  // link names `chair-1` sits down.
  for (const seatId of ['chair-2', 'chair-1']) {
    const guest = await admit({ visitor: VisitRules.parse({ seatIds: [seatId] }) });
    const page = await office.receive(guest);
    // Brings the guest to the chair first, so that the refusal can be about the seat and not about
    // distance.
    await office.walk(page, [-1.8, -0.8]);
    await page.use('player.sit', 'chair-1');
    refusals.push(page.refusals);
  }
  expect(refusals).toEqual([['DESK_ACCESS_DENIED'], []]);
});

test('where a link names no zones, questions or approval, the company’s defaults hold', async () => {
  const { office, owner, invite, enter } = await openReception();
  const visitors = owner.calls<VisitorCalls>();
  const { emergencyDisabledAt: _, ...settings } = await visitors('GET visitors/settings')();
  const [zone] = office.room.layout.document.zones;
  // `elsewhere` is no zone of this office and must be dropped from what a guest gets. The first
  // visit below ends up with the real zone alone.
  const defaults = {
    defaultZoneIds: [zone?.id ?? '', 'elsewhere'],
    profileFields: ['phone' as const],
    defaultApproval: 'automatic' as const,
  };
  const saved = await visitors('PUT visitors/settings')({ ...settings, ...defaults });
  const visitor = VisitRules.parse({});
  // Reads the zones from the stored visit, because that is the policy that holds for the guest
  // once they have entered.
  const zonesOf = async (rules: typeof visitor) => {
    const guest = await enter(await invite({ visitor: rules }), { profile: { phone: '1' } });
    return visitsOf(office.service).get(guest.id).policy.visitor?.zoneIds;
  };
  await expect(enter(await invite({ visitor }))).rejects.toThrow('Complete: phone');
  expect(await zonesOf(visitor)).toEqual([zone?.id]);
  // Default zones fill in only where the link says nothing about places. Naming a room or a seat
  // is enough to keep them out.
  expect(await zonesOf({ ...visitor, roomIds: ['meeting'] })).toEqual([]);
  expect(await zonesOf({ ...visitor, seatIds: ['chair-1'] })).toEqual([]);

  // This link leaves approval open. The directory answers admitted guests only, so getting a title
  // from it also shows that the automatic default let this guest in.
  const guest = await enter(await invite(), { profile: { phone: '1' } });
  const titleOfHost = async () =>
    (await guest.get<VisitContact[]>('live/guest/directory'))[0]?.title;
  expect(await titleOfHost()).toBe(jobOf(office.service, HOST_ID).position);
  // Built from the saved answer, so the defaults set above stay in force and only the titles
  // change.
  const { emergencyDisabledAt: __, ...shown } = saved;
  await visitors('PUT visitors/settings')({ ...shown, showMemberTitles: false });
  expect(await titleOfHost()).toBeUndefined();
});

test('a guest for meetings gets into the host’s only, as the link allows and while the visit lasts', async () => {
  const { office, owner, holding, admit } = await openReception();
  const policy = `${COMPANY}/communications/policy`;
  // The company's waiting room is off, yet this guest still has to wait below until the host
  // admits them.
  await owner.post(policy, { externalGuests: true, waitingRoom: false });
  const guest = await admit({ preset: 'meeting_only' });
  // The meeting preset does not include joining the world, so even an admitted guest gets no
  // ticket to the office.
  await expect(guest.post('live/guest/ticket')).rejects.toThrow('403');
  const foreign = meetingsOf(office.service)
    .all()
    .find(({ hostId }) => hostId !== HOST_ID);
  await expect(guest.post('live/guest/meeting', { meetingId: foreign?.id })).rejects.toThrow('403');

  const meetings = `${COMPANY}/communications/meetings`;
  const { id: meetingId } = await owner.post<{ id: string }>(meetings, { title: 'Review' });
  await owner.post(`${meetings}/${meetingId}/join`);
  expect(await guest.get('live/guest/visit')).toMatchObject({ meetingId });
  const { link } = await guest.post<{ link: string }>('live/guest/meeting', { meetingId });
  // Uses the token of the meeting link, which is not the visit's. It is called again after each
  // change to see what the same seat is now allowed.
  const join = () => holding(link).post<JoinAnswer>('communications/guest/meeting/join');
  expect(await join()).toEqual({ waiting: true });
  const title = async () =>
    (await holding(link).get<Meeting>('communications/guest/meeting')).title;
  // While the guest waits, even the meeting's title is withheld. The real one appears once they
  // are admitted.
  expect(await title()).toBe('Private meeting');
  // A guest's participant id is the prefix followed by the visit's id. `visitInSeat` cuts the
  // prefix off again to find the visit.
  await owner.post(`${meetings}/${meetingId}/action`, {
    action: 'admit',
    participantId: GUEST_PREFIX + guest.id,
  });
  expect(await join()).toMatchObject({ grants: { audio: true, screen: false } });
  expect(await title()).toBe('Review');
  // Ending the visit also takes away the seat in the meeting, so a link that worked a moment ago
  // is refused.
  await guest.post('live/guest/leave');
  await expect(join()).rejects.toThrow('MEETING_ACCESS_DENIED');
});

test('a guest in the office gets into a meeting of the host’s only once it was shared with them', async () => {
  const { owner, holding, admit } = await openReception();
  await owner.post(`${COMPANY}/communications/policy`, {
    externalGuests: true,
    waitingRoom: false,
  });
  const meetings = `${COMPANY}/communications/meetings`;
  const { id: meetingId } = await owner.post<{ id: string }>(meetings, { title: 'Salaries' });
  const guest = await admit();
  const { id } = await guest.post<Conversation>(`${CHATS}/direct`, { userId: HOST_ID });
  const body = `Meeting ID: ${meetingId}`;
  const ask = () => guest.post<{ link: string }>('live/guest/meeting', { meetingId });

  // The guest writes the very text the host will send later. It must not count as sharing, or
  // anybody who knew an id could let themselves in.
  await guest.post(`${CHATS}/${id}/messages`, { body, clientId: 'from-the-guest' });
  await expect(ask()).rejects.toThrow('403');
  await owner.post(`${COMPANY}/communications/conversations/${id}/messages`, {
    body,
    clientId: 'from-the-host',
  });
  const seat = holding((await ask()).link);
  // Grants come back at once here, with no waiting, as the waiting room is off.
  expect(await seat.post('communications/guest/meeting/join')).toHaveProperty('grants');
});

test('a visitor shares files in a meeting only while the company lets visitors, and they are counted', async () => {
  const { office, owner, holding, admit } = await openReception();
  // Uploads are allowed for guests in meetings, but the visitor settings do not allow them yet.
  // Both have to agree.
  const rules = { externalGuests: true, waitingRoom: false, guestUpload: true };
  await owner.post(`${COMPANY}/communications/policy`, rules);
  const { id: meetingId } = await owner.post<{ id: string }>(`${COMPANY}/communications/meetings`, {
    title: 'Plans',
  });
  const guest = await admit({ preset: 'collaborator' });
  const { id } = await guest.post<Conversation>(`${CHATS}/direct`, { userId: HOST_ID });
  await owner.post(`${COMPANY}/communications/conversations/${id}/messages`, {
    body: `Meeting ID: ${meetingId}`,
    clientId: 'from-the-host',
  });
  const { link } = await guest.post<{ link: string }>('live/guest/meeting', { meetingId });
  const seat = holding(link);
  await seat.post('communications/guest/meeting/join');
  const file = { name: 'plan.txt', mimeType: 'text/plain', base64: btoa('plan') };
  const share = () => seat.post('communications/guest/meeting/files', file);
  const offer = () => seat.get('communications/guest/meeting');

  expect(await offer()).toMatchObject({ may: { upload: false } });
  await expect(share()).rejects.toThrow('403');
  const settings = visitorSettingsOf(office.service);
  // The setting is read afresh, so the seat already taken may upload without joining again.
  saveVisitorSettings(office.service, { ...settings, allowFileUploads: true });
  expect(await offer()).toMatchObject({ may: { upload: true } });
  await share();
  const { visits } = await owner.get<{ visits: VisitRecord[] }>(`${COMPANY}/visitors/visits`);
  // The refused attempt is not counted, only the file that went through.
  expect(visits.find((visit) => visit.id === guest.id)).toMatchObject({ filesExchanged: 1 });
});

test('an event takes registrations, opens half an hour early and holds as many as it says', async () => {
  const { office, holding, enter } = await openReception();
  const { service, clock } = office;
  // The event starts in 60 minutes and ends in 120, so its doors open 30 minutes from now.
  const [startsAt, endsAt] = [timestamp(clock, HOUR_MS), timestamp(clock, 2 * HOUR_MS)];
  const worldId = SAMPLE_STUDIO_ID;
  const event = OfficeEvent.parse({
    ...{ worldId, name: 'Open house', startsAt, endsAt, visibility: 'public' },
    ...{ registrationFields: ['email'], capacityConcurrent: 1, capacityRegistered: 1 },
  });
  officeEventsOf(service).save({ ...event, id: 'open-house', status: 'scheduled', version: 1 });
  const validity = { expiresAt: endsAt, approvalRequired: false };
  const policy = guestPolicyFromPreset('workspace_visitor', { worldId }, validity);
  const open = holding(saveNewLink(service, { worldId, policy, eventId: 'open-house' }).link);
  // The email may be left out, to show that a registration without it is refused. That refusal
  // does not use up the only place.
  const register = (email?: string) =>
    open.post<EventRegistered>('live/guest/register', { name: 'Ines', email, consent: true });

  await expect(register()).rejects.toThrow('Complete: email');
  // The confirmation mail follows the browser's language, so its subject must be in Arabic.
  open.headers.set('Accept-Language', 'ar');
  const personal = holding((await register('ines@post.example')).link);
  expect(outboxIn(service)[0]?.subject).toContain('تم تسجيلك');
  await expect(register('late@post.example')).rejects.toThrow('EVENT_BOOKED_OUT');
  // Registered, but still an hour before the start. The same link works after the clock moves 30
  // minutes.
  await expect(enter(personal)).rejects.toThrow('409 EVENT_NOT_OPEN');
  await clock.advance(30 * MINUTE_MS);
  // Entering again by the same personal link replaces the earlier visit, so one person does not
  // fill two places. With room for one, the second entry would otherwise be refused.
  const [replaced, inside] = [await enter(personal), await enter(personal)];
  await expect(replaced.get('live/guest/visit')).rejects.toMatchObject(OVER);
  // Comes by the event's open link without having registered, so the email is asked for at the
  // door.
  const walkUp = () => enter(open, { profile: { email: 'late@post.example' } });
  await expect(walkUp()).rejects.toThrow('409 EVENT_FULL');
  // Leaving frees the only place, and the same walk-up who was just refused now gets in.
  await inside.post('live/guest/leave');
  await walkUp();
});
