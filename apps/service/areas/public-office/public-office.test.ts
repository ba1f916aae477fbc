/*
 * Plays the public office through from outside, with browsers, live clients and media peers
 * against a test service whose clock the tests move. `openStudio` gives each test an office of its
 * own and the helpers: `knock` enters by request, `walk` moves a live client, and `walkIn` does
 * both. Desks, hearing and events change on a settle, so `walk` ends with one, and a test that
 * changes something itself must settle before it looks. Clients keep what they receive, and the
 * small readers take the latest message.
 */
import { expect, test } from 'vitest';
import type { Conversation } from '#contracts/communications/chat.ts';
import type { ChatCalls } from '#contracts/communications/chat-calls.ts';
import type { MediaGrant } from '#contracts/communications/media.ts';
import type { OfficeActivity } from '#contracts/visitors/office-admin.ts';
import type { OfficeInsideView } from '#contracts/visitors/office-inside.ts';
import type { OfficeEntry, OfficeView } from '#contracts/visitors/public-office-calls.ts';
import { type GuestVisitView, VISITOR_MARK_HEADER } from '#contracts/visitors/visits.ts';
import { solveOfficeChallenge } from '#rules/visitors/office-challenge.ts';
import { aiEmployeesOf } from '#service/areas/assistant/ai-employees.ts';
import { DEFAULT_CHAT_SETTINGS } from '#service/areas/chat/chat-presence.ts';
import { chatSettingsOf } from '#service/areas/chat/chat-records.ts';
import { PeerClient } from '#service/areas/media/testing/peer-client.ts';
import { RINGS_FOR_MS } from '#service/areas/meetings/ringing-calls.ts';
import { takeHandoff } from '#service/areas/support/office-chat.ts';
import { supportId } from '#service/areas/support/sample/sample-setup.ts';
import {
  aiDeskOf,
  type StaffDesk,
  saveAiDesk,
  saveStaffDesk,
  staffDeskOf,
} from '#service/areas/visitors/desk-settings.ts';
import { officeEventsOf } from '#service/areas/visitors/office-events.ts';
import {
  announceOfficeChange,
  type OfficeSettings,
} from '#service/areas/visitors/office-settings.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { LiveClient } from '#service/live/testing/live-client.ts';
import { openLiveOffice, type Waypoint } from '#service/live/testing/live-office.ts';
import { samplePerson } from '#service/sample/people.ts';
import { TestClient } from '#service/testing/test-client.ts';
import { COMPANY, signInTo } from '#service/testing/test-service.ts';
import { SETTLES_AFTER_MS } from './public-office-area.ts';
import {
  AT_AI_DESK,
  AT_STAFF_DESK,
  NOOR_ID,
  openStudioToPublic,
  startStudioEvent,
} from './testing/public-studio.ts';

/**
 * The capital is deliberate work for `doorAt`, which lowers the slug before looking it up.
 */
const DOOR = 'live/office/Sample';
const OFFICE = `${COMPANY}/visitors/office`;
/**
 * Out of reach of the desks and outside the event's area, so walking here means leaving both.
 */
const ENTRANCE = [1.5, -1.5] as const;
const AGENT = samplePerson('support');
/**
 * What a visitor's token gets once the visit has ended.
 */
const OVER = { code: 'GUEST_LINK_EXPIRED' };

/**
 * Undefined until a first message has come, hence the optional reads in the tests.
 */
const deskOf = (visitor: LiveClient) => visitor.received('office.desk').at(-1);
const heardBy = (client: LiveClient) => client.received('voice.hearing').at(-1)?.people;
const namesSeenBy = (client: LiveClient) => client.others.map(({ name }) => name);

