/*
 * Drives a `LiveConnection` with fake sockets and fake time, then reads the outcome from the live
 * store, the frames sent and the events dispatched. `setUp` builds a connection with a mocked
 * guest ticket, `nextSocket` runs the clock until another socket is opened, and `joined` combines
 * them into an admitted session. The tests then speak as the service through that socket. The live
 * store is shared by the tests, so each connection is disconnected at the end, which also resets
 * the store.
 */
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import type { LiveFrame, LiveTicket, MovementState } from '#contracts/office/live.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import { ApiError } from '#core/service/api-error.ts';
import { ProductApiClient } from '#core/service/product-api.ts';
import { endInterruption, useInterruption } from '#core/session/interruption.ts';
import { closeCheckin, sendReaction } from './frame-senders.ts';
import { writeFrame } from './frames.ts';
import { LiveConnection } from './live-connection.ts';
import { officeEventBuffer } from './live-events.ts';
import type { LiveSocket, SocketListeners } from './live-platform.ts';
import { useLiveStore } from './live-store.ts';

const LOOK = { characterId: 'velkari-v1', appearanceVersion: 1, presetId: 'business' } as const;
const state = useLiveStore.getState;

/** The test plays the service's end. */
class FakeSocket implements LiveSocket {
  readonly sent: LiveFrame[] = [];
  readonly on: SocketListeners;
  isOpen = true;

  constructor(on: SocketListeners) {
    this.on = on;
  }

  send(text: string): boolean {
    // Parsed back from the text, so a field that was undefined, such as `resume` in a fresh join,
    // is absent here.
    if (this.isOpen) this.sent.push(JSON.parse(text));
    return this.isOpen;
  }

  close(): void {
    this.isOpen = false;
    // The close is reported in a later task. By then the connection has forgotten a socket that it
    // closed itself and ignores the report; a close made by the test still counts as a drop.
    setTimeout(this.on.onClose);
  }

  say(type: string, payload: object): void {
    // `writeFrame` adds the protocol version, without which `readFrame` would drop the frame.
    this.on.onMessage(writeFrame(type, payload));
  }

  admit(sequence = 0): void {
    // Opening makes the connection send its `session.join`; the frame below is the service's
    // answer to it. `sequence` is the movement count that the service claims to have reached.
    this.on.onOpen();
    const snapshot = {
      self: { sessionId: 'me', sequence },
      players: [{ sessionId: 'other' }],
      objects: [],
    };
    this.say('session.joined', { snapshot, resumeToken: 'resume' });
  }

  payloads(type: string): object[] {
    return this.sent.filter((frame) => frame.type === type).map(({ payload }) => payload);
  }
}

function setUp() {
  const sockets: FakeSocket[] = [];
  const events = new EventTarget();
  // `connect` passes a guest token, so tickets come from this mock and neither an early ticket nor
  // the member's API is involved.
  const ticket = vi.fn(async () => ticketFor(1));
  const api = new ProductApiClient();
  const connection = new LiveConnection({
    store: useLiveStore,
    events,
    api,
    guestTicket: ticket,
    openSocket(_path, _protocols, on) {
      const socket = new FakeSocket(on);
      sockets.push(socket);
      return socket;
    },
  });
  onTestFinished(() => connection.disconnect());
  const connect = () => connection.connect('org', 'world', 1, LOOK, 'guest');

  /** The next socket that the connection opens. */
  async function nextSocket(): Promise<FakeSocket> {
    // Counted before time moves. `connect` and `retry` open no socket synchronously, because the
    // ticket is awaited first, so calling this right after them misses nothing.
    const count = sockets.length;
    await vi.advanceTimersByTimeAsync(0);
    // Each round fires one timer and then lets the awaited ticket settle. With no timer left no
    // socket can come, and the loop ends in the error below instead of hanging.
    while (sockets.length === count && vi.getTimerCount() > 0) {
      await vi.advanceTimersToNextTimerAsync();
      await vi.advanceTimersByTimeAsync(0);
    }
    const socket = sockets[count];
    if (!socket) throw new Error('No socket was opened.');
    return socket;
  }

  return { connection, api, sockets, events, ticket, connect, nextSocket };
}

