/*
 * Keeps a media room in step with the person's switches, the reasons for privacy, the people the
 * service reports and the grant. Each change is written to a field or to `voiceStore` first;
 * `#reconcile` then gives the whole state to `decideRoom` and opens, closes, waits or rests.
 * `#connection` is the one room in use, and when it fails or drops, `#closeAndRetry` sets a pause
 * and comes back to `#reconcile`. `configure` has to supply a token source before `enable` has an
 * effect, and outcomes land in the store, not in the returned promises.
 */
import type { VoiceGrant } from '#contracts/communications/media.ts';
import type { HearingPerson } from '#contracts/office/live.ts';
import { Latest } from '#core/async/latest.ts';
import { closeBeforeQuit } from '#core/desktop/before-quit.ts';
import { sendVoiceUpdate } from '#core/live/frame-senders.ts';
import { createMediaRoom } from './room/create-media-room.ts';
import { showVideo } from './room/show-video.ts';
import { tolerate } from './tolerate.ts';
import { askMicrophone } from './voice/ask-microphone.ts';
import { OwnVideos } from './voice/own-videos.ts';
import { VoiceConnection } from './voice/voice-connection.ts';
import { isMicrophoneError, voiceErrorCode } from './voice/voice-errors.ts';
import { decideRoom, type RoomDecision } from './voice/voice-room-rules.ts';
import { showVoices, type VideoKind, VOICE_OFF, voiceStore } from './voice/voice-store.ts';

export {
  openVoiceConsent,
  type VoiceState,
  voiceStore,
} from './voice/voice-store.ts';

export const VOICE_RETRY_MS = 15_000;
/**
 * A grant fetched at 0 s serves rooms opened before 240 s; at exactly 240 s `#freshGrant` fetches
 * another.
 */
export const VOICE_GRANT_REUSE_MS = 240_000;

export type VoiceTokenSource = () => Promise<VoiceGrant>;
/** A meeting, here or in another tab, an office event, or a voice call with the assistant. */
export type PrivateReason = 'call' | 'other-tab' | 'event' | 'ailune';

interface EnableOptions {
  /** False is listening only. */
  publish: boolean;
  startMuted?: boolean;
  /** False leaves out the browser's question for the microphone. */
  ask?: boolean;
}

/**
 * Proximity voice. The service says who hears whom; this holds a media room while there is
 * somebody. Every operation changes the state first and waits afterwards, so none overtakes another.
 */
