import { clamp } from '#rules/office/geometry/plane.ts';

/** Of panels, in seconds. */
export const PANEL_DURATIONS = {
  /** The highlight under a pointer. */
  small: 0.15,
  open: 0.2,
  close: 0.15,
  /** Gliding to a new place. */
  recenter: 0.25,
} as const;

export function easeOutCubic(t: number): number {
  return 1 - (1 - clamp(t, 0, 1)) ** 3;
}
