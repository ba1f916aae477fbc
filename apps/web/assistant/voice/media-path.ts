/*
 * Holds the WebRTC connection of one call: the microphone goes out, the voice comes back into an
 * audio element, and events use a data channel. The constructor prepares all of it, whenOpen waits
 * until connection and channel are both usable, and stats reports on them. One abort signal ends
 * everything, and playback trouble reaches the page as a notice in voiceSessionStore.
 */
import { voiceSessionStore } from '#assistant/voice-store.ts';
import { preferredSpeakerId } from '#communications/media/device-preferences.ts';
import { VOICE_EVENT_CHANNEL, type VoiceStats } from '#contracts/assistant/voice.ts';
import { logger } from '#core/kit/logger.ts';
import { CallFailure } from './call-failure.ts';

/**
 * Counts from the call of whenOpen, not from the construction.
 */
const OPENS_WITHIN_MS = 15_000;

/** The connection to the voice provider, and the sound that comes back. It closes with `signal`. */
export class MediaPath {
  readonly peer = new RTCPeerConnection();
  readonly channel: RTCDataChannel;
  readonly #audio = Object.assign(new Audio(), { autoplay: true });
  readonly #signal: AbortSignal;
  #audioState: VoiceStats['audio'] = 'none';

  constructor(microphone: MediaStream, signal: AbortSignal) {
    this.#signal = signal;
    // Closes the connection and the sound only. The microphone's tracks keep running and are for
    // whoever opened them to stop.
    signal.addEventListener('abort', () => {
      this.peer.close();
      this.#audio.pause();
      this.#audio.srcObject = null;
    });
    const speakerId = preferredSpeakerId();
    // A speaker that is gone leaves the sound on the default one. Where the browser has no
    // setSinkId, the optional call skips the catch as well.
    if (speakerId) {
      this.#audio
        .setSinkId?.(speakerId)
        .catch((failure) => logger.debug('No such speaker', failure));
    }
    // Tracks and channel are added before any offer can be made from this peer, so that the offer
    // describes both.
    for (const track of microphone.getAudioTracks()) this.peer.addTrack(track, microphone);
    this.channel = this.peer.createDataChannel(VOICE_EVENT_CHANNEL);
    this.peer.addEventListener('track', (event) => void this.#play(event), { signal });
  }

  get isBroken(): boolean {
    // "disconnected" is left out, because such a connection can still recover by itself.
    return ['failed', 'closed'].includes(this.peer.connectionState);
  }

  /** Fails when the connection does, after a while, and when the call ends. */
  whenOpen(): Promise<void> {
    const signal = this.#signal;
    // Aborting this removes the timer and all three listeners at once, however the promise
    // settles.
    const wait = new AbortController();
    return new Promise<void>((resolve, reject) => {
      const giveUp = () => {
        console.warn('[ailune-voice] media path did not open', this.#states());
        reject(new CallFailure('VOICE_CONNECT_FAILED'));
      };
      const check = () => {
        const isConnected = this.peer.connectionState === 'connected';
        // The abort has to be looked at first. It also closes the peer, so with isBroken ahead of
        // it a call that was ended would count as VOICE_CONNECT_FAILED.
        if (signal.aborted) reject(signal.reason);
        else if (this.isBroken) giveUp();
        else if (isConnected && this.channel.readyState === 'open') resolve();
      };
      const timer = setTimeout(giveUp, OPENS_WITHIN_MS);
      wait.signal.addEventListener('abort', () => clearTimeout(timer));
      this.peer.addEventListener('connectionstatechange', check, { signal: wait.signal });
      this.channel.addEventListener('open', check, { signal: wait.signal });
      signal.addEventListener('abort', check, { signal: wait.signal });
      // The state may have been reached before the listeners were added, and then no event would
      // come.
      check();
    }).finally(() => wait.abort());
  }

  async stats() {
    // If the browser gives no report, the sums are 0 and the states are still returned.
    const report = await this.peer.getStats().catch(() => new Map());
    // Adds a field over all audio entries of a type: two with 1200 and 800 bytes give 2000. An
    // entry without the field counts as 0.
    const sum = (type: string, field: string): number =>
      [...report.values()]
        .filter((entry) => entry.type === type && entry.kind === 'audio')
        .reduce((total, entry) => total + (entry[field] ?? 0), 0);
    return {
      ...this.#states(),
      sent: sum('outbound-rtp', 'bytesSent'),
      recv: sum('inbound-rtp', 'bytesReceived'),
      audio: this.#audioState,
    };
  }

  #states() {
    const { iceConnectionState: ice, connectionState: conn } = this.peer;
    return { ice, conn, dc: this.channel.readyState };
  }

  async #play({ streams, track }: RTCTrackEvent): Promise<void> {
    // A track can arrive without a stream, and the audio element needs one.
    this.#audio.srcObject = streams[0] ?? new MediaStream([track]);
    this.#audioState = await this.#audio.play().then(
      () => 'playing' as const,
      () => 'blocked' as const,
    );
    // The call may have ended while play was pending, and pausing rejects it. Without this check a
    // finished call would get a notice about blocked audio.
    if (this.#signal.aborted) return;
    // Sound that plays clears only its own notice, so one about the microphone stays.
    if (this.#audioState === 'blocked') voiceSessionStore.setState({ notice: 'AUDIO_BLOCKED' });
    else if (voiceSessionStore.getState().notice === 'AUDIO_BLOCKED') {
      voiceSessionStore.setState({ notice: null });
    }
  }
}