async function openStudio(changes?: Partial<OfficeSettings>) {
  const office = await openLiveOffice();
  await openStudioToPublic(office.service, changes);
  const owner = await signInTo(office.service, 'owner');
  // A new client without a mark, so this is the door as a stranger sees it: nobody's former visit
  // is left out of the count.
  const view = () => new TestClient(office.service).get<OfficeView>(DOOR);

  // Works only while a stranger finds the door open. Tests that knock at a closed or full one must
  // solve beforehand.
  async function solve() {
    const { challenge } = await view();
    if (!challenge) throw new Error('The door is closed.');
    return solveOfficeChallenge(challenge, new AbortController().signal);
  }

  // The browser's mark comes from the first argument, whereas a `name` in `fields` changes just
  // the name typed. That is how one browser can come under two names.
  async function knock(name: string, fields: object = {}) {
    const browser = new TestClient(office.service);
    browser.headers.set(VISITOR_MARK_HEADER, `Browser of ${name}`);
    // Asks whether the field is there, so that `solve`, which throws at a closed door, is not
    // called when a challenge is given.
    const challenge = 'challenge' in fields ? fields.challenge : await solve();
    const request = { name, acceptTerms: true, challenge, ...fields };
    const { token } = await browser.post<OfficeEntry>(`${DOOR}/enter`, request);
    // From here on the browser speaks as the visit. The mark stays on it, so the door still knows
    // it again.
    browser.headers.set('Authorization', `Bearer ${token}`);
    return browser;
  }

  // What is under way must arrive before the clock moves, or the settle would not be planned yet.
  // The second wait lets its results reach the clients.
  async function settle(ms = SETTLES_AFTER_MS) {
    await office.settle();
    await office.clock.advance(ms);
    await office.settle();
  }

  // Voice is switched on first, because a desk makes no request for a visitor without it. Without
  // waypoints the client stays where it is, but voice and the settle still happen.
  async function walk(client: LiveClient, ...way: Waypoint[]) {
    client.send('voice.update', { enabled: true, private: false });
    await office.walk(client, ...way);
    await settle();
    return client;
  }

  async function walkIn(name: string, ...way: Waypoint[]) {
    const browser = await knock(name);
    // Adds the browser to the live client itself, so one value serves for both requests and live
    // messages.
    return Object.assign(await walk(await office.receive(browser), ...way), { browser });
  }

  // Fields not given keep their present value, so changes in one test add up.
  const changeDesk = (changes: Partial<StaffDesk>) =>
    office.service.store.transaction(() =>
      saveStaffDesk(office.service, {
        ...staffDeskOf(office.service, AGENT.accountId),
        ...changes,
      }),
    );

  return { office, owner, changeDesk, view, solve, knock, settle, walk, walkIn };
}

test('the door takes only a solved challenge, once, and from a person', async () => {
  const { knock, solve } = await openStudio();
  // One challenge serves for the four tries below, so it is known which of them uses it up.
  const challenge = await solve();
  const failed = { status: 403, code: 'CHALLENGE_FAILED' };
  // The solution is the least nonce, so the one before it is wrong.
  const nonce = (Number.parseInt(challenge.nonce, 36) - 1).toString(36);
  await expect(knock('A', { challenge: { ...challenge, nonce } })).rejects.toMatchObject(failed);
  await expect(knock('A', { challenge, website: 'spam' })).rejects.toMatchObject(failed);
  // Succeeds with the challenge of the two refused tries, so a failure does not use it up. The
  // same challenge is then refused a second time.
  await knock('A', { challenge });
  await expect(knock('A', { challenge })).rejects.toMatchObject(failed);
});

test('the door says why it is closed, also to somebody who came while it was open', async () => {
  const { office, owner, view, knock, solve } = await openStudio({ maxConcurrent: 1 });
  // Solved while the door is open and used in the knocks below, which are refused for the door's
  // reason and not for the proof.
  const challenge = await solve();
  async function expectClosed(closedReason: string, code: string) {
    expect(await view()).toMatchObject({ open: false, closedReason });
    await expect(knock('Late', { challenge })).rejects.toMatchObject({ code });
  }

  const first = await knock('First');
  await expectClosed('full', 'OFFICE_FULL');
  // First has opened no live connection, and after four minutes no longer fills the one place.
  await office.clock.advance(4 * MINUTE_MS);
  expect(await view()).toMatchObject({ open: true });

  // Picks a day that is not today: Thursday if the clock stands on a Monday, otherwise Monday. The
  // test then holds whatever date the clock starts from.
  const day = new Date(office.clock.now()).getUTCDay() === 1 ? 'thu' : 'mon';
  await openStudioToPublic(office.service, {
    hours: { timezone: 'UTC', windows: [{ days: [day], start: '09:00', end: '17:00' }] },
  });
  await expectClosed('hours', 'OFFICE_CLOSED');
  // Gives a showing out its chance to run, so the next request proves that closing time leaves
  // First inside.
  await office.clock.advance(0);
  await first.get('live/guest/office');

  // Switching off, unlike closing time, does end the visit.
  await openStudioToPublic(office.service, { enabled: false });
  await office.clock.advance(0);
  await expect(view()).rejects.toMatchObject({ code: 'OFFICE_NOT_FOUND' });
  await expect(first.get('live/guest/office')).rejects.toMatchObject(OVER);

  // Has to be on again, or the door would answer that there is no such office before it came to
  // the pause.
  await openStudioToPublic(office.service, { enabled: true });
  await owner.post(`${COMPANY}/visitors/emergency`, { disabled: true, reason: 'Drill' });
  await expectClosed('paused', 'VISITORS_PAUSED');
});

