/*
 * Plays the page's marked voice elements through one shared audio context and gives each the
 * position of its speaker's mouth. A scan matches elements with placed voices. It runs at
 * construction, when direct children of the body come or go, and on a timer while an element still
 * lacks an audio track. Playback blocked by the browser is started again only after `resume` has
 * been called. From then on, a store that begins to ask for a gesture triggers another attempt.
 * `update` moves the ear and the voices, and `dispose` releases them all.
 */
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { spatialVoice, voiceStore } from '#communications/media/spatial-voice.ts';
import { tolerate } from '#communications/media/tolerate.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import type { XrPreferences } from '#xr/rules/xr-preferences.ts';
import { Ear } from './ear.ts';
import { PlacedVoice } from './placed-voice.ts';

const VOICES = 'audio[data-velkari-voice], audio[data-velkari-audio]';
const TRACK_RETRY_MS = 250;
const MOUTH_HEIGHT_M = { standing: 1.6, sitting: 1.2 };

let shared: AudioContext | undefined;

/** One for the page: browsers allow only a few, and one that was closed stays closed. */
function sharedContext(): AudioContext {
  if (!shared || shared.state === 'closed') {
    shared = new AudioContext({ latencyHint: 'interactive' });
  }
  return shared;
}

/** Plays every voice of the page from where its speaker stands. Throws without Web Audio. */
export class SpatialAudioMixer {
  mode: XrPreferences['audio'] = 'spatial';
  readonly #context = sharedContext();
  readonly #ear = new Ear(this.#context);
  readonly #voices = new Map<HTMLAudioElement, PlacedVoice>();
  readonly #newElements = new MutationObserver(() => this.#scan());
  readonly #unsubscribe: readonly (() => void)[];
  #retry: ReturnType<typeof setTimeout> | undefined;
  /**
   * Set by `resume` and not taken back. Before that, `#unblock` returns at once, so store changes
   * ahead of the first gesture start nothing.
   */
  #isAllowed = false;

  constructor() {
    this.#resumeContext();
    // Without `subtree`, only direct children of the body are reported. An element nested deeper
    // triggers no scan, though the query finds it when the next one runs.
    this.#newElements.observe(document.body, { childList: true });
    this.#unsubscribe = [
      voiceStore.subscribe(({ needsAudioGesture }, before) => {
        // Reacts to the change from false to true only. Otherwise any other change in the store
        // would ask for playback again while the flag stays up.
        if (needsAudioGesture && !before.needsAudioGesture) this.#unblock();
      }),
      communicationsPanelStore.subscribe(({ needsAudio }, before) => {
        if (needsAudio && !before.needsAudio) this.#unblock();
      }),
    ];
    this.#scan();
  }

  /** How many voices it plays. */
  get streams(): number {
    return this.#voices.size;
  }

  /** To be called in a gesture of the wearer, which browsers ask for before anything sounds. */
  resume(): void {
    this.#isAllowed = true;
    this.#resumeContext();
    this.#unblock();
  }

  update(head: Vec3, forward: Vec3, up: Vec3, floorId: string): void {
    this.#ear.update(head, forward, up);
    for (const voice of this.#voices.values()) {
      // The mode is read on each update, so a change takes effect with the next one. Outside
      // spatial mode a voice gets no position, just like a speaker who is on another floor.
      voice.update(this.mode === 'spatial' ? mouthOf(voice.actorId, floorId) : undefined);
    }
  }

  dispose(): void {
    // A timer left running would scan after the map was emptied and adopt the voices again.
    clearTimeout(this.#retry);
    this.#newElements.disconnect();
    for (const unsubscribe of this.#unsubscribe) unsubscribe();
    for (const voice of this.#voices.values()) voice.release();
    this.#voices.clear();
    // Suspended rather than closed, because `sharedContext` hands the same context to the next
    // mixer, whose constructor resumes it.
    void tolerate('Suspending the sound', this.#context.suspend());
  }

  #resumeContext(): void {
    if (this.#context.state !== 'running') {
      void tolerate('Resuming the sound', this.#context.resume());
    }
  }

  #unblock(): void {
    if (!this.#isAllowed) return;
    if (voiceStore.getState().needsAudioGesture) void spatialVoice.resumeAudio();
    if (communicationsPanelStore.getState().needsAudio) {
      void tolerate('Resuming the meeting’s sound', meetingMedia.resumeAudio());
    }
    for (const voice of this.#voices.values()) voice.play();
  }

  #scan(): void {
    const elements = new Set(document.querySelectorAll<HTMLAudioElement>(VOICES));
    for (const [element, voice] of this.#voices) {
      // A map may lose its current entry while it is being iterated, so no copy is needed here.
      if (elements.has(element)) continue;
      this.#voices.delete(element);
      voice.release();
    }
    for (const element of elements) {
      if (!this.#voices.has(element)) this.#adopt(element);
    }
  }

  #adopt(element: HTMLAudioElement): void {
    const stream = element.srcObject;
    if (stream instanceof MediaStream && stream.getAudioTracks().length > 0) {
      this.#voices.set(element, new PlacedVoice(this.#context, element, stream));
      return;
    }
    // The stream or its track may come later than the element. All waiting elements share one
    // timer, so several of them lead to a single scan, 250 ms after the last was looked at. This
    // repeats until the track is there or the element is gone.
    clearTimeout(this.#retry);
    this.#retry = setTimeout(() => this.#scan(), TRACK_RETRY_MS);
  }
}

/** Nothing for somebody who is not on that floor of the office. */
function mouthOf(actorId: string, floorId: string): Vec3 | undefined {
  const { players } = useLiveStore.getState();
  for (const sessionId in players) {
    const player = players[sessionId];
    if (player?.actorId !== actorId) continue;
    if (player.floorId !== floorId) return undefined;
    const { x, y, z } = player.position;
    // The height is added to the player's own y: at y 3, somebody sitting speaks from 4.2 and
    // somebody standing from 4.6.
    const height = player.animation === 'sit' ? MOUTH_HEIGHT_M.sitting : MOUTH_HEIGHT_M.standing;
    return { x, y: y + height, z };
  }
  return undefined;
}
