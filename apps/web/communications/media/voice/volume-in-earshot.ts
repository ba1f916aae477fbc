import { clamp } from '#rules/office/geometry/plane.ts';

const FULL_VOLUME_WITHIN_M = 1;
const FAINTEST_FROM_M = 2.2;
const FAINTEST_GAIN = 0.25;
const SMOOTHING = 0.5;

export function voiceGain(distanceM: number): number {
  const faded = (distanceM - FULL_VOLUME_WITHIN_M) / (FAINTEST_FROM_M - FULL_VOLUME_WITHIN_M);
  return 1 - (1 - FAINTEST_GAIN) * clamp(faded, 0, 1);
}

/** One step of the way towards the gain of that distance. */
export function nextVolume(volume: number, distanceM: number): number {
  return clamp(volume + (voiceGain(distanceM) - volume) * SMOOTHING, 0, 1);
}