test('a walk-in is heard only in a call that the member took, and one visitor at a time', async () => {
  const { office, owner, walk, walkIn, settle } = await openStudio();
  // Puts the member by their own desk before the visitors come.
  const member = await walk(await office.enter('support'), [-1.8, -0.8]);
  const nora = await walkIn('Nora', AT_STAFF_DESK);
  const omar = await walkIn('Omar', [-0.5, -1]);
  // Nora came first and her request waits for an answer. Omar reaches the same desk and finds it
  // taken, and the member hears neither.
  expect([deskOf(nora)?.status, deskOf(omar)?.status]).toEqual(['requested', 'busy']);
  expect(heardBy(member)).toEqual([]);

  const interactionId = deskOf(nora)?.interactionId ?? '';
  // Omar knows the id but has no part in the interaction, so neither his yes nor his end may
  // change it.
  omar.send('office.decide', { interactionId, accept: true });
  omar.send('office.end', { interactionId });
  await settle();
  expect(deskOf(nora)?.status).toBe('requested');

  member.send('office.decide', { interactionId, accept: true });
  await settle();
  expect(heardBy(member)).toMatchObject([{ actorId: nora.self.actorId, call: true }]);
  // Omar stands nearby, yet a call is heard by its two sides alone.
  expect(heardBy(omar)).toEqual([]);
  // Do-not-disturb keeps new calls away but does not cut off one that runs.
  member.send('presence.update', { status: 'do_not_disturb' });
  await settle();
  expect(deskOf(nora)?.status).toBe('active');
  // Back online, or Omar could not be next in turn.
  member.send('presence.update', { status: 'online' });

  // Walking away from the desk is enough to end the call, with no message from either side.
  await walk(nora, ENTRANCE);
  // Shorter than a ring, so that Omar's request, made once the desk is free, is still waiting when
  // it is looked at.
  await settle(RINGS_FOR_MS / 3);
  expect(member.received('office.call_ended')).toEqual([{ interactionId }]);
  expect([deskOf(nora)?.status, deskOf(omar)?.status]).toEqual(['ended', 'requested']);
  // A whole ring passes without an answer: the desk becomes unavailable to Omar, and his request
  // goes down as missed.
  await settle(RINGS_FOR_MS);
  expect(deskOf(omar)?.status).toBe('unavailable');
  const { recent } = await owner.get<OfficeActivity>(`${OFFICE}/activity`);
  // The latest comes first, so Omar stands before Nora.
  expect(recent.slice(0, 2)).toMatchObject([
    { visitorName: 'Omar', status: 'missed' },
    { visitorName: 'Nora', status: 'ended' },
  ]);
});

// Each case sets one of the two places to do-not-disturb and leaves the other reachable, which
// shows that either alone is enough.
test.each([
  { availability: 'dnd', inOffice: 'online' },
  { availability: 'away', inOffice: 'do_not_disturb' },
] as const)(
  'nobody calls who is $availability in chats and $inOffice in the office',
  async (given) => {
    const { office, owner, walk, walkIn } = await openStudio();
    const { availability, inOffice } = given;
    // Saved straight to the store, before the member enters, so the chat setting already holds
    // when Nora arrives.
    await office.service.store.transaction(() =>
      chatSettingsOf(office.service).save({
        ...DEFAULT_CHAT_SETTINGS,
        id: AGENT.accountId,
        availability,
      }),
    );
    const member = await walk(await office.enter('support'), [-1.8, -0.8]);
    member.send('presence.update', { status: inOffice });
    const nora = await walkIn('Nora', AT_STAFF_DESK);
    expect(deskOf(nora)?.status).toBe('unavailable');
    // Colleagues are held to the same rule: the owner's direct call is refused too.
    const call = { type: 'direct_call', title: 'Hi', invitees: [AGENT.accountId] };
    await expect(owner.post(`${COMPANY}/communications/meetings`, call)).rejects.toMatchObject({
      code: 'DO_NOT_DISTURB',
    });
  },
);

