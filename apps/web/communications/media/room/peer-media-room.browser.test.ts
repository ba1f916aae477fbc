/*
 * Runs PeerMediaRoom on the browser's real peer connections while a stubbed socket plays the
 * service. The helper enter() joins a room with nobody else in it and gives back what the room
 * sent, with functions that feed it service messages. One test counts outgoing connections when
 * the choice of listeners narrows; the other sends an audio offer and looks at which tracks the
 * room hands out.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { receivedTracks } from '#communications/media/media-room.ts';
import { ALL_RIGHTS, idleTrack } from '#communications/media/testing/scripted-room.ts';
import type {
  PeerMessage,
  PeerRoomState,
  SignallingMessage,
} from '#contracts/communications/media-signalling.ts';
import { PeerMediaRoom } from './peer-media-room.ts';

const ALONE = { identity: 'me', name: '', permissions: ALL_RIGHTS, others: [], feeds: [] };

/** A room whose service says only what the test makes it say. */
async function enter() {
  const sent: PeerMessage[] = [];
  const socket = {
    readyState: WebSocket.OPEN,
    send: (text: string) => sent.push(JSON.parse(text)),
    close() {},
    onmessage(_event: { data: string }) {},
  };
  // The room's link builds its own socket, so the construct trap hands it this one. Static reads
  // such as WebSocket.OPEN still reach the real class, and the link compares with that value
  // before it sends.
  vi.stubGlobal('WebSocket', new Proxy(WebSocket, { construct: () => socket }));
  const say = (message: SignallingMessage) => socket.onmessage({ data: JSON.stringify(message) });
  const room = new PeerMediaRoom({ audience: 'open', onEvent() {} });
  onTestFinished(() => room.disconnect());
  const connected = room.connect({ url: '', token: '' });
  say({ type: 'joined', returnToken: '', room: ALONE });
  await connected;
  const tell = (state: Partial<PeerRoomState>) =>
    say({ type: 'room', room: { ...ALONE, ...state } });
  return { room, sent, say, tell };
}

afterEach(() => void vi.unstubAllGlobals().restoreAllMocks());

test('whoever may listen no longer is cut off at once, whatever the service says', async () => {
  const { room, tell } = await enter();
  await room.publish('camera', idleTrack('video'));
  const offers = vi.spyOn(RTCPeerConnection.prototype, 'addTransceiver');
  const sending = () =>
    offers.mock.contexts.filter((each) => Object(each).signalingState !== 'closed');
  const trackId = room.self.tracks[0]?.id ?? '';
  const feeds = ['ana', 'ben', 'cem'].map((to) => ({ id: to, trackId, from: 'me', to }));
  tell({ feeds });
  expect(sending()).toHaveLength(3);

  room.allowListeners([
    { identity: 'ana', microphoneOnly: false },
    { identity: 'ben', microphoneOnly: true },
  ]);
  // Ben may get the microphone only and Cem is not in the list, so of three camera feeds just
  // Ana's stays open.
  expect(sending()).toHaveLength(1);
  // The service still lists all three feeds; the room must filter them itself, or two would open
  // again.
  tell({ feeds });
  expect(sending()).toHaveLength(1);
});

test.each([
  { source: 'microphone', received: 1 },
  { source: 'camera', received: 0 },
] as const)('sound that comes as a $source counts as $received', async ({ source, received }) => {
  const { room, sent, say, tell } = await enter();
  tell({
    others: [
      { identity: 'ana', name: '', speaking: false, tracks: [{ id: 'one', source, muted: false }] },
    ],
    feeds: [{ id: 'feed', trackId: 'one', from: 'ana', to: 'me' }],
  });
  const sender = new RTCPeerConnection();
  onTestFinished(() => sender.close());
  sender.addTransceiver('audio', { direction: 'sendonly' });
  const { sdp = '' } = await sender.createOffer();
  say({ type: 'signal', feedId: 'feed', signal: { kind: 'offer', sdp } });
  // For the camera the expected count is 0, which would also hold before the offer was handled, so
  // the test first waits for a signal in return.
  await expect.poll(() => sent.some(({ type }) => type === 'signal')).toBe(true);
  expect(receivedTracks(room)).toHaveLength(received);
});