async function joined(sequence?: number) {
  const page = setUp();
  page.connect();
  const socket = await page.nextSocket();
  socket.admit(sequence);
  return { ...page, socket };
}

function ticketFor(worldVersion: number): LiveTicket {
  return { ticket: 'ticket', socketPath: '/socket', worldVersion };
}

beforeEach(() => {
  vi.useFakeTimers();
  // Takes the jitter out of the reconnect pauses, so that they can be compared exactly.
  vi.spyOn(Math, 'random').mockReturnValue(0);
});

describe('the link', () => {
  test('three unanswered pings in a row end it, and the session is resumed', async () => {
    const { socket, nextSocket } = await joined();
    await vi.advanceTimersByTimeAsync(15_000);
    socket.say('pong', { sentAt: Date.now() });
    // The pong at 15 s sets the count back to 0. The beats at 20, 25 and 30 s raise it to 3, which
    // is still allowed; the one at 35 s makes it 4 and drops the link.
    await vi.advanceTimersByTimeAsync(19_999);
    expect(state().connection).toBe('connected');
    await vi.advanceTimersByTimeAsync(1);
    expect([state().connection, socket.isOpen]).toEqual(['reconnecting', false]);

    const next = await nextSocket();
    next.admit();
    // Three more beats bring the count to 3 again. Had the join not reset it, the link would have
    // been dropped by now.
    await vi.advanceTimersByTimeAsync(15_000);
    expect(next.payloads('session.join')).toMatchObject([{ resume: { sessionId: 'me' } }]);
    expect(state().connection).toBe('connected');
  });

  test('pauses grow, the ninth failure ends it, and a retry starts from the shortest', async () => {
    const { connection, socket: first, nextSocket } = await joined();
    const pauses: number[] = [];
    let socket = first;
    async function dropAndWait() {
      const droppedAt = Date.now();
      socket.close();
      socket = await nextSocket();
      pauses.push(Date.now() - droppedAt);
    }

    // None of these sockets is admitted, so the attempts count up from 1 to 8. The pause is 400 *
    // 2 ** attempt: 800, 1600, 3200, and then 6400 cut down to 5000.
    for (let attempt = 0; attempt < 8; attempt++) await dropAndWait();
    socket.close();
    await vi.runAllTimersAsync();
    expect(pauses).toEqual([800, 1600, 3200, 5000, 5000, 5000, 5000, 5000]);
    expect(state().connection).toBe('failed');
    expect(state().error).toBe('Realtime unavailable. Retry or continue in local mode.');

    connection.retry();
    socket = await nextSocket();
    // `retry` has reset the count, so this drop is attempt 1 again and waits 800 ms. The join
    // below resets it once more; otherwise the second pause would be 1600.
    await dropAndWait();
    socket.admit();
    await dropAndWait();
    expect(pauses.slice(8)).toEqual([800, 800]);
  });

  test('given up, it comes back with the network', async () => {
    const { events, ticket, socket, nextSocket } = await joined();
    ticket.mockRejectedValue(new TypeError('offline'));
    socket.close();
    await vi.runAllTimersAsync();
    // Giving up doesn't set `#stopped`: the connection remains attached, which is what lets the
    // `online` event start it again.
    expect(state().connection).toBe('failed');
    ticket.mockResolvedValue(ticketFor(1));
    events.dispatchEvent(new Event('online'));
    (await nextSocket()).admit();
    expect(state().connection).toBe('connected');
  });

  test('a drop resumes; after an expired resume the join is a fresh one', async () => {
    const { socket, nextSocket } = await joined();
    socket.close();
    const second = await nextSocket();
    // Opened but not admitted: the join with the old session goes out, and the service refuses it.
    second.on.onOpen();
    second.say('server.error', { code: 'RESUME_EXPIRED', message: '' });
    const third = await nextSocket();
    third.on.onOpen();

    expect(second.payloads('session.join')).toMatchObject([
      { resume: { sessionId: 'me', token: 'resume' } },
    ]);
    // Compared as a whole, since `toMatchObject` would let a leftover `resume` pass.
    expect(third.payloads('session.join')).toEqual([
      { organizationId: 'org', worldId: 'world', worldVersion: 1, appearance: LOOK },
    ]);
  });

  test.each(['SESSION_REPLACED', 'ACCESS_REVOKED', 'WORLD_VERSION_CHANGED'])(
    '%s stops it for good',
    async (code) => {
      const { connection, events, socket, sockets } = await joined();
      const wasAttached = new Set<boolean>();
      // Every store change from here on must find the connection already detached. If `#stopped`
      // were set after the first update, the set would hold `true` as well.
      onTestFinished(useLiveStore.subscribe(() => wasAttached.add(connection.attached)));
      socket.say('server.error', { code, message: 'Over.' });
      expect([...wasAttached]).toEqual([false]);
      events.dispatchEvent(new Event('online'));
      await vi.runAllTimersAsync();
      expect(sockets).toMatchObject([{ isOpen: false }]);
      expect([state().connection, state().players, connection.version]).toEqual([
        'failed',
        {},
        null,
      ]);
    },
  );

  test('a failed ticket is tried again; one for another version is not', async () => {
    const { connect, ticket, sockets } = setUp();
    ticket.mockRejectedValueOnce(new TypeError('offline')).mockResolvedValue(ticketFor(2));
    connect();
    await vi.advanceTimersByTimeAsync(0);
    expect(state()).toMatchObject({ connection: 'reconnecting', error: 'TypeError: offline' });
    await vi.runAllTimersAsync();
    // Nobody has set `onPublished`, so nothing calls `reenter` and the failure stands.
    expect(state().error).toBe(
      'Published world changed. Leave and rejoin to load the new version.',
    );
    expect([state().connection, sockets]).toEqual(['failed', []]);
  });

  test.each(['FORBIDDEN', 'NOT_FOUND'])(
    '%s: who cannot come in any more is told so at once, and not asked to wait',
    async (code) => {
      const { connect, connection, ticket } = setUp();
      ticket.mockRejectedValue(new ApiError(code, '', 400));
      connect();
      await vi.runAllTimersAsync();
      // All timers have run, so a single call proves that no further attempt was planned.
      expect(ticket).toHaveBeenCalledOnce();
      expect(state()).toMatchObject({
        connection: 'failed',
        error: 'Your access to this office has ended.',
      });
      expect(connection.attached).toBe(false);
    },
  );

  test('whose session ends, here or elsewhere, is asked to sign in, and is then back at once', async () => {
    const { connection, api, ticket, nextSocket } = setUp();
    useInterruption.setState({ hasFrame: true });
    onTestFinished(() => useInterruption.setState({ hasFrame: false, shown: null }));
    // Without a guest token the connection takes the member's way, and with no early ticket sent
    // for, it ends here.
    vi.spyOn(connection, 'memberTicket').mockImplementation(ticket);
    const ended = new ApiError('AUTHENTICATION_REQUIRED', '', 401);
    const isAsked = () => [useInterruption.getState().shown, state().connection, state().error];
    const asked = ['sessionEnded', 'failed', 'Your session has ended.'];

    ticket.mockRejectedValueOnce(ended);
    connection.connect('org', 'world', 1, LOOK);
    await vi.runAllTimersAsync();
    expect([isAsked(), ticket.mock.calls.length]).toEqual([asked, 1]);
    // The wait for a sign-in leaves the connection attached, so the end of the interruption makes
    // it retry at once, with no pause.
    endInterruption();
    const socket = await nextSocket();
    socket.admit();

    // A revoked member is first stopped for good, then `me.get` is asked. Its 401 turns the stop
    // into a wait for a sign-in, so the second `endInterruption` can reconnect.
    vi.spyOn(api.me, 'get').mockRejectedValue(ended);
    socket.say('server.error', { code: 'ACCESS_REVOKED', message: '' });
    await vi.advanceTimersByTimeAsync(0);
    expect(isAsked()).toEqual(asked);
    endInterruption();
    (await nextSocket()).admit();
    expect(state()).toMatchObject({ connection: 'connected', error: null });
  });

  test('whoever missed a publication while away learns of it from the ticket', async () => {
    const { connection, connect, ticket, sockets } = setUp();
    ticket.mockResolvedValue(ticketFor(2));
    connection.onPublished = (version) => connection.reenter(version);
    connect();
    await vi.advanceTimersByTimeAsync(0);
    // `reenter` starts over inside the handling of the first ticket, so no pause is needed: the
    // second ticket fits version 2, opens the one socket and the error is cleared.
    expect([connection.version, sockets.length, state().error]).toEqual([2, 1, null]);
  });

  test('only the newest ticket opens a socket, and none after a disconnect', async () => {
    const { connection, connect, sockets } = setUp();
    connect();
    // This raises the generation while the first ticket is still on its way, so that ticket is
    // discarded on arrival.
    connect();
    await vi.runAllTimersAsync();
    connect();
    // The third `connect` has closed the open socket, and this call comes before its ticket does,
    // so the list stays at one.
    connection.disconnect();
    await vi.runAllTimersAsync();
    expect(sockets).toMatchObject([{ isOpen: false }]);
    expect(state().connection).toBe('offline');
  });

  test('entering a newer version says no goodbye, and the old socket no longer counts', async () => {
    const { connection, socket, sockets, ticket, nextSocket } = await joined();
    ticket.mockResolvedValue(ticketFor(2));
    connection.onPublished = (version) => connection.reenter(version);
    // Neither a publication in another world nor the version already joined may cost the link.
    socket.say('world.published', { worldId: 'another', version: 3 });
    connection.reenter(1);
    expect(socket.isOpen).toBe(true);

    socket.say('world.published', { worldId: 'world', version: 2 });
    const second = await nextSocket();
    second.on.onOpen();
    // Said on the replaced socket. If it were still heard, this code would stop the new connection
    // for good.
    socket.say('server.error', { code: 'SESSION_REPLACED', message: '' });
    await vi.runAllTimersAsync();

    expect(socket.payloads('session.leave')).toEqual([]);
    expect(second.payloads('session.join')).toEqual([
      { organizationId: 'org', worldId: 'world', worldVersion: 2, appearance: LOOK },
    ]);
    expect(sockets).toHaveLength(2);
    // The session was forgotten, hence `connecting` and not `reconnecting`; the players of the old
    // snapshot remain until a new one comes.
    expect(state()).toMatchObject({ connection: 'connecting', players: { other: {} } });
  });

  test('the heartbeat measures round trip and traffic; foreign frames do not count', async () => {
    const { socket } = await joined();
    // Frames of an unknown type still count as traffic: 10 in a beat of 5 s make 2 per second. The
    // join frame was counted before the beat began.
    for (let count = 0; count < 10; count++) socket.say('something.new', {});
    for (const text of ['{', 'null', '{"type":"pong","version":"0"}']) socket.on.onMessage(text);
    vi.advanceTimersByTime(5040);
    // The ping left at 5000 ms and its `sentAt` is echoed at 5040, which makes the round trip 40.
    socket.say('pong', socket.payloads('ping')[0] ?? {});
    expect(state()).toMatchObject({ rtt: 40, messagesPerSecond: 2 });
  });

  test("movement is thinned out and numbered on from the service's count", async () => {
    const { connection, socket } = await joined(41);
    const at = (x: number): MovementState => ({
      position: { x, y: 0, z: 0 },
      rotation: 0,
      floorId: 'ground',
      animation: 'walk',
    });
    // A new position 50 ms after the last sent one is too soon, at 70 ms it passes. The unchanged
    // one is held back at 999 ms and passes at 1000. Held back states use up no sequence number,
    // so 42, 43 and 44 have no gap.
    for (const [pauseMs, x] of [
      [0, 1],
      [50, 2],
      [20, 3],
      [999, 3],
      [1, 3],
    ] as const) {
      vi.advanceTimersByTime(pauseMs);
      connection.movement(at(x));
    }
    expect(socket.payloads('player.movement')).toEqual([
      { ...at(1), sequence: 42 },
      { ...at(3), sequence: 43 },
      { ...at(3), sequence: 44 },
    ]);
  });

  test('the free senders go through the current connection, until it disconnects', async () => {
    const { connection, socket } = await joined();
    socket.say('ai.checkin', { agentId: 'agent', walkMs: 0 });
    expect(closeCheckin('agent')).toBe(true);
    expect(state().checkinVisit).toBeNull();

    // The traffic counters outlive the reset that `disconnect` makes, unlike the session.
    const { messagesIn } = state();
    connection.disconnect();
    expect(sendReaction('wave')).toBe(false);
    expect(socket.sent.map(({ type }) => type)).toEqual([
      'session.join',
      'ai.checkin.close',
      'session.leave',
    ]);
    expect(state()).toMatchObject({ connection: 'offline', session: null, messagesIn });
  });
});