// The mute is for one visit and needs its id, while the pause is for the whole office and ignores
// it. Both must have the same effect on Nora.
test.each([
  ['a mute', (id: string) => `visits/${id}/mute`, { muted: true }],
  ['the pause', () => 'voice-pause', { paused: true, reason: 'Noise' }],
])('%s takes the microphone and closes the AI desk to voice', async (_, path, body) => {
  const { owner, walkIn } = await openStudio();
  const nora = await walkIn('Nora', AT_STAFF_DESK, AT_AI_DESK);
  // The offer is no real one, which is enough because the call has to be refused before it
  // matters.
  const call = () =>
    nora.browser.post('live/guest/ai/voice', { agentId: NOOR_ID, sdpOffer: 'x', locale: 'en' });
  const voice = await PeerClient.join(
    await nora.browser.post<MediaGrant>('communications/visit/voice/token'),
  );
  // Shows that microphone and desk voice were there at first, so the checks after the change prove
  // something was taken away.
  expect(voice.room?.permissions.audio).toBe(true);
  expect(deskOf(nora)).toMatchObject({ id: NOOR_ID, status: 'ready', voice: true });

  await owner.post(`${OFFICE}/${path(nora.self.actorId)}`, body);
  // The permission changes on the connection that is already open. Nora does not have to join
  // again.
  await voice.caughtUp();
  expect(voice.room?.permissions.audio).toBe(false);
  await expect(call()).rejects.toMatchObject({ code: 'AI_VOICE_DISABLED' });
  const { muted, voicePaused } = await nora.browser.get<OfficeInsideView>('live/guest/office');
  // The expected pair follows from the case: a mute gives true and false, the pause gives false
  // and true. Neither may be reported as the other.
  expect([muted, voicePaused]).toEqual(['muted' in body, 'paused' in body]);
});

test('an AI desk greets whoever walks up, and takes no calls where it only drafts', async () => {
  const { office, walkIn } = await openStudio();
  // An AI that only drafts does not answer customers itself, so its desk loses voice but keeps
  // text.
  aiEmployeesOf(office.service).update(NOOR_ID, { autonomy: 'draft_only' });
  const greeting = 'Welcome!';
  saveAiDesk(office.service, { ...aiDeskOf(office.service, NOOR_ID), greeting });
  const nora = await walkIn('Nora', AT_STAFF_DESK, AT_AI_DESK);
  // The greeting arrives with the desk's state, without Nora asking for it.
  expect(deskOf(nora)).toMatchObject({ id: NOOR_ID, greeting, voice: false, text: true });
});

test('an AI desk sends visitors on to the person at its queue, if AI may do so', async () => {
  const { office, changeDesk, walkIn } = await openStudio();
  const { service } = office;
  const queue = supportId('queue billing');
  saveAiDesk(service, { ...aiDeskOf(service, NOOR_ID), escalationQueueId: queue });
  // The person must take support and stand at the very queue the AI desk escalates to.
  await changeDesk({ takesSupport: true, supportQueueId: queue });
  const nora = await walkIn('Nora', AT_STAFF_DESK, AT_AI_DESK);
  // Goes the visitor's way to a handoff, then reads on the service's side whom it was assigned to.
  async function whoGoesOn() {
    const desk = { kind: 'ai', targetId: NOOR_ID, locale: 'en' };
    const { handoffId } = await nora.browser.post<{ handoffId: string }>(
      'live/guest/office/handoff',
      desk,
    );
    return takeHandoff(service, handoffId)?.assigneeId;
  }
  // The queue is right but its person is not in the office yet, so the handoff is made with nobody
  // assigned.
  expect(await whoGoesOn()).toBeNull();
  await office.enter('support');
  expect(await whoGoesOn()).toBe(AGENT.accountId);
  // The person is still there, so the empty answer that follows comes from this setting.
  await changeDesk({ aiHandoff: false });
  expect(await whoGoesOn()).toBeNull();
});

test('a ban holds for that browser under any name, until its time is over', async () => {
  const { office, owner, knock, walkIn } = await openStudio();
  const nora = await walkIn('Nora');
  // Removed with a ban of one hour, which the 60 minutes below use up exactly.
  await owner.post(`${OFFICE}/visits/${nora.self.actorId}/remove`, { ban: true, hours: 1 });
  // A new name from the same browser: the ban goes by the mark.
  await expect(knock('Nora', { name: 'Other' })).rejects.toMatchObject({ code: 'VISITOR_BANNED' });
  // Another browser is let in meanwhile, so the ban has not closed the door itself.
  await knock('Omar');
  await office.clock.advance(60 * MINUTE_MS);
  await knock('Nora');
});

