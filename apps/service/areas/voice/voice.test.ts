/*
 * Checks who hears whom in an office, and whose tracks reach whom. Most tests open a live office,
 * let people enter with voice, move them or change what they announce, and then read the latest
 * `voice.hearing` frame. Two call `pairUp` directly with a stub layout, where only floor, room and
 * distance matter. Those about tracks also join a `PeerClient` with a voice grant and look at what
 * comes in, so hearing and media are compared for the same positions.
 */
import { expect, test } from 'vitest';
import type { VoiceGrant } from '#contracts/communications/media.ts';
import type { ClientPayloads } from '#contracts/office/live.ts';
import { PeerClient } from '#service/areas/media/testing/peer-client.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { SECOND_MS } from '#service/frame/clock.ts';
import type { OfficeLayout } from '#service/live/rules/office-layout.ts';
import type { LiveClient } from '#service/live/testing/live-client.ts';
import {
  GUEST,
  type LiveOffice,
  openLiveOffice,
  type Waypoint,
} from '#service/live/testing/live-office.ts';
import type { SampleKey } from '#service/sample/people.ts';
import { COMPANY, signInTo } from '#service/testing/test-service.ts';
import { issueVoiceGrant } from './voice-rooms.ts';
import { type Listener, MAX_HEARD, pairUp } from './who-is-in-earshot.ts';

const TOKEN_PATH = `${COMPANY}/communications/voice/token`;
/**
 * Both points have x = 3 and only z changes, from -1 to 0.6, so the walk goes straight through the
 * door and ends inside the room.
 */
const THROUGH_THE_DOOR: Waypoint[] = [
  [3, -1],
  [3, 0.6],
];

/**
 * A frame carries the whole list, not a change to it, so the last one is the present state. Before
 * the first frame this is undefined, which `heardBy` passes on instead of an empty list.
 */
const hearing = (client: LiveClient) => client.received('voice.hearing').at(-1);
const heardBy = (client: LiveClient) => hearing(client)?.people.map(({ actorId }) => actorId);

async function announce(
  office: LiveOffice,
  client: LiveClient,
  update: Partial<ClientPayloads['voice.update']> = {},
) {
  // `sending` is left out unless the update names it, and a test below relies on that counting as
  // sending.
  client.send('voice.update', { enabled: true, private: false, ...update });
  // Settling here lets callers read the answer to their own announcement at once.
  await office.settle();
}

async function enterWithVoice(office: LiveOffice, who: SampleKey | 'guest', ...way: Waypoint[]) {
  const client = await office.enter(who, ...way);
  await announce(office, client);
  return client;
}

async function grantFor({ service }: LiveOffice, who: SampleKey | 'guest'): Promise<VoiceGrant> {
  // A guest has no account to sign in with here, so the grant is issued directly. Members go
  // through the route, which is thereby tested along with it.
  if (who === 'guest') return issueVoiceGrant(service, SAMPLE_STUDIO_ID, GUEST);
  return (await signInTo(service, who)).post(TOKEN_PATH, { worldId: SAMPLE_STUDIO_ID });
}

test('hearing begins at three metres, ends half a metre further, and is told once', async () => {
  const office = await openLiveOffice();
  const still = await enterWithVoice(office, 'owner', [-3, -3]);
  const walker = await enterWithVoice(office, 'employee', [2, -3]);
  // The other person stands at x = -3. At 0.1 they are 3.1 m apart, too far to begin; at 0 it is
  // exactly 3 m. At 0.5 it is 3.5 m, which still counts because they already hear each other, and
  // at 0.6 the margin is used up. The order of the steps matters: 0.5 as the first step would give
  // false.
  for (const [x, hears] of [
    [0.1, false],
    [0, true],
    [-1, true],
    [0.5, true],
    [0.6, false],
  ] as const) {
    await office.walk(walker, [x, -3]);
    expect(heardBy(still), `at ${x}`).toEqual(hears ? [walker.self.actorId] : []);
    expect(heardBy(walker), `at ${x}`).toEqual(hears ? [still.self.actorId] : []);
  }
  // One frame answers the announcement, one tells of the beginning and one of the end. The steps
  // that change nothing send none.
  expect(still.received('voice.hearing')).toHaveLength(3);
});

