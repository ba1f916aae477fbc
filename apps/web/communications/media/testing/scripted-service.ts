/*
 * Replaces the global `WebSocket` for one test, so that the LiveKit client talks to a service
 * played inside the page. A connection to `SCRIPTED_URL` gets a `ScriptedLink`, which decodes the
 * client's requests, passes them to `ScriptedService` to be recorded and answered, and negotiates
 * two peer connections, one for each direction. Answers travel back through `tell` as encoded
 * messages. The service has to be constructed inside a running test and before the client
 * connects, because it installs the replacement and registers its removal there.
 */
import {
  type AddTrackRequest,
  LeaveRequest_Action,
  ParticipantInfo_State,
  SignalRequest,
  SignalResponse,
  SignalTarget,
  TrackInfo,
  TrackSource,
  TrackType,
} from '@livekit/protocol';
import { onTestFinished, vi } from 'vitest';

export const SCRIPTED_URL = 'ws://rooms.invalid';

type Answer = NonNullable<NonNullable<ConstructorParameters<typeof SignalResponse>[0]>['message']>;
type Request = SignalRequest['message'];

const RIGHTS = { canPublish: true, canSubscribe: true, canPublishData: true };
const ACTIVE = ParticipantInfo_State.ACTIVE;
const JOIN: Answer = {
  case: 'join',
  value: {
    room: { sid: 'RM_1', name: 'room' },
    participant: { sid: 'PA_me', identity: 'me', state: ACTIVE, version: 1, permission: RIGHTS },
    serverVersion: '1.9.0',
    serverInfo: { version: '1.9.0', protocol: 15 },
    fastPublish: true,
    enabledPublishCodecs: [{ mime: 'video/VP8' }, { mime: 'audio/opus' }],
  },
};

/** Plays a media-room service to the real library, over real peer connections, for one test. */
export class ScriptedService {
  /** Of every connection so far. */
  readonly requests: Request[] = [];
  /** What the newest connection has asked to publish. */
  tracks: TrackInfo[] = [];
  #link: ScriptedLink | undefined;
  /**
   * Null lets answers out at once; an array collects them until the function from
   * `demandReconnect` runs.
   */
  #held: (() => void)[] | null = null;

  constructor() {
    // Only construction is trapped: constants such as `WebSocket.OPEN` still come from the real
    // class, and other addresses get a real socket.
    const construct = (Real: typeof WebSocket, [url, protocols]: [string, string[]?]) =>
      String(url).startsWith(SCRIPTED_URL) ? this.#accept() : new Real(url, protocols);
    vi.stubGlobal('WebSocket', new Proxy(WebSocket, { construct }));
    onTestFinished(() => {
      vi.unstubAllGlobals();
      this.#link?.dispose();
    });
  }

  /** The kinds of the tracks that the page sends right now. */
  get arriving(): string[] {
    // What the page sends is 'recvonly' at this end. `currentDirection` stays null until
    // negotiation is done, so a track merely announced does not count.
    return (this.#link?.fromPage.getTransceivers() ?? [])
      .filter(({ currentDirection }) => currentDirection === 'recvonly')
      .map(({ receiver }) => receiver.track.kind);
  }

  unpublish(source: TrackSource): void {
    // Entries stay in `tracks` after an unpublish, so a source published twice is there twice and
    // the last one is meant.
    const trackSid = this.tracks.findLast((track) => track.source === source)?.sid;
    this.#link?.tell({ case: 'trackUnpublished', value: { trackSid } });
  }

  close(): void {
    this.#link?.tell({ case: 'leave', value: { action: LeaveRequest_Action.DISCONNECT } });
  }

  /** The page must connect anew, and no track of it is taken until the returned function runs. */
  demandReconnect(): () => void {
    const held: (() => void)[] = [];
    // In place before 'leave' goes out, so that no track of the new connection is answered early.
    this.#held = held;
    this.tracks = [];
    this.#link?.tell({ case: 'leave', value: { action: LeaveRequest_Action.RECONNECT } });
    return () => {
      this.#held = null;
      for (const answer of held) answer();
    };
  }

  /** Somebody named "bob" shares this picture. Gives the way to end the page's subscription. */
  async sendScreen(picture: MediaStreamTrack): Promise<() => Promise<void>> {
    const link = this.#link;
    if (!link) throw new Error('Nobody has connected.');
    const size = { width: 1920, height: 1080 };
    const screen = {
      sid: 'TR_bob',
      type: TrackType.VIDEO,
      source: TrackSource.SCREEN_SHARE,
      ...size,
    };
    const bob = { sid: 'PA_bob', identity: 'bob', state: ACTIVE, version: 1, tracks: [screen] };
    // Names the owner and the track before the offer brings the media that refers to them.
    link.tell({ case: 'update', value: { participants: [bob] } });
    const stream = new MediaStream([picture]);
    const sender = link.toPage.addTrack(picture, stream);
    // The stream's id tells the library whose track it carries.
    const offer = () => link.offer((sdp) => sdp.replaceAll(stream.id, `${bob.sid}|${screen.sid}`));
    await offer();
    return () => {
      // The page learns of the removal only from the next offer.
      link.toPage.removeTrack(sender);
      return offer();
    };
  }

  #accept(): ScriptedLink {
    this.#link?.dispose();
    this.#link = new ScriptedLink((request) => {
      this.requests.push(request);
      if (request.case === 'addTrack') this.#addTrack(request.value);
    });
    return this.#link;
  }

  #addTrack({ cid, type, source, muted, width, height, layers }: AddTrackRequest): void {
    const mimeType = type === TrackType.VIDEO ? 'video/VP8' : 'audio/opus';
    // The request was recorded just before, and the list goes on across reconnects: if the third
    // request adds a track, it becomes 'TR_3'.
    const sid = `TR_${this.requests.length}`;
    const track = new TrackInfo({ sid, type, source, muted, mimeType, width, height, layers });
    this.tracks.push(track);
    // Reads `#link` when it runs, so a held answer goes to the connection that is newest by then.
    const answer = () => this.#link?.tell({ case: 'trackPublished', value: { cid, track } });
    if (this.#held) this.#held.push(answer);
    else answer();
  }
}