test('a browser has one visit at a time, and coming in again ends no mute', async () => {
  const { owner, knock, solve, walkIn } = await openStudio({ maxConcurrent: 1 });
  // Solved before Nora enters, since she fills the only place and a stranger would get no
  // challenge afterwards.
  const challenge = await solve();
  const nora = await walkIn('Nora');
  await owner.post(`${OFFICE}/visits/${nora.self.actorId}/mute`, { muted: true });
  // The same door is full for others. Her browser's own place is not counted against it.
  expect(await nora.browser.get(DOOR)).toMatchObject({ open: true });
  // Comes in while the first visit is still active, which ends that one and frees the place in the
  // same step.
  const again = await knock('Nora', { challenge });
  await expect(nora.browser.get('live/guest/office')).rejects.toMatchObject(OVER);
  // The mute was given to the first visit and must show on the second.
  expect(await again.get('live/guest/office')).toMatchObject({ muted: true });
});

test('a walk-in who stops reporting still fills a place, calls no AI over and finds nobody hidden', async () => {
  const { office, view, walk, walkIn, settle } = await openStudio({ maxConcurrent: 1 });
  await walk(await office.enter('employee'), [-2, -2], [-5, -2]);
  const nora = await walkIn('Nora');
  // The same four minutes after which a visitor without a live connection gives up the place. Nora
  // has one, so the office stays full.
  await settle(4 * MINUTE_MS);
  expect(await view()).toMatchObject({ closedReason: 'full' });

  nora.send('ai.summon', { agentId: NOOR_ID });
  await office.walk(nora, [5.5, -3]);
  // Claims to be at x -4.4 straight after walking to x 5.5. The correction must leave her at a
  // positive x, on the side she really reached.
  await office.report(nora, [-4.4, -1.4]);
  // The list holds the one refusal, so the summoning was answered and not just ignored.
  expect(nora.refusals).toEqual(['AGENT_UNAVAILABLE']);
  expect(nora.received('player.corrected').at(-1)?.position.x).toBeGreaterThan(0);
});

test('visitors know a member only by the desk’s name, and not by their status', async () => {
  const { office, changeDesk, walkIn, settle } = await openStudio();
  await changeDesk({ displayName: 'Front desk' });
  const member = await signInTo(office.service, 'support');
  // A private note for colleagues, which the search below must not find in what a visitor gets.
  await member.calls<ChatCalls>()('PATCH communications/chat/settings')({
    statusText: 'At the doctor',
  });
  // One member is seen by a colleague and by a visitor at the same time, so both views can be
  // compared.
  const [colleague] = [await office.enter('employee'), await office.enter(member)];
  const nora = await walkIn('Nora');
  const chats = 'communications/visit/conversations';
  const { id } = await nora.browser.post<Conversation>(`${chats}/direct`, {
    userId: AGENT.accountId,
  });
  const greeting = { body: 'Hello', clientId: 'first-message' };
  await member.post(`${COMPANY}/communications/conversations/${id}/messages`, greeting);
  // Searches the whole answers as text, so a name or status in an unexpected field would be found
  // too.
  for (const path of [chats, `${chats}/${id}/messages`, 'live/guest/directory']) {
    const told = JSON.stringify(await nora.browser.get(path));
    expect(told).toContain('Front desk');
    expect(told).not.toMatch(new RegExp(`${AGENT.name}|doctor`));
  }
  // Nora sees the desk's name and not the other colleague. The colleague sees the real name, and
  // Nora.
  expect([nora, colleague].map(namesSeenBy)).toEqual([['Front desk'], [AGENT.name, 'Nora']]);

  // The new name must reach a visitor who is already inside, without entering again.
  await changeDesk({ displayName: 'Reception' });
  await settle();
  expect(namesSeenBy(nora)).toEqual(['Reception']);
});