export class SpatialVoice {
  readonly #createRoom: typeof createMediaRoom;
  /**
   * Its signal is checked after the microphone question and after the grant, so an answer that
   * arrives once `disable` has run changes nothing.
   */
  readonly #enabling = new Latest();
  readonly #privateReasons = new Set<PrivateReason>();
  readonly #quit = () => this.disable();
  /**
   * `#close` leaves these running, so a retry can carry them on; `disable` and the start of
   * privacy stop them.
   */
  readonly #ownVideos = new OwnVideos({
    room: () => this.#connection?.inside?.room ?? null,
    changed: () => {
      this.#showVideos();
      this.#settle();
    },
  });
  #source: VoiceTokenSource | null = null;
  /**
   * Null until the first grant and after `disable`. `#freshGrant` compares the object itself to
   * notice that it was replaced while waiting.
   */
  #held: { grant: VoiceGrant; reusableUntil: number } | null = null;
  #connection: VoiceConnection | null = null;
  #people: readonly HearingPerson[] = [];
  /**
   * `undefined` means that the service gave no decision on media, which is not the same as
   * `false`.
   */
  #serverMedia: boolean | undefined;
  /** An older service refuses `sending`; one that decides on media knows it. */
  #serverReadsSending = false;
  #retryAt = 0;
  #retryTimer: ReturnType<typeof setTimeout> | undefined;
  #withdrawFromQuit: (() => void) | undefined;

  constructor(createRoom = createMediaRoom) {
    this.#createRoom = createRoom;
  }

  get available(): boolean {
    return this.#source !== null;
  }

  /** Null when the office is left: voice is switched off. */
  configure(source: VoiceTokenSource | null): void {
    if (!source) void this.disable();
    this.#source = source;
  }

  async enable({ publish, startMuted = false, ask = true }: EnableOptions): Promise<void> {
    const source = this.#source;
    if (!source) return;
    const signal = this.#enabling.begin();
    this.#withdrawFromQuit = closeBeforeQuit(this.#quit);
    // An open room keeps its status; without one, an earlier 'failed' is cleared.
    voiceStore.setState(({ connection }) => ({
      consentOpen: false,
      enabled: true,
      connection: this.#connection ? connection : 'idle',
      muted: !publish || startMuted,
      error: null,
      context: this.#context,
    }));
    void this.#connection?.inside?.microphone.followMuted();
    if (publish && ask && !this.#isPrivate) {
      const error = await askMicrophone();
      if (signal.aborted) return;
      if (error) voiceStore.setState({ muted: true, error });
    }
    await this.#obtainFirstGrant(source, signal);
  }

  /** `muted` and `error` keep their values. */
  async disable(): Promise<void> {
    this.#enabling.cancel();
    this.#withdrawFromQuit?.();
    // Has to read `enabled` before `VOICE_OFF` is written, or the service would not be told.
    if (voiceStore.getState().enabled) sendVoiceUpdate({ enabled: false, private: false });
    this.#held = null;
    this.#people = [];
    this.#serverMedia = undefined;
    this.#retryAt = 0;
    clearTimeout(this.#retryTimer);
    const closed = this.#close();
    voiceStore.setState(VOICE_OFF);
    // With `enabled` already false, a `changed` from here announces nothing.
    this.#ownVideos.stopAll();
    await closed;
  }

  async setMuted(muted: boolean): Promise<void> {
    voiceStore.setState({ muted });
    this.announce();
    if (this.#isPrivate) return;
    // Without a room, a refusal would otherwise show only once one is opened; with a room,
    // `followMuted` deals with the microphone.
    if (!muted && !this.#connection) {
      const error = await askMicrophone();
      if (error) return this.#goOnMuted(error);
      if (isMicrophoneError(voiceStore.getState().error)) voiceStore.setState({ error: null });
    }
    this.#reconcile();
    await this.#connection?.inside?.microphone.followMuted();
  }

  setCamera(on: boolean): Promise<void> {
    return this.#setVideo('camera', on);
  }

  setScreen(on: boolean): Promise<void> {
    return this.#setVideo('screen', on);
  }

  /** Voice pauses while any reason is held, and resumes with the service's next word on hearing. */
  async setPrivate(on: boolean, reason: PrivateReason = 'call'): Promise<void> {
    const wasPrivate = this.#isPrivate;
    if (on) this.#privateReasons.add(reason);
    else this.#privateReasons.delete(reason);
    // Only the first reason added and the last removed change anything: with 'call' and 'event'
    // held, ending the call stops here. Reasons are recorded even while voice is off, for `enable`
    // to read.
    if (this.#isPrivate === wasPrivate || !voiceStore.getState().enabled) return;
    voiceStore.setState({ context: this.#context });
    const closed = on ? this.#close() : undefined;
    if (on) {
      this.#ownVideos.stopAll();
      // Forgets the people, so the end of privacy alone brings no room back for them.
      this.applyHearing([], false);
    }
    this.#settle();
    await closed;
  }

  /**
   * Replaces the previous list instead of adding to it. In privacy both arguments are overridden,
   * so a message already under way cannot bring anybody back.
   */
  applyHearing(people: readonly HearingPerson[], media?: boolean): void {
    this.#people = this.#isPrivate ? [] : people;
    this.#serverMedia = this.#isPrivate ? false : media;
    showVoices({ hearing: this.#people.map(({ actorId }) => actorId) });
    if (media !== undefined && !this.#serverReadsSending) {
      this.#serverReadsSending = true;
      this.announce();
    }
    // Comes before `#showVideos`, since received pictures are matched to the people stored here.
    this.#connection?.inside?.voices.hear(this.#people);
    this.#showVideos();
    this.#reconcile();
  }

  /** To be called after every join of the live channel too: nothing is queued while it is down. */
  announce(): void {
    if (!voiceStore.getState().enabled) return;
    const sending = this.#serverReadsSending ? { sending: this.#isSending } : {};
    sendVoiceUpdate({ enabled: true, private: this.#isPrivate, ...sending });
  }

  async resumeAudio(): Promise<void> {
    await tolerate('Resuming playback', this.#connection?.inside?.voices.audio.resume());
  }

  /** Without an id, the system's default. */
  setSpeaker(deviceId?: string | null): void {
    this.#connection?.inside?.voices.audio.setSpeaker(deviceId || undefined);
  }

  /** Shows one of the store's `videos`, and gives the way to detach it. */
  attachVideo(id: string, element: HTMLVideoElement): () => void {
    // An own picture does not go through the room, so its preview works without one; a received
    // picture needs the room.
    const own = this.#ownVideos.find(id);
    const room = this.#connection?.inside?.room;
    return room && !own ? room.attachVideo(id, element) : showVideo(own, element);
  }

  get #isPrivate(): boolean {
    return this.#privateReasons.size > 0;
  }

  get #context() {
    return this.#isPrivate ? 'private' : 'spatial';
  }

  get #isSending(): boolean {
    return !voiceStore.getState().muted || this.#ownVideos.videos.length > 0;
  }

  async #obtainFirstGrant(source: VoiceTokenSource, signal: AbortSignal): Promise<void> {
    try {
      const grant = await source();
      if (signal.aborted) return;
      this.#hold(grant);
      this.#retryAt = 0;
      this.#settle();
    } catch (failure) {
      if (signal.aborted) return;
      // `disable` sets the connection to 'idle' before its first `await`, so 'failed' has to be
      // written after this call.
      void this.disable();
      voiceStore.setState({ connection: 'failed', error: voiceErrorCode(failure) });
    }
  }

  async #freshGrant(): Promise<VoiceGrant> {
    const held = this.#held;
    if (!held || !this.#source) throw new Error('Voice is switched off.');
    if (Date.now() < held.reusableUntil) return held.grant;
    const grant = await this.#source();
    // If voice was switched off meanwhile, the grant goes to the caller but is not stored, or
    // `hasGrant` would turn true again.
    if (this.#held === held) this.#hold(grant);
    return grant;
  }

  #hold(grant: VoiceGrant): void {
    this.#held = { grant, reusableUntil: Date.now() + VOICE_GRANT_REUSE_MS };
    voiceStore.setState({ media: grant.media ?? VOICE_OFF.media });
  }

  async #setVideo(kind: VideoKind, on: boolean): Promise<void> {
    const { enabled, media } = voiceStore.getState();
    if (!enabled) return;
    // Switching off is not checked. With the camera allowed, privacy gives 'huddle_required';
    // without the right it is 'camera_not_allowed', in privacy too.
    if (on && (this.#isPrivate || !media[kind])) {
      voiceStore.setState({ mediaError: media[kind] ? 'huddle_required' : `${kind}_not_allowed` });
      return;
    }
    voiceStore.setState({ mediaError: null });
    if (on) await this.#ownVideos.start(kind);
    else this.#ownVideos.stop(kind);
  }

  #showVideos(): void {
    const own = this.#ownVideos;
    const sent = { camera: own.has('camera'), screen: own.has('screen') };
    const { camera, screen } = voiceStore.getState();
    if (camera !== sent.camera || screen !== sent.screen) voiceStore.setState(sent);
    showVoices({ videos: [...own.videos, ...(this.#connection?.inside?.voices.videos ?? [])] });
  }

  #goOnMuted(error: string): void {
    voiceStore.setState({ muted: true, error });
    this.#settle();
  }

  #settle(): void {
    this.announce();
    this.#reconcile();
  }

  #reconcile(): RoomDecision {
    const { enabled, connection } = voiceStore.getState();
    const retryInMs = this.#retryAt - Date.now();
    const decision = decideRoom({
      enabled,
      isPrivate: this.#isPrivate,
      hasGrant: this.#held !== null,
      hearsSomebody: this.#people.length > 0,
      isSending: this.#isSending,
      serverMedia: this.#serverMedia,
      hasRoom: this.#connection !== null,
      retryInMs,
    });
    // At most one retry is pending. A 15 s pause looked at again after 4 s restarts the timer with
    // 11 s.
    clearTimeout(this.#retryTimer);
    if (decision === 'open') void this.#open();
    else if (decision === 'close') void this.#close();
    else if (decision === 'wait') this.#retryTimer = setTimeout(() => this.#reconcile(), retryInMs);
    else if (decision === 'rest' && connection === 'reconnecting') {
      // 'reconnecting' promises another attempt, and at rest none is coming.
      voiceStore.setState({ connection: 'idle' });
    }
    return decision;
  }

  async #open(): Promise<void> {
    const connection = new VoiceConnection({
      createRoom: this.#createRoom,
      ownVideos: this.#ownVideos,
      grant: () => this.#freshGrant(),
      people: () => this.#people,
      changed: () => this.#showVideos(),
      microphoneFailed: (failure) => this.#goOnMuted(voiceErrorCode(failure)),
      dropped: () => {
        // 'wait' means that a retry is due. Otherwise the pause is lifted, so that somebody who
        // comes up 3 s later does not wait the remaining 12 s.
        if (this.#closeAndRetry() === 'wait') voiceStore.setState({ connection: 'reconnecting' });
        else this.#retryAt = 0;
      },
    });
    // Set before the first `await`, so a `#reconcile` during the join already sees `hasRoom` as
    // true.
    this.#connection = connection;
    try {
      await connection.open();
    } catch (failure) {
      // A connection that was closed or replaced may fail for that very reason, and its error is
      // no news.
      if (this.#connection !== connection) return;
      this.#closeAndRetry();
      voiceStore.setState({ connection: 'failed', error: voiceErrorCode(failure) });
    }
  }

  /** The grant may be what was wrong, so the next attempt fetches another. */
  #closeAndRetry(): RoomDecision {
    void this.#close();
    if (this.#held) this.#held.reusableUntil = 0;
    this.#retryAt = Date.now() + VOICE_RETRY_MS;
    return this.#reconcile();
  }

  async #close(): Promise<void> {
    const closed = this.#connection?.close();
    // Cleared before the wait, so a new room can open while the old one is still going away.
    this.#connection = null;
    voiceStore.setState({ connection: 'idle', speaking: {}, needsAudioGesture: false });
    this.#showVideos();
    await closed;
  }
}

export const spatialVoice = new SpatialVoice();