describe('what frames do', () => {
  test('a batch is one update that changes no old object and spawns nobody', async () => {
    const { socket } = await joined();
    socket.say('player.spawned', { sessionId: 'third', name: 'Hana', rotation: 0 });
    const before = state().players;
    const subscriber = vi.fn();
    onTestFinished(useLiveStore.subscribe(subscriber));
    const players = ['other', 'third', 'unknown'].map((sessionId) => ({ sessionId, rotation: 2 }));
    socket.say('player.movements', { players });

    expect(subscriber).toHaveBeenCalledOnce();
    // `unknown` is left out although the batch names it, and `third` keeps its name because the
    // movement is merged into the known player.
    expect(state().players).toEqual({ other: players[0], third: { ...players[1], name: 'Hana' } });
    expect(before.third?.rotation).toBe(0);
  });

  test('knocks and guest requests keep the last twenty, a repeated one at the end', async () => {
    const { socket } = await joined();
    // Ids 0 to 20 push out 0, and the repeated 5 moves from its place to the end without pushing
    // out another.
    for (const id of [...Array(21).keys(), 5].map(String)) {
      socket.say('room.knock', { knockId: id });
      socket.say('guest.visit_requested', { visitId: id });
    }
    socket.say('guest.visit_decided', { visitId: '1' });
    const kept = '1 2 3 4 6 7 8 9 10 11 12 13 14 15 16 17 18 19 20 5'.split(' ');
    expect(state().knocks.map(({ knockId }) => knockId)).toEqual(kept);
    expect(state().guestRequests.map(({ visitId }) => visitId)).toEqual(kept.slice(1));
  });

  test('office frames are buffered before they are announced, until the next join', async () => {
    const { socket, events } = await joined();
    const seen: unknown[] = [];
    events.addEventListener('velkari:office', () => seen.push(officeEventBuffer.at(-1)));
    events.addEventListener('velkari:live-joined', () => seen.push(state().connection));
    // These are 101 frames for a buffer of 100, so the one with index 0 is gone from it, while
    // `seen` still has it first.
    for (let index = 0; index <= 100; index++) socket.say('office.arrival', { index });
    expect(officeEventBuffer).toHaveLength(100);
    expect(officeEventBuffer).toEqual(seen.slice(1));

    // Set by hand, so that the `connected` seen by the listener can only come from the second
    // join: the store must change before the event is dispatched.
    useLiveStore.setState({ connection: 'reconnecting' });
    socket.admit();
    expect([officeEventBuffer, seen.at(-1)]).toEqual([[], 'connected']);
  });

  test.each([
    { language: 'en', code: 'ROOM_FULL', error: /^This room is full\.$/ },
    { language: 'ar', code: 'ROOM_FULL', error: /^[\p{Script=Arabic}\s.]+$/u },
    { language: 'ar', code: 'SOMETHING_NEW', error: /^As the service said\.$/ },
  ] as const)('$code in $language', async ({ language, code, error }) => {
    const { socket } = await joined();
    usePreferences.setState({ language });
    onTestFinished(() => void usePreferences.setState({ language: 'en' }));
    socket.say('server.warning', { code, message: 'As the service said.' });
    expect(state()).toMatchObject({ connection: 'connected', error: expect.stringMatching(error) });
  });
});
