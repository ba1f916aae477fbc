import { clamp } from '#rules/office/geometry/plane.ts';
import {
  cappedTier,
  higherTier,
  lowerTier,
  percentile,
  type QualityTier,
} from '#world/state/quality-tiers.ts';

export interface QualityState {
  tier: QualityTier;
  /** Divides the resolution: larger means fewer pixels. */
  scale: number;
}

const DEFAULT_OPTIONS = {
  windowMs: 4000,
  slowMs: 34,
  fastMs: 14,
  slowWindows: 3,
  fastWindows: 6,
  cooldownMs: 8000,
};
const SCALE = { least: 1, most: 1.5, step: 0.15 };
/** A longer frame is a stall, which says nothing about what the machine can draw. */
const LONGEST_FRAME_MS = 1000;

export type AdaptiveOptions = typeof DEFAULT_OPTIONS;

/** Steps resolution and tier down while frames are slow, and back up while they are fast. */
export class AdaptiveQuality {
  readonly #ceiling: QualityTier;
  readonly #options: AdaptiveOptions;
  readonly #samples: number[] = [];
  #state: QualityState;
  #windowStart: number | undefined;
  #slowWindows = 0;
  #fastWindows = 0;
  #cooldownUntil = 0;

  constructor(ceiling: QualityTier, options: Partial<AdaptiveOptions> = {}) {
    this.#ceiling = ceiling;
    this.#options = { ...DEFAULT_OPTIONS, ...options };
    this.#state = { tier: ceiling, scale: SCALE.least };
  }

  get state(): Readonly<QualityState> {
    return this.#state;
  }

  /** True when the state changed. */
  frame(frameMs: number, nowMs: number, visible: boolean): boolean {
    if (!(visible && frameMs > 0 && frameMs <= LONGEST_FRAME_MS)) {
      this.#restartWindow(nowMs);
      return false;
    }
    this.#windowStart ??= nowMs;
    this.#samples.push(frameMs);
    if (nowMs - this.#windowStart < this.#options.windowMs) return false;

    // One hitch in a window does not count.
    const windowFrameMs = percentile(this.#samples, 95);
    this.#restartWindow(nowMs);
    return nowMs >= this.#cooldownUntil && this.#judge(windowFrameMs, nowMs);
  }

  /** True when the state changed. Returning to the charger raises nothing by itself. */
  setOnBattery(onBattery: boolean): boolean {
    const tier = cappedTier(this.#state.tier, onBattery ? 'medium' : this.#ceiling);
    if (tier === this.#state.tier) return false;
    this.#state = { ...this.#state, tier };
    return true;
  }

  #judge(windowFrameMs: number, nowMs: number): boolean {
    const { slowMs, fastMs, cooldownMs } = this.#options;
    this.#slowWindows = windowFrameMs > slowMs ? this.#slowWindows + 1 : 0;
    this.#fastWindows = windowFrameMs < fastMs ? this.#fastWindows + 1 : 0;
    const next = this.#dueStep();
    if (!next) return false;
    this.#state = next;
    this.#slowWindows = 0;
    this.#fastWindows = 0;
    this.#cooldownUntil = nowMs + cooldownMs;
    return true;
  }

  #dueStep(): QualityState | undefined {
    if (this.#slowWindows >= this.#options.slowWindows) return stepDown(this.#state);
    if (this.#fastWindows >= this.#options.fastWindows) return stepUp(this.#state, this.#ceiling);
    return undefined;
  }

  #restartWindow(nowMs: number): void {
    this.#samples.length = 0;
    this.#windowStart = nowMs;
  }
}

/** Resolution first, in both directions: it is the cheaper lever. */
function stepDown({ tier, scale }: QualityState): QualityState | undefined {
  if (scale < SCALE.most) return { tier, scale: stepped(scale, 1) };
  return tier === 'low' ? undefined : { tier: lowerTier(tier), scale: stepped(SCALE.least, 1) };
}

function stepUp({ tier, scale }: QualityState, ceiling: QualityTier): QualityState | undefined {
  if (scale > SCALE.least) return { tier, scale: stepped(scale, -1) };
  return tier === ceiling ? undefined : { tier: higherTier(tier), scale: SCALE.least };
}

function stepped(scale: number, steps: number): number {
  return Math.round(clamp(scale + steps * SCALE.step, SCALE.least, SCALE.most) * 100) / 100;
}