/** To the library a WebSocket; behind it, the service's ends of the two peer connections. */
class ScriptedLink extends EventTarget {
  /**
   * The targets are named from the page's side: where the page publishes, this end receives.
   */
  readonly fromPage = this.#connection(SignalTarget.PUBLISHER);
  readonly toPage = this.#connection(SignalTarget.SUBSCRIBER);
  readonly #onRequest: (request: Request) => void;
  readyState: number = WebSocket.CONNECTING;
  /**
   * Runs the steps one after another, so a candidate sent right after an offer waits until that
   * offer has been applied.
   */
  #negotiation = Promise.resolve();
  #offers = 0;

  constructor(onRequest: (request: Request) => void) {
    super();
    this.#onRequest = onRequest;
    // Deferred to a later task, so that the client can attach its handlers after the constructor
    // returns, as with a real socket.
    setTimeout(() => {
      this.readyState = WebSocket.OPEN;
      this.#fire(new Event('open'));
      this.tell(JOIN);
    });
  }

  send(bytes: ArrayBuffer): void {
    const { message } = SignalRequest.fromBinary(new Uint8Array(bytes));
    this.#onRequest(message);
    this.#negotiation = this.#negotiation.then(() => this.#negotiate(message));
  }

  close(): void {
    this.readyState = WebSocket.CLOSED;
    setTimeout(() => this.#fire(new CloseEvent('close', { code: 1000, wasClean: true })));
  }

  tell(message: Answer): void {
    // `slice` copies the bytes into a buffer of exactly their length; a view's own `buffer` may be
    // larger than the message.
    const data = new SignalResponse({ message }).toBinary().slice().buffer;
    if (this.readyState === WebSocket.OPEN) this.#fire(new MessageEvent('message', { data }));
  }

  /**
   * The rewriting touches just the copy that is sent; the local description keeps the real stream
   * id.
   */
  async offer(rewrite: (sdp: string) => string): Promise<void> {
    await this.toPage.setLocalDescription();
    const sdp = rewrite(this.toPage.localDescription?.sdp ?? '');
    this.tell({ case: 'offer', value: { type: 'offer', id: ++this.#offers, sdp } });
  }

  /**
   * Unlike `close`, this fires no 'close' event.
   */
  dispose(): void {
    this.readyState = WebSocket.CLOSED;
    this.fromPage.close();
    this.toPage.close();
  }

  async #negotiate(request: Request): Promise<void> {
    // Asked when the step's turn comes, since the link may have closed while earlier steps ran.
    if (this.readyState !== WebSocket.OPEN) return;
    if (request.case === 'offer') {
      await this.fromPage.setRemoteDescription({ type: 'offer', sdp: request.value.sdp });
      // Without an argument the browser creates the fitting description itself, here an answer to
      // the offer just set.
      await this.fromPage.setLocalDescription();
      const sdp = this.fromPage.localDescription?.sdp;
      this.tell({ case: 'answer', value: { type: 'answer', id: request.value.id, sdp } });
    } else if (request.case === 'answer') {
      await this.toPage.setRemoteDescription({ type: 'answer', sdp: request.value.sdp });
    } else if (request.case === 'trickle') {
      const end = request.value.target === SignalTarget.PUBLISHER ? this.fromPage : this.toPage;
      // One that comes too early is not missed: the service's own candidates are enough.
      if (end.remoteDescription) await end.addIceCandidate(JSON.parse(request.value.candidateInit));
    }
  }

  #connection(target: SignalTarget): RTCPeerConnection {
    const connection = new RTCPeerConnection();
    connection.onicecandidate = ({ candidate }) => {
      const candidateInit = JSON.stringify(candidate);
      // A null candidate only marks the end of gathering and is not passed on.
      if (candidate) this.tell({ case: 'trickle', value: { candidateInit, target } });
    };
    return connection;
  }

  #fire(event: Event): void {
    // Serves both ways of listening: for 'open', the `onopen` property first, then the registered
    // listeners.
    const handler: unknown = Reflect.get(this, `on${event.type}`);
    if (typeof handler === 'function') handler(event);
    this.dispatchEvent(event);
  }
}