test('of all that happens within a tick, only the outcome is told', async () => {
  const office = await openLiveOffice();
  const still = await enterWithVoice(office, 'owner', [-3, -3]);
  const walker = await enterWithVoice(office, 'employee', [1, -3]);
  const frames = still.received('voice.hearing').length;
  // The positions alternate between 3 m (heard) and 4 m (not heard) and end on heard. `report` is
  // used without settling in between, so that all five fall into one tick.
  for (const x of [0, 1, 0, 1, 0]) await office.report(walker, [x, -3]);
  await office.settle();
  // The array must match in length too: exactly one new frame, with exactly one person in it.
  expect(still.received('voice.hearing').slice(frames)).toMatchObject([{ people: [{}] }]);
});

test('a crowd all gets into voice: each hears only so many, mutually, and first who talks', async () => {
  const office = await openLiveOffice(({ settings }) => {
    // Lets all 40 in, well above MAX_HEARD, so that the limit has somebody to turn away.
    settings.maxPlayers = 40;
  });
  const crowd = await office.admitGuests(40);
  for (const [index, session] of office.room.sessions.entries()) {
    // The row runs from x = 0 to 1.95, so everybody is in earshot of everybody and only the limit
    // decides.
    office.room.update(session, { position: { x: index / 20, y: 0, z: -3 } });
  }
  // The talker stands at the end of the row. By distance alone, people at the far end would fill
  // up with nearer neighbours first; only the rank added to silent pairs puts the talker ahead.
  const talker = office.room.sessions[0]?.participant.actorId;
  const peers: PeerClient[] = [];
  for (const { guest, client } of crowd) {
    const sending = guest.actorId === talker;
    client.send('voice.update', { enabled: true, private: false, sending });
    const grant = issueVoiceGrant(office.service, SAMPLE_STUDIO_ID, guest);
    peers.push(await PeerClient.join(grant, 'talker', ...(sending ? ['microphone' as const] : [])));
  }
  await office.settle();
  await office.clock.advance(SECOND_MS);

  const heard = new Map(crowd.map(({ guest, client }) => [guest.actorId, heardBy(client) ?? []]));
  for (const [one, others] of heard) {
    expect(others.length).toBeLessThanOrEqual(MAX_HEARD);
    // Mutual: whoever is on my list has me on theirs.
    for (const other of others) expect(heard.get(other)).toContain(one);
  }
  const incoming = await Promise.all(peers.map((peer) => peer.incoming()));
  expect(peers.filter(({ room }) => room)).toHaveLength(40);
  // There is one microphone in the whole crowd, so the sum of incoming tracks is the number of
  // people who get the talker: all the places the talker has.
  expect(incoming.flat()).toHaveLength(MAX_HEARD);
});

test('no voice carries through the ceiling', () => {
  const layout = { roomsAt: () => [] } as unknown as OfficeLayout;
  const on = (floorId: string): Listener => ({
    place: { floorId, position: { x: 0, y: 0, z: 0 } } as Listener['place'],
    isSending: true,
    heard: new Set(),
  });
  // All three share one position, so distance is 0 throughout and only the floor tells them apart.
  const [one, beside, above] = [on('ground'), on('ground'), on('first')];
  const heard = pairUp(layout, [one, beside, above]);
  expect([one, above].map((person) => heard.get(person)?.size)).toEqual([1, 0]);
});

// The two are 8 m apart: within the 10 m of a closed meeting room, beyond the 3 m that hold
// elsewhere. A meeting room that is not closed counts as open floor.
test.each([
  ['meeting', true, 1],
  ['meeting', false, 0],
  ['department', true, 0],
  ['focus', true, 0],
])('at the two ends of a %s room, closed %s, people hear %s other', (type, enclosed, heard) => {
  const layout = { roomsAt: () => [{ id: 'room', type, enclosed }] } as unknown as OfficeLayout;
  const people = [0, 8].map((x): Listener => {
    const place = { floorId: 'ground', position: { x, y: 0, z: 0 } } as Listener['place'];
    return { place, isSending: true, heard: new Set() };
  });
  expect([...pairUp(layout, people).values()].map(({ size }) => size)).toEqual([heard, heard]);
});

test('a closed room keeps voices in, and an open area does not', async () => {
  const office = await openLiveOffice();
  const inside = await enterWithVoice(office, 'owner', ...THROUGH_THE_DOOR);
  const hall = await enterWithVoice(office, 'employee', [1.5, -0.6]);
  const desks = await enterWithVoice(office, 'sales', [-0.5, -0.6]);
  // The person inside is about 1.9 m from the one in the hall, nearer than the desks at 2 m, and
  // is still not heard. So it is the wall that decides, not the distance.
  expect([heardBy(inside), heardBy(hall)]).toEqual([[], [desks.self.actorId]]);
  await office.walk(hall, ...THROUGH_THE_DOOR);
  expect([heardBy(inside), heardBy(desks)]).toEqual([[hall.self.actorId], []]);
});

