/*
 * Plays one person over two sockets: a live one for joining and moving, and a media one if the
 * order has a voice. `enter` opens the first and builds the walker from the server's answer,
 * `joinVoice` may then add the second, and `step` sends one movement per call. News of who can be
 * heard comes in on the live socket and goes out as wishes on the media socket.
 */
import { once } from 'node:events';
import { WebSocket } from 'ws';
import type { VoiceGrant } from '#contracts/communications/media.ts';
import type { PeerWishes } from '#contracts/communications/media-signalling.ts';
import {
  BATCH_PROTOCOL,
  type HearingPerson,
  LIVE_PROTOCOL,
  type LiveTicket,
  type PlayerState,
  type ServerFrame,
} from '#contracts/office/live.ts';
import { writeFrame } from '#core/live/frames.ts';

export const HALL = { width: 30, depth: 20 };
export const STEP_MS = 1000 / 15;
/**
 * At 15 steps a second this makes 1.5 metres a second.
 */
const STEP_M = 0.1;
const LOOK = { characterId: 'velkari-v1', appearanceVersion: 1, presetId: 'business' };

export interface WalkerOrder {
  origin: string;
  office: { organizationId: string; worldId: string };
  ticket: LiveTicket;
  voice?: { grant: VoiceGrant; talks: boolean };
}

/** Sends what a page sends while its person crosses the hall, and does nothing else. */
export class Walker {
  readonly live: WebSocket;
  readonly #order: WalkerOrder;
  readonly #self: PlayerState;
  #heading: number;
  #media: WebSocket | undefined;

  static async enter(order: WalkerOrder, heading: number): Promise<Walker> {
    const { origin, office, ticket } = order;
    const protocols = [LIVE_PROTOCOL, ticket.ticket, BATCH_PROTOCOL];
    const live = new WebSocket(new URL(ticket.socketPath, origin), protocols);
    await once(live, 'open');
    const { worldVersion } = ticket;
    live.send(writeFrame('session.join', { ...office, worldVersion, appearance: LOOK }));
    // The first message is taken for the answer to the join; anything but `session.joined` ends
    // the attempt.
    const answer: ServerFrame = JSON.parse(String((await once(live, 'message'))[0]));
    if (answer.type !== 'session.joined') throw new Error(JSON.stringify(answer));
    return new Walker(order, live, answer.payload.snapshot.self, heading);
  }

  constructor(order: WalkerOrder, live: WebSocket, self: PlayerState, heading: number) {
    this.#order = order;
    this.live = live;
    this.#self = self;
    this.#heading = heading;
  }

  get isCutOff(): boolean {
    // Without a voice `#media` is undefined and does not count; a socket that is still connecting
    // does count as cut off.
    return [this.live, this.#media].some((socket) => socket && socket.readyState !== socket.OPEN);
  }

  async joinVoice(): Promise<void> {
    if (!this.#order.voice) return;
    const { grant, talks } = this.#order.voice;
    const media = new WebSocket(grant.url);
    this.#media = media;
    await once(media, 'open');
    // Joins with nobody to hear; the people follow with each `voice.hearing`.
    media.send(JSON.stringify({ type: 'join', token: grant.token, wishes: this.#wishes([]) }));
    this.live.send(writeFrame('voice.update', { enabled: true, private: false, sending: talks }));
    this.live.on('message', (data: Buffer) => {
      // Looking for the type in the first 32 bytes spares parsing the other frames.
      if (!data.subarray(0, 32).includes('voice.hearing')) return;
      const wishes = this.#wishes(JSON.parse(String(data)).payload.people);
      media.send(JSON.stringify({ type: 'wishes', wishes }));
    });
  }

  /** The rotation carries `mark` to whoever sees the step. */
  step(sequence: number, mark: number): void {
    const { position, floorId } = this.#self;
    const x = position.x + Math.sin(this.#heading) * STEP_M;
    const z = position.z + Math.cos(this.#heading) * STEP_M;
    // A step past the margin is not taken, but turns the heading as a wall would: from x 13.95 at
    // heading π/2 the next x is 14.05, above 30 / 2 - 1 = 14, so x stays and the following step
    // leads to 13.85. The movement is sent all the same, with the old position.
    if (Math.abs(x) > HALL.width / 2 - 1) this.#heading = -this.#heading;
    else if (Math.abs(z) > HALL.depth / 2 - 1) this.#heading = Math.PI - this.#heading;
    else Object.assign(position, { x, z });
    const movement = { position, floorId, rotation: mark, animation: 'walk', sequence };
    this.live.send(writeFrame('player.movement', movement));
  }

  #wishes(people: readonly HearingPerson[]): PeerWishes {
    const talks = this.#order.voice?.talks ?? false;
    const choice = people.map(({ identity }) => ({ identity, microphoneOnly: false }));
    const microphone = { id: this.#self.actorId, source: 'microphone', muted: false } as const;
    const tracks = talks ? [microphone] : [];
    return { tracks, listeners: choice, listensTo: choice, speaking: talks };
  }
}