test('who keeps their availability to themselves is not given away to visitors', async () => {
  const { office, changeDesk, walkIn, settle } = await openStudio();
  const member = await office.enter('support');
  member.send('presence.update', { status: 'busy' });
  const nora = await walkIn('Nora');
  const { accountId: userId } = AGENT;
  // Reads the three ways in which a visitor could learn it: the list of staff, the live room and
  // the chat.
  const told = async () => {
    const { staff } = await nora.browser.get<OfficeInsideView>('live/guest/office');
    const chat = 'communications/visit/conversations/direct';
    const { participants } = await nora.browser.post<Conversation>(chat, { userId });
    const inChat = participants.find(({ personId }) => personId === userId)?.presence;
    // Nora sees one member here, so the first entry in both lists is the same person.
    return [staff[0]?.inWorld, nora.others[0]?.status, inChat];
  };
  // Busy in the office is told as `dnd` in the chat.
  expect(await told()).toEqual([true, 'busy', 'dnd']);
  await changeDesk({ showAvailability: false });
  await settle();
  // What is shown instead does not say that something is hidden in the live room: the status reads
  // as plain `online`.
  expect(await told()).toEqual([undefined, 'online', 'offline']);
  // A later change must not show either, or the moment of it would give the member away.
  member.send('presence.update', { status: 'away' });
  await settle();
  expect(await told()).toEqual([undefined, 'online', 'offline']);
});

test.each([
  { room: 'a desk call', pathOf: async () => 'voice/token' },
  {
    room: 'an event',
    // The event has to be started first, because its id is part of the path. That is why the path
    // is asked for once the office is open.
    pathOf: async (company: CompanyContext) =>
      `events/${await startStudioEvent(company, { hostUserId: AGENT.accountId })}/media`,
  },
])('the signalling of $room tells a visitor the desk’s name only', async ({ pathOf }) => {
  const { office, changeDesk, walk, walkIn } = await openStudio();
  // Has the call begin without anybody deciding, so that the peers can join its room.
  await changeDesk({ displayName: 'Front desk', autoAccept: true });
  const path = await pathOf(office.service);
  const member = await signInTo(office.service, 'support');
  await walk(await office.enter(member), [-1.8, -0.8]);
  const { browser } = await walkIn('Nora', AT_STAFF_DESK);
  const staff = await PeerClient.join(
    await member.post<MediaGrant>(`${COMPANY}/communications/${path}`, {
      worldId: SAMPLE_STUDIO_ID,
    }),
  );
  const nora = await PeerClient.join(
    await browser.post<MediaGrant>(`communications/visit/${path}`),
  );
  await staff.caughtUp();
  // The two sides of one room are told different names for the same person: the visitor the
  // desk's, the member their own.
  expect(nora.room?.others).toMatchObject([{ name: 'Front desk' }]);
  expect(staff.room).toMatchObject({ name: AGENT.name, others: [{ name: 'Nora' }] });

  // A rename reaches the media connection that is already open.
  await changeDesk({ displayName: 'Reception' });
  await nora.caughtUp();
  expect(nora.room?.others).toMatchObject([{ name: 'Reception' }]);
  // Looks through the messages received so far and not just the latest state, since the real name
  // could have been sent once and replaced.
  expect(JSON.stringify([nora.received('joined'), nora.received('room')])).not.toContain(
    AGENT.name,
  );
});

// Each case leaves one of the two conditions unmet, so either of them must be enough to hide the
// AI.
test.each([
  { aiInteraction: true, visible: false },
  { aiInteraction: false, visible: true },
])(
  'visitors learn where an AI is only once it is shown (%o)',
  async ({ aiInteraction, visible }) => {
    const { office, walkIn, settle } = await openStudio({ aiInteraction });
    const { service } = office;
    await service.store.transaction(() =>
      saveAiDesk(service, { ...aiDeskOf(service, NOOR_ID), visible }),
    );
    const member = await office.enter('employee');
    const nora = await walkIn('Nora');
    // A colleague calls the AI over, which makes it move. The visitor must not be told of it.
    member.send('ai.summon', { agentId: NOOR_ID });
    await settle();
    expect(nora.received('ai.presence')).toEqual([]);

    // Also relied on to make the desk visible: in the first case `aiInteraction` was on already.
    await openStudioToPublic(service, { aiInteraction: true });
    await settle();
    const summoned = member.received('ai.presence').at(-1);
    // A positive walking time shows that the AI did set out somewhere, so the comparison below is
    // not empty.
    expect(summoned?.walkMs).toBeGreaterThan(0);
    // Nora gets the present destination although she was told nothing when the walk began.
    expect(nora.received('ai.presence').at(-1)).toMatchObject({
      agentId: NOOR_ID,
      to: summoned?.to,
    });
  },
);