// `private` and `enabled` decide whether the neighbour is listed at all; `sending` only decides
// whether there is media to get.
test.each([
  { other: { private: true }, people: 0, media: false },
  { other: { enabled: false }, people: 0, media: false },
  { other: { sending: false }, people: 1, media: false },
  { other: { sending: true }, people: 1, media: true },
  { other: {}, people: 1, media: true },
])('a muted person beside $other hears $people, media $media', async ({ other, people, media }) => {
  const office = await openLiveOffice();
  const muted = await enterWithVoice(office, 'owner');
  const neighbour = await enterWithVoice(office, 'employee');
  // The muted person sends nothing, so `media` can be true only because of the neighbour.
  await announce(office, muted, { sending: false });
  await announce(office, neighbour, other);
  expect([heardBy(muted)?.length, hearing(muted)?.media]).toEqual([people, media]);
});

test('whoever is cut off is heard no longer, and every announcement is answered', async () => {
  const office = await openLiveOffice();
  const stays = await enterWithVoice(office, 'owner');
  const goes = await enterWithVoice(office, 'employee');
  const frames = stays.received('voice.hearing').length;
  await announce(office, stays);
  // Nothing has changed since the first announcement, yet it gets a frame of its own.
  expect(stays.received('voice.hearing')).toHaveLength(frames + 1);
  goes.cutConnection();
  // Polled, because nothing here waits for the service to notice the lost connection.
  await expect.poll(() => heardBy(stays)).toEqual([]);
});

test('whatever pages ask for, tracks go only to those in earshot, and no video to or from guests', async () => {
  const office = await openLiveOffice();
  await enterWithVoice(office, 'owner', [2, -3]);
  await enterWithVoice(office, 'guest', [3, -3]);
  const walker = await enterWithVoice(office, 'employee', [-4, -3]);
  const join = async (who: SampleKey | 'guest') =>
    PeerClient.join(await grantFor(office, who), who, 'microphone', 'camera');
  const [owner, guest, far] = [await join('owner'), await join('guest'), await join('employee')];
  // Owner and guest are 1 m apart and both offer a camera, but only the microphones pass. The
  // employee is 6 m from the nearest of them.
  expect(await owner.incoming()).toEqual(['guest microphone']);
  expect(await guest.incoming()).toEqual(['owner microphone']);
  expect(await far.incoming()).toEqual([]);

  const feedId = owner.room?.feeds[0]?.id ?? '';
  // An answer to a feed that was never offered to this peer must not be passed on to the others.
  far.send({ type: 'signal', feedId, signal: { kind: 'answer', sdp: 'me too' } });
  // Without waiting for all three, the empty lists below could just mean that nothing had arrived
  // yet.
  for (const peer of [far, owner, guest]) await peer.caughtUp();
  expect([...owner.received('signal'), ...guest.received('signal')]).toEqual([]);

  // Now 2.9 m from the owner but 3.9 m from the guest, so only the owner's tracks come, with
  // video, as both are members.
  await office.walk(walker, [-0.9, -3]);
  expect(await far.incoming()).toEqual(['owner microphone', 'owner camera']);
  await office.walk(walker, [-4, -3]);
  expect(await far.incoming()).toEqual([]);
});

test("a track under somebody else's id goes nowhere", async () => {
  const office = await openLiveOffice();
  for (const who of ['owner', 'employee'] as const) await enterWithVoice(office, who);
  const owner = await PeerClient.join(await grantFor(office, 'owner'), 'owner', 'camera');
  // The employee's own grant, but the owner's id for the track. Both entered at the same default
  // spot, where people do hear each other, so distance cannot be why nothing arrives.
  await PeerClient.join(await grantFor(office, 'employee'), 'owner', 'camera');
  expect(await owner.incoming()).toEqual([]);
});

test('a grant is for an office of the company, and works only while one is in it', async () => {
  const office = await openLiveOffice();
  const elsewhere = (await signInTo(office.service, 'owner')).post(TOKEN_PATH, {
    worldId: 'other',
  });
  await expect(elsewhere).rejects.toMatchObject({ status: 404 });
  const grant = await grantFor(office, 'owner');
  // The grant itself is valid. It is refused because the owner has not entered yet, and the same
  // grant works further down: presence is checked on joining, not on issuing.
  expect((await PeerClient.join(grant)).closedFor).toBe('refused');

  const owner = await office.enter('owner');
  const peer = await PeerClient.join(grant);
  expect(peer.room?.identity).toBe(grant.identity);
  owner.closeTab();
  await expect.poll(() => peer.closedFor).toBe('removed');
});
