/*
 * Turns the preferred quality into settings for a running session and, in "auto", adjusts them to
 * the measured frame times. Frame lengths gather in a window of two seconds; at its end the state
 * is adapted, applied and published, and the next window starts empty. The viewport scale takes a
 * path of its own: the scaling helper reads it from the state on each XR frame. After start,
 * update has to be called with every frame's length, and dispose gives the quality override back.
 */
import type { WebXRSessionManager } from '@babylonjs/core/XR/webXRSessionManager.js';
import { tolerate } from '#communications/media/tolerate.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { type XrMetrics, xrStore } from '#world/state/xr-store.ts';
import {
  adaptQuality,
  chooseRefreshRate,
  initialQualityState,
  percentile95,
  type QualityState,
  qualityProfile,
  USUAL_RATE,
} from './quality-rules.ts';
import { ViewportScaling } from './viewport-scaling.ts';

type Access = Pick<XrWorldAccess, 'setQualityOverride'>;

/** What only the session knows of the measured values. */
type SessionMetrics = Pick<
  XrMetrics,
  'avatars' | 'mediaStreams' | 'referenceSpace' | 'input' | 'handTracking'
>;

const WINDOW_S = 2;
const LONGEST_FRAME_MS = 250;

const preferences = () => xrStore.getState().preferences;

/** Chooses the quality of an immersive session, adapts it to late frames and reports both. */
export class XrPerformance {
  /**
   * Whoever owns the session replaces this. It is called anew for each report, so it should return
   * the present values.
   */
  extra: () => SessionMetrics = () => ({
    avatars: 0,
    mediaStreams: 0,
    referenceSpace: '',
    input: '',
    handTracking: false,
  });
  readonly #session: WebXRSessionManager;
  readonly #access: Access;
  readonly #scaling: ViewportScaling;
  #profile = qualityProfile(preferences().quality);
  #state = initialQualityState(this.#profile);
  /**
   * What was last handed on, compared with the state so that only differences are set. Empty means
   * that everything has yet to be set.
   */
  #applied: Partial<QualityState> = {};
  #intervals: number[] = [];
  #windowSeconds = 0;

  constructor(session: WebXRSessionManager, access: Access) {
    this.#session = session;
    this.#access = access;
    // Reads the state at each call, as the state object is replaced and not changed in place.
    this.#scaling = new ViewportScaling(session, () => this.#state.viewportScale);
  }

  /** Read once, when the immersive session is prepared. */
  static framebufferScale(): number {
    return qualityProfile(preferences().quality).framebufferScale;
  }

  async start(): Promise<void> {
    // The offered rates are known before any frame, but viewport scaling still counts as not
    // offered here, because only a frame can tell.
    this.#publishRuntime();
    await this.applyRefreshRate();
    this.#apply();
  }

  /** The headset may refuse: then it keeps its rate. */
  async applyRefreshRate(): Promise<void> {
    const rate = chooseRefreshRate(this.#offeredRates(), preferences().refreshRate);
    if (rate === undefined || rate === this.#rate) return;
    await tolerate('Changing the refresh rate', this.#session.updateTargetFrameRate(rate));
  }

  /** After a change of the preferred quality. */
  setProfile(): void {
    this.#profile = qualityProfile(preferences().quality);
    this.#state = initialQualityState(this.#profile);
    // Forgetting what was applied makes the next line set the tier and foveation again, even where
    // the new profile has the same ones.
    this.#applied = {};
    this.#apply();
  }

  update(seconds: number): void {
    const interval = seconds * 1000;
    // A pause of 250 ms or more, such as a long stall, is no measure of the usual pace and would
    // spoil the mean. Its time still counts towards the window, which can therefore end with no
    // intervals at all.
    if (interval > 0 && interval < LONGEST_FRAME_MS) this.#intervals.push(interval);
    this.#windowSeconds += seconds;
    if (this.#windowSeconds >= WINDOW_S) this.#finishWindow();
  }

  dispose(): void {
    this.#scaling.dispose();
    this.#access.setQualityOverride(null);
  }

  get #rate(): number {
    return Math.round(this.#session.currentFrameRate ?? USUAL_RATE);
  }

  #offeredRates(): number[] {
    return Array.from(this.#session.supportedFrameRates ?? [], Math.round);
  }

  #finishWindow(): void {
    const intervals = this.#intervals;
    // A new array, not an emptied one: the old one is still read below.
    this.#intervals = [];
    this.#windowSeconds = 0;
    if (preferences().quality === 'auto') {
      this.#state = adaptQuality(this.#state, this.#profile, { intervals, rate: this.#rate });
    }
    this.#apply();
    // Published again with each window, since the answer about viewport scaling arrives only after
    // start.
    this.#publishRuntime();
    if (intervals.length > 0) this.#publishMetrics(intervals);
  }

  #apply(): void {
    const { tier, foveation } = this.#state;
    // The override is sent whole, and only when the tier changes. A step that touches just the
    // viewport scale leaves the engine's settings alone.
    if (tier !== this.#applied.tier) {
      const plain = { shadows: false, antialiasing: false, renderScale: 1 };
      this.#access.setQualityOverride({ quality: tier, ...plain });
    }
    if (this.#session.isFixedFoveationSupported && foveation !== this.#applied.foveation) {
      this.#session.fixedFoveation = foveation;
    }
    this.#applied = this.#state;
  }

  #publishRuntime(): void {
    const foveation = this.#session.isFixedFoveationSupported;
    const viewportScale = this.#scaling.isOffered ?? false;
    xrStore.setState({
      runtime: { supportedRates: this.#offeredRates(), foveation, viewportScale },
    });
  }

  /** The engine measures the scene for the flat office anyway. */
  #publishMetrics(intervals: readonly number[]): void {
    const { performance: engine } = worldUiStore.getState();
    // The caller makes sure that there is at least one interval, or this would divide by zero.
    // Intervals of 20 ms give a mean of 20 and so 50 frames a second.
    const mean = intervals.reduce((sum, interval) => sum + interval, 0) / intervals.length;
    const metrics: XrMetrics = {
      fps: Math.round(1000 / mean),
      frameMs: engine.frameMs ?? 0,
      p95Ms: Math.round(percentile95(intervals) * 10) / 10,
      drawCalls: engine.drawCalls,
      meshes: engine.meshes,
      triangles: engine.triangles,
      textureMB: engine.textureMemoryMB ?? 0,
      rttMs: useLiveStore.getState().rtt,
      memoryMB: engine.memoryMB,
      refreshRate: this.#rate,
      foveation: this.#session.fixedFoveation,
      viewportScale: this.#state.viewportScale,
      ...this.extra(),
    };
    xrStore.setState({ metrics });
  }
}