// The same no is sent in both cases. It declines a request that waits, but does not end a call
// that was accepted by itself.
test.each([
  { autoAccept: false, status: 'declined', heard: 0 },
  { autoAccept: true, status: 'active', heard: 1 },
])(
  'with auto-accept $autoAccept, a no leaves the desk $status',
  async ({ autoAccept, status, heard }) => {
    const { office, changeDesk, walk, walkIn, settle } = await openStudio();
    await changeDesk({ autoAccept });
    const member = await walk(await office.enter('support'), [-1.8, -0.8]);
    const nora = await walkIn('Nora', AT_STAFF_DESK);
    member.send('office.decide', {
      interactionId: deskOf(nora)?.interactionId ?? '',
      accept: false,
    });
    // A whole ring later the answer must still stand, with no new request in its place.
    await settle(RINGS_FOR_MS);
    expect([deskOf(nora)?.status, heardBy(nora)?.length]).toEqual([status, heard]);
  },
);

// A member in private cannot be called, and one with voice off is asked but not connected by
// auto-accept. A visitor with voice off makes no request, so the desk stays ready.
test.each([
  { who: 'member', voice: { enabled: true, private: true }, status: 'unavailable' },
  { who: 'member', voice: { enabled: false, private: false }, status: 'requested' },
  { who: 'visitor', voice: { enabled: false, private: false }, status: 'ready' },
])('a desk is $status while the $who has voice $voice', async ({ who, voice, status }) => {
  const { office, changeDesk, walk, walkIn, settle } = await openStudio();
  await changeDesk({ autoAccept: true });
  const member = await walk(await office.enter('support'), [-1.8, -0.8]);
  // Sent after `walk`, which switches voice on and would otherwise undo it.
  if (who === 'member') member.send('voice.update', voice);
  const nora = await walkIn('Nora', AT_STAFF_DESK);
  if (who === 'visitor') nora.send('voice.update', voice);
  // Long enough for auto-accept to act and short enough that an unanswered request has not run
  // out.
  await settle(RINGS_FOR_MS / 3);
  expect(deskOf(nora)?.status).toBe(status);
});

test('walk-ins see visible staff only, and are seen and announced as the settings say', async () => {
  // Under this setting `support` may see visitors and `employee` may not, while Nora in turn sees
  // just the staff made visible.
  const { office, walk, walkIn, settle } = await openStudio({ visitorsVisibleTo: 'designated' });
  const [staff, other] = [await office.enter('support'), await office.enter('employee')];
  const nora = await walkIn('Nora', [1, -2]);
  await walk(other, [2, -2]);
  expect(namesSeenBy(nora)).toEqual([staff.self.name]);
  // Moving must not betray a hidden colleague either, so the session is searched for in the
  // movements as well.
  expect(JSON.stringify(nora.received('player.movements'))).not.toContain(other.self.sessionId);
  expect(namesSeenBy(other)).toEqual([staff.self.name]);
  // The arrival is announced to those who may see visitors.
  expect([staff, other].map((one) => one.received('office.arrival').length)).toEqual([1, 0]);

  // Changes the setting with Nora already inside: she must appear to the colleague without coming
  // in again.
  await openStudioToPublic(office.service, { visitorsVisibleTo: 'all_members' });
  await settle();
  expect(namesSeenBy(other)).toContain('Nora');
});

// Two visitors hear one another in a single case: social voice with the setting on. The other
// modes keep them apart even when it is on.
test.each([
  ['social_voice', true, 1],
  ['social_voice', false, 0],
  ['silent', true, 0],
  ['private_meeting', true, 0],
] as const)('in %s with visitors’ voice %s, a walk-in hears %i other', async (mode, on, heard) => {
  const { walkIn } = await openStudio({ defaultVoiceMode: mode, visitorToVisitorVoice: on });
  // Both stay where they come in, near enough to hear each other if the rules allow it.
  const [nora] = [await walkIn('Nora'), await walkIn('Omar')];
  expect(heardBy(nora)).toHaveLength(heard);
});

