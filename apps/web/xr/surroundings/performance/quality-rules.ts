import type { QualityTier } from '#world/state/quality-tiers.ts';
import type { XrPreferences } from '#xr/rules/xr-preferences.ts';

interface QualityProfile {
  /** Pixels of the headset's framebuffer, on each side. */
  framebufferScale: number;
  /** From 0 to 1: how much coarser the edge of the view is drawn. */
  foveation: number;
  tier: QualityTier;
  smallestScale: number;
}

export interface QualityState {
  viewportScale: number;
  foveation: number;
  tier: QualityTier;
  /** How many windows in a row were slow, or fast. */
  slow: number;
  fast: number;
}

interface FrameWindow {
  /** Milliseconds between frames. */
  intervals: readonly number[];
  /** Hertz. */
  rate: number;
}

const XR_QUALITY_PROFILES = {
  performance: { framebufferScale: 0.85, foveation: 1, tier: 'low', smallestScale: 0.6 },
  balanced: { framebufferScale: 1, foveation: 0.5, tier: 'medium', smallestScale: 0.7 },
} as const satisfies Record<string, QualityProfile>;

export const USUAL_RATE = 72;
const LEAST_FRAMES = 20;
const MISSED_FROM_BUDGETS = 1.5;
const SLOW = { p95Budgets: 1.25, missed: 0.05, windows: 2, step: 0.1 };
const FAST = { p95Budgets: 1.08, missed: 0.01, windows: 5, step: 0.05 };

export function qualityProfile(preference: XrPreferences['quality']): QualityProfile {
  return XR_QUALITY_PROFILES[preference === 'performance' ? 'performance' : 'balanced'];
}

export function initialQualityState({ foveation, tier }: QualityProfile): QualityState {
  return { viewportScale: 1, foveation, tier, slow: 0, fast: 0 };
}

/**
 * The quality after one more window of frames. Resolution goes first and comes back by itself;
 * what is taken from the edge of the view and from the office stays away.
 */
export function adaptQuality(
  state: QualityState,
  { smallestScale }: QualityProfile,
  { intervals, rate }: FrameWindow,
): QualityState {
  if (intervals.length < LEAST_FRAMES) return state;
  const budget = 1000 / rate;
  const budgets = percentile95(intervals) / budget;
  const missed = shareOf(intervals, (interval) => interval > MISSED_FROM_BUDGETS * budget);
  const isSlow = budgets > SLOW.p95Budgets || missed > SLOW.missed;
  const isFast = budgets < FAST.p95Budgets && missed < FAST.missed;
  const next = { ...state, slow: isSlow ? state.slow + 1 : 0, fast: isFast ? state.fast + 1 : 0 };

  if (next.slow >= SLOW.windows) return { ...next, slow: 0, ...stepDown(state, smallestScale) };
  if (next.fast < FAST.windows || state.viewportScale >= 1) return next;
  const viewportScale = Math.min(1, hundredths(state.viewportScale + FAST.step));
  return { ...next, fast: 0, viewportScale };
}

function stepDown(state: QualityState, smallestScale: number): Partial<QualityState> {
  const { viewportScale, foveation } = state;
  if (viewportScale > smallestScale) {
    return { viewportScale: Math.max(smallestScale, hundredths(viewportScale - SLOW.step)) };
  }
  return foveation < 1 ? { foveation: 1 } : { tier: 'low' };
}

/** The rate to ask for; nothing where the headset offers no choice. */
export function chooseRefreshRate(
  offered: readonly number[],
  preferred: number | null,
): number | undefined {
  if (preferred !== null && offered.includes(preferred)) return preferred;
  const distance = (rate: number) => Math.abs(rate - USUAL_RATE);
  return [...offered].sort((a, b) => distance(a) - distance(b))[0];
}

export function percentile95(values: readonly number[]): number {
  const sorted = [...values].sort((a, b) => a - b);
  return sorted[Math.min(sorted.length - 1, Math.floor(sorted.length * 0.95))] ?? 0;
}

function shareOf(values: readonly number[], matches: (value: number) => boolean): number {
  return values.filter(matches).length / values.length;
}

function hundredths(value: number): number {
  return Math.round(value * 100) / 100;
}
