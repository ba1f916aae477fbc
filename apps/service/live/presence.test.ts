/*
 * Follows live sessions from the ticket to the last goodbye: joining, being cut off, resuming,
 * being replaced and being shown out. Most tests use scripted clients from openLiveOffice; those
 * about tickets and tokens open bare sockets, to send joins that a proper client would not.
 * Waiting periods pass by moving office.clock, while network traffic is real and has to be awaited
 * or polled. The order of steps therefore matters, since moving the clock before the service has
 * noticed an event tests something else.
 */
import { once } from 'node:events';
import { expect, onTestFinished, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { LIVE_PROTOCOL, type LiveTicket } from '#contracts/office/live.ts';
import { planarDistance } from '#rules/office/geometry/plane.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { membersOf, saveMember } from '#service/directory/members.ts';
import { PING_EVERY_MS } from '#service/frame/streams/socket-care.ts';
import { SAMPLE_COMPANY_ID, SAMPLE_OFFICE_ID } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { COMPANY, signInTo } from '#service/testing/test-service.ts';
import { SOCKET_PATH, TICKET_LIFETIME_MS } from './connection-tickets.ts';
import { liveChannelOf } from './live-channel.ts';
import { RESUME_WITHIN_MS } from './live-room.ts';
import { BUSINESS_LOOK, writeFrame } from './testing/live-client.ts';
import { GUEST, type LiveOffice, openLiveOffice } from './testing/live-office.ts';

const TICKET_PATH = `live/${COMPANY}/worlds/${SAMPLE_STUDIO_ID}/ticket`;

test('two people see each other come, move, change their status, react and go', async () => {
  const office = await openLiveOffice();
  const layla = await office.enter('owner');
  const yusuf = await office.enter('employee');
  const { name, accountId } = samplePerson('employee');
  expect(yusuf.others).toEqual([layla.self]);
  expect(layla.others).toMatchObject([{ name, actorId: accountId, appearance: BUSINESS_LOOK }]);
  // Neither gave a waypoint, so both start from the same spawn point and the office has to place
  // them apart.
  expect(planarDistance(layla.self.position, yusuf.self.position)).toBeGreaterThan(0.64);

  const position = { x: -1, y: 0, z: -1 };
  const walk = { position, rotation: 1, floorId: 'ground', animation: 'walk' } as const;
  yusuf.send('player.movement', { ...walk, sequence: 1 });
  yusuf.send('presence.update', { status: 'away' });
  yusuf.send('player.reaction', { reaction: 'wave' });
  await office.settle();
  // The client did not send a room. The service works out open-area from the position.
  const now = { position, rotation: 1, animation: 'walk', roomId: 'open-area', status: 'away' };
  expect(layla.others).toMatchObject([now]);
  expect(yusuf.self).toMatchObject(now);
  expect(layla.received('player.movements')).toHaveLength(1);
  expect(layla.received('player.reacted')).toEqual([
    { sessionId: yusuf.self.sessionId, reaction: 'wave' },
  ]);

  yusuf.leave();
  await expect.poll(() => layla.others).toEqual([]);
});

test('a cut connection resumes the same session, seat included, and catches up', async () => {
  const office = await openLiveOffice();
  const layla = await office.enter('owner');
  const yusuf = await office.enter('employee', [-1.8, -0.5]);
  await yusuf.use('player.sit', 'chair-1');
  const before = yusuf.self;

  yusuf.cutConnection();
  await yusuf.until('offline');
  // She moves while he is away, so he can know her new place only from what he gets on resuming.
  await office.walk(layla, [0, -3]);
  await yusuf.join();
  await yusuf.until('connected');
  // Moves the clock past the time limit after he is back. If resuming left the old deadline
  // running, he would be removed here.
  await office.clock.advance(RESUME_WITHIN_MS);
  await office.settle();

  expect(yusuf.self).toEqual(before);
  expect(yusuf.others).toMatchObject([{ position: { x: 0, z: -3 } }]);
  expect(layla.received('player.despawned')).toEqual([]);
});

test('whoever stays away too long is gone, and comes back as a new session', async () => {
  const office = await openLiveOffice();
  const layla = await office.enter('owner');
  const yusuf = await office.enter('employee');
  const { sessionId } = yusuf.self;
  // The clock may move only once the service has noticed the cut, or the waiting time would not
  // have begun. The microtask lets the handling of the event finish first.
  liveChannelOf(office.service).watch(({ kind }) => {
    if (kind === 'dropped') queueMicrotask(() => office.clock.advance(RESUME_WITHIN_MS));
  });

  yusuf.cutConnection();
  await expect.poll(() => layla.others).toEqual([]);
  // The client still offers its old session, which is refused. The second join then starts afresh.
  await yusuf.join();
  await expect.poll(() => yusuf.refusals).toEqual(['RESUME_EXPIRED']);
  await yusuf.join();
  await yusuf.until('connected');
  await office.settle();

  expect(layla.received('player.despawned')).toEqual([{ sessionId }]);
  expect(layla.others).toEqual([yusuf.self]);
});

test('a silent client is shown out and its seat is free; one whose browser answers stays', async () => {
  // Has to come before the office opens, so that its ping interval is a fake one. Timeouts stay
  // real, since polling and the sockets depend on them.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const office = await openLiveOffice();
  const hidden = await office.enter('owner', [-1.8, -1.3]);
  const silent = await office.enter('employee', [-1.8, -0.5]);
  await silent.use('player.sit', 'chair-1');
  // A client that does not read does not see the pings either, so it cannot answer them.
  silent.stopReading();

  for (let round = 0; round < 4; round++) {
    vi.advanceTimersByTime(PING_EVERY_MS);
    // These round trips give the answer to the ping time to arrive before the next round. Without
    // them the healthy client could look silent too.
    await hidden.caughtUp();
    await hidden.caughtUp();
  }
  // Being cut off leaves the session open to resuming, seat included. The seat is free when that
  // time is over.
  await office.clock.advance(RESUME_WITHIN_MS);
  await hidden.use('player.sit', 'chair-1');
  expect([hidden.others, hidden.refusals, hidden.self.animation]).toEqual([[], [], 'sit']);
});

test('a client that does not read is cut off before much has piled up for it', async () => {
  const office = await openLiveOffice();
  (await office.enter('owner')).stopReading();
  const [session] = office.room.sessions;
  const megabyte = { code: 'FILLER', message: 'x'.repeat(2 ** 20) };
  // Tries to queue 32 messages of about a million characters each for a client that takes none of
  // them.
  for (let sent = 0; sent < 32; sent++) session?.send('server.warning', megabyte);
  // The session itself may still be resumed; it is the connection that goes.
  await expect.poll(() => session?.link).toBeNull();
});

test('a closed tab leaves at once', async () => {
  const office = await openLiveOffice();
  const layla = await office.enter('owner');
  (await office.enter('employee')).closeTab();
  // The clock is not moved, so this departure does not wait for the time in which a cut connection
  // could resume.
  await expect.poll(() => layla.others).toEqual([]);
});

test('whoever leaves and enters again at once, as with a new look, stays in their seat', async () => {
  const office = await openLiveOffice();
  const leaveSeat = async () => {
    const client = await office.enter('owner', [-1.8, -0.5]);
    await client.use('player.sit', 'chair-1');
    client.leave();
    return client.self;
  };
  const { position } = await leaveSeat();
  // No waypoint is given, yet the new session starts on the chair, at the position the old one
  // had.
  const again = await office.enter('owner');
  expect(again.self).toMatchObject({ animation: 'sit', position });

  await again.use('player.stand');
  // The same departure again, but this time somebody takes the chair before the owner returns. The
  // owner then has to stand, as a seat is not kept against others.
  await leaveSeat();
  const yusuf = await office.enter('employee', [-1.8, -0.5]);
  await yusuf.use('player.sit', 'chair-1');
  expect((await office.enter('owner')).self.animation).toBe('idle');
});

test('a second join of the same person ends the first, even in a full office', async () => {
  const office = await openLiveOffice(({ settings }) => {
    settings.maxPlayers = 2;
  });
  const layla = await office.enter('owner');
  const first = await office.enter('employee', [0, -3]);
  // Two people already fill the office. The join passes because it takes over the place of the
  // same person and does not need a third.
  const second = await office.enter('employee');

  await first.until('offline');
  expect(first.refusals).toEqual(['SESSION_REPLACED']);
  expect(layla.others).toEqual([second.self]);
  // The new session goes on where the first one stood, not at the entrance.
  expect(second.self.position).toMatchObject({ x: 0, z: -3 });

  const third = await office.approach('sales');
  await expect.poll(() => third.refusals).toContain('WORLD_FULL');
});

test('signing out, being removed and an ended visit show people out; a new name is passed on', async () => {
  const office = await openLiveOffice();
  const { service } = office;
  // These two keep their browsers, because the test later changes a name and signs out through the
  // same sign-in that entered the office.
  const [laylasBrowser, yusufsBrowser] = await Promise.all([
    signInTo(service, 'owner'),
    signInTo(service, 'employee'),
  ]);
  const layla = await office.enter(laylasBrowser);
  const leaving = [
    await office.enter(yusufsBrowser),
    await office.enter('sales'),
    await office.enter('guest'),
  ];
  await laylasBrowser.put('product/me/profile', { name: 'Layla H.' });
  await office.settle();
  // She entered first, so she is the first of the others that he sees.
  expect(leaving[0]?.others[0]?.name).toBe('Layla H.');

  // Three different ways to lose access follow: the sign-in ends, the membership is removed, and
  // the credential of the guest is revoked. All three clients must hear the same refusal.
  await yusufsBrowser.post('product/auth/logout');
  const member = membersOf(service).get(samplePerson('sales').memberId);
  saveMember(service, { ...member, status: 'removed' });
  liveChannelOf(service).revoke(GUEST.credentialId);

  for (const client of leaving) {
    await client.until('offline');
    expect(client.refusals).toEqual(['ACCESS_REVOKED']);
  }
  await layla.caughtUp();
  expect(layla.others).toEqual([]);
});

test('a guest gets only into the world of their ticket', async () => {
  const office = await openLiveOffice();
  const guest = await office.approach('guest', SAMPLE_OFFICE_ID);
  await expect.poll(() => guest.refusals).toContain('WORLD_ACCESS_DENIED');
  // The refusal comes before a session exists, so nothing is left behind to clean up.
  expect(liveChannelOf(office.service).sessions()).toEqual([]);
});

test('frames that are not sound are turned down, and the session goes on', async () => {
  const office = await openLiveOffice();
  const layla = await office.enter('owner');
  const yusuf = await office.enter('employee');
  // The first is no JSON, the second is JSON but no object. Every plain object inherits
  // constructor and toString, so a careless lookup by name would find them. The fifth has a valid
  // status beside a field that does not belong, and the whole frame is turned down.
  const frames = [
    '{',
    'null',
    writeFrame('constructor', {}),
    writeFrame('player.reaction', { reaction: 'toString' }),
    writeFrame('presence.update', { status: 'away', name: 'Somebody else' }),
    writeFrame('player.movement', { position: { x: null } }),
  ];
  for (const frame of frames) yusuf.sendRaw(frame);
  await office.settle();
  // One refusal for each frame, and the connection survives all six.
  expect(yusuf.refusals).toEqual(frames.map(() => 'INVALID_MESSAGE'));
  expect(layla.others).toEqual([yusuf.self]);
});

test('another area hears who comes, moves and goes, takes its own frames and answers', async () => {
  const office = await openLiveOffice();
  const channel = liveChannelOf(office.service);
  const heard: string[] = [];
  // Writes down the room before and after each event. Entering gives null twice, as the spawn
  // point is in no room, and the first step leads from null to open-area.
  channel.watch(({ kind, session, before }) =>
    heard.push(`${kind} ${before.roomId} ${session.state.roomId}`),
  );

  const yusuf = await office.enter('employee', [-1, -1]);
  const interactionId = crypto.randomUUID();
  // No call has this id, so the area that handles the frame answers that the call has ended.
  yusuf.send('office.decide', { interactionId, accept: true });
  await yusuf.caughtUp();
  yusuf.leave();

  expect(yusuf.received('office.call_ended')).toEqual([{ interactionId }]);
  await expect
    .poll(() => heard)
    .toEqual(['connected null null', 'changed null open-area', 'left open-area open-area']);
});

async function openSocket(office: LiveOffice, ticket: string): Promise<WebSocket> {
  const url = new URL(SOCKET_PATH, office.service.origin);
  const socket = new WebSocket(url, [LIVE_PROTOCOL, ticket], { origin: 'app://velkari' });
  // Registered before the wait, so the socket is closed even when the handshake fails. In that
  // case once rejects with the error, which the 401 checks rely on.
  onTestFinished(() => socket.terminate());
  await once(socket, 'open');
  return socket;
}

/** Gives the code of the refusal, or the type of any other first answer. */
async function tryJoin(socket: WebSocket, fields: object = {}): Promise<string> {
  const target = { organizationId: SAMPLE_COMPANY_ID, worldId: SAMPLE_STUDIO_ID, worldVersion: 1 };
  // The given fields come last, so a test can replace the version or add a resume.
  socket.send(writeFrame('session.join', { ...target, appearance: BUSINESS_LOOK, ...fields }));
  const { type, payload } = JSON.parse(String((await once(socket, 'message'))[0]));
  return payload.code ?? type;
}

test('a ticket works once, for a while, for its version, and only while its sign-in lasts', async () => {
  const office = await openLiveOffice();
  const browser = await signInTo(office.service, 'employee');
  const newTicket = async () => (await browser.post<LiveTicket>(TICKET_PATH)).ticket;

  const ticket = await newTicket();
  // Both sockets open with one ticket, since opening does not use it up. The first join does, so
  // the twin is refused at its join and a third socket is refused before it opens.
  const [one, twin] = [await openSocket(office, ticket), await openSocket(office, ticket)];
  // The ticket is offered as a second protocol, and the service must choose the real one, not send
  // the ticket back.
  expect(one.protocol).toBe(LIVE_PROTOCOL);
  expect(await tryJoin(one)).toBe('session.joined');
  expect(await tryJoin(twin)).toBe('TICKET_EXPIRED');
  await expect(openSocket(office, ticket)).rejects.toThrow('401');

  const old = await newTicket();
  await office.clock.advance(TICKET_LIFETIME_MS);
  await expect(openSocket(office, old)).rejects.toThrow('401');

  const ahead = await openSocket(office, await newTicket());
  expect(await tryJoin(ahead, { worldVersion: 2 })).toBe('WORLD_VERSION_CHANGED');

  // The ticket was good when this socket opened. Signing out before the join must still make it
  // worthless.
  const waiting = await openSocket(office, await newTicket());
  await browser.post('product/auth/logout');
  expect(await tryJoin(waiting)).toBe('TICKET_EXPIRED');
});

test("nobody resumes another person's session, or their own without its token", async () => {
  const office = await openLiveOffice();
  const layla = await office.enter('owner');
  const { sessionId } = layla.self;
  const token = layla.received('session.joined')[0]?.resumeToken;

  // The first has the right token but is another person, the second is the right person with a
  // wrong token. Both hold a valid ticket of their own, so the resume alone is at fault.
  for (const [who, resume] of [
    ['employee', { sessionId, token }],
    ['owner', { sessionId, token: 'x'.repeat(43) }],
  ] as const) {
    const { ticket } = await (await signInTo(office.service, who)).post<LiveTicket>(TICKET_PATH);
    expect(await tryJoin(await openSocket(office, ticket), { resume })).toBe('RESUME_EXPIRED');
  }
  // She still gets her answers, so the failed attempts did not disturb her session.
  await layla.caughtUp();
});

test('a publication between ticket and join is announced after the join', async () => {
  const office = await openLiveOffice();
  const browser = await signInTo(office.service, 'employee');
  const socket = await openSocket(office, (await browser.post<LiveTicket>(TICKET_PATH)).ticket);
  const types: string[] = [];
  socket.on('message', (data) => types.push(JSON.parse(String(data)).type));

  // The ticket and the join both name version 1, so they still agree and the join passes, although
  // the office has moved on.
  await office.publish(() => {});
  await tryJoin(socket);
  await expect.poll(() => types).toEqual(['session.joined', 'world.published']);
});