test('in an area for private meetings, an invited visitor hears whoever is with their host', async () => {
  const { office, owner, walk } = await openStudio({ defaultVoiceMode: 'private_meeting' });
  const links = `live/${COMPANY}/worlds/${SAMPLE_STUDIO_ID}/guest-links`;
  const invitation = { preset: 'workspace_visitor', expiresInHours: 2, approvalRequired: false };
  const { link } = await owner.post<{ link: string }>(links, invitation);
  const guest = new TestClient(office.service);
  // The guest holds two tokens in turn: first the one from the link, then the one of the visit
  // that it was exchanged for.
  const holding = (token = '') => guest.headers.set('Authorization', `Bearer ${token}`);
  holding(link.split('=')[1]);
  const arrival = { name: 'Ines', acceptTerms: true };
  holding((await guest.post<GuestVisitView>('live/guest/enter', arrival)).visit?.token);
  // The owner wrote the invitation and so is the guest's host.
  const host = await walk(await office.enter('owner'), [3, -1]);
  await walk(await office.enter('employee'), [3, -1]);
  const ines = await walk(await office.receive(guest), [3, -1]);
  // The host and the colleague beside them, who is heard because the host is there.
  expect(heardBy(ines)).toHaveLength(2);
  // Without their host, they would only listen to other people's meeting: also next to a wall.
  await walk(host, [3, 0.6]);
  // The colleague has not moved and still stands with Ines, so the silence comes from the host's
  // absence.
  expect(heardBy(ines)).toEqual([]);
});

test('the host of a whole day is called to the stage of the talk that begins meanwhile', async () => {
  const { office, walk, settle } = await openStudio();
  const events = officeEventsOf(office.service);
  // Names no rooms, so the event is not tied to the area where the host happens to stand.
  const id = await startStudioEvent(office.service, { roomIds: [] });
  const host = await walk(await office.enter('owner'));
  // A copy with its own id, so that saving it does not overwrite the day's event.
  const talk = { ...events.get(id), id: crypto.randomUUID(), name: 'Talk' };
  const startsAt = timestamp(office.clock);
  // The talk begins and then ends while the day's event goes on throughout.
  for (const status of ['live', 'ended'] as const) {
    // The change is saved and announced together, and the settle afterwards finds the new status.
    await office.service.store.transaction(() => {
      events.save({ ...talk, startsAt, status });
      announceOfficeChange(office.service);
    });
    await settle();
  }
  const told = host.received('event.available').map(({ name }) => name);
  // The host is called to the talk when it begins and back to the day's event once it is over.
  expect(told).toEqual(['Launch', 'Talk', 'Launch']);
});

test('an event is for those in its area, and its audience speaks only when given the floor', async () => {
  const { office, owner, walk, walkIn } = await openStudio();
  // A single place, which Nora will take and Omar will have to wait for.
  const id = await startStudioEvent(office.service, { capacityConcurrent: 1 });
  const [inEvent, moderation] = [
    `communications/visit/events/${id}`,
    `${COMPANY}/communications/events/${id}/attendees`,
  ];
  const host = await walk(await office.enter('owner'), [-2.5, -2]);
  // Stands where she came in, outside the event's area, so asking for its media is refused.
  const nora = await walkIn('Nora');
  const closed = { code: 'EVENT_NOT_OPEN' };
  await expect(nora.browser.post(`${inEvent}/media`)).rejects.toMatchObject(closed);

  await walk(nora, AT_STAFF_DESK);
  // Arrives inside the area while Nora fills the place, and is told that it is full instead of
  // being let in.
  const omar = await walkIn('Omar', [-0.5, -2.2]);
  expect(omar.received('event.full')).toEqual([{ name: 'Launch' }]);
  expect([host, nora].map((one) => one.received('event.available'))).toMatchObject([
    [{ role: 'moderator' }],
    [{ role: 'audience' }],
  ]);
  const media = await PeerClient.join(await nora.browser.post<MediaGrant>(`${inEvent}/media`));
  // The audience joins without a microphone. This is the state that the floor changes below.
  expect(media.room?.permissions.audio).toBe(false);

  await nora.browser.post(`${inEvent}/hand`, { raised: true });
  await host.caughtUp();
  // The identity is the one the moderator was sent with the raised hand, so the test gives the
  // floor just as a moderator's client would.
  const floor = { identity: host.received('event.hand')[0]?.identity, action: 'allow_speech' };
  const colleague = await signInTo(office.service, 'employee');
  // An ordinary colleague may not give the floor, although the request is the same one that the
  // owner then succeeds with.
  await expect(colleague.post(moderation, floor)).rejects.toMatchObject({ status: 403 });
  await owner.post(moderation, floor);
  await media.caughtUp();
  // Read from the same connection as before: being given the floor needs no new joining.
  expect(media.room?.permissions.audio).toBe(true);

  await walk(nora, ENTRANCE);
  expect(nora.received('event.left')).toHaveLength(1);
  // Polled because the connection closes in its own time, which the test's clock does not govern.
  await expect.poll(() => media.closedFor).toBe('removed');
  // The place that Nora gave up goes to Omar, who has neither moved nor asked again.
  expect(omar.received('event.available')).toHaveLength(1);
});
