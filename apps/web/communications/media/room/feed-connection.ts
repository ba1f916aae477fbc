import type { FeedSignal } from '#contracts/communications/media-signalling.ts';
import { logger } from '#core/kit/logger.ts';

interface FeedOwner {
  signal(signal: FeedSignal): void;
  changed(): void;
  failed(): void;
}

/**
 * One end of one feed. A connection for each track costs a few sockets more than one for each
 * person, but it is negotiated once and only by the sender, and ending it is closing it.
 */
export class FeedConnection {
  // Without helper servers: the local service serves one machine.
  readonly #connection = new RTCPeerConnection();
  readonly #owner: FeedOwner;
  #sender: RTCRtpSender | undefined;
  #received: MediaStreamTrack | null = null;

  constructor(owner: FeedOwner) {
    this.#owner = owner;
    this.#connection.onicecandidate = ({ candidate: found }) => {
      if (!found) return;
      owner.signal({ kind: 'candidate', candidate: found.candidate, sdpMid: found.sdpMid });
    };
    this.#connection.ontrack = ({ track }) => {
      this.#received = track;
      owner.changed();
    };
    this.#connection.onconnectionstatechange = () => {
      if (this.#connection.connectionState === 'failed') owner.failed();
      else owner.changed();
    };
  }

  get received(): MediaStreamTrack | null {
    return this.#received;
  }

  get isInterrupted(): boolean {
    return this.#connection.connectionState === 'disconnected';
  }

  /** Makes this the sending end. */
  offer(kind: string, media: MediaStreamTrack | null): void {
    this.#sender = this.#connection.addTransceiver(kind, { direction: 'sendonly' }).sender;
    void this.#negotiate(async () => {
      await this.carry(media);
      await this.#describe('offer');
    });
  }

  /** With null not even silence is sent. */
  async carry(media: MediaStreamTrack | null): Promise<void> {
    await this.#sender?.replaceTrack(media);
  }

  receive(signal: FeedSignal): void {
    void this.#negotiate(async () => {
      if (signal.kind === 'candidate') return this.#connection.addIceCandidate(signal);
      await this.#connection.setRemoteDescription({ type: signal.kind, sdp: signal.sdp });
      if (signal.kind === 'offer') await this.#describe('answer');
    });
  }

  close(): void {
    this.#received?.stop();
    this.#connection.close();
  }

  async #describe(kind: 'offer' | 'answer'): Promise<void> {
    await this.#connection.setLocalDescription();
    this.#owner.signal({ kind, sdp: this.#connection.localDescription?.sdp ?? '' });
  }

  async #negotiate(step: () => Promise<void>): Promise<void> {
    try {
      await step();
    } catch (failure) {
      if (this.#connection.signalingState === 'closed') return;
      logger.warn('A media connection could not be negotiated', failure);
    }
  }
}
