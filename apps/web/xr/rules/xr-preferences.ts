import { SNAP_ANGLES } from '#xr/session/movement/turning-rules.ts';
import { WALK_SPEED } from '#xr/session/movement/walking-rules.ts';

export interface XrComfort {
  view: 'first' | 'third';
  smoothLocomotion: boolean;
  turnMode: 'smooth' | 'snap';
  /** Degrees. */
  snapAngle: (typeof SNAP_ANGLES)[number];
  /** Degrees a second at full deflection. */
  smoothTurnSpeed: number;
  vignette: boolean;
  stance: 'standing' | 'seated';
  moveHand: 'left' | 'right';
  /** Metres a second. */
  moveSpeed: number;
  version: 2;
}

export interface XrPreferences {
  comfort: XrComfort;
  quality: 'auto' | 'balanced' | 'performance';
  /** Null leaves the choice to the headset. */
  refreshRate: 72 | 90 | null;
  audio: 'spatial' | 'conference';
  diagnostics: boolean;
  onboarded: boolean;
  theme: 'night' | 'day';
  /** Of the panels only; fades and avatars follow the device's own preference. */
  reduceMotion: boolean;
}

export const XR_PREFERENCE_DEFAULTS: XrPreferences = sanitizeXrPreferences(undefined);

/** Takes anything; a field that is missing or makes no sense gets its default. */
export function sanitizeComfort(input: unknown): XrComfort {
  const given = fieldsOf(input);
  // The turning of a record from before version 2 is not carried over.
  const turning = Number(given.version) >= 2 ? given : {};
  return {
    view: oneOf(given.view, ['first', 'third']),
    smoothLocomotion: given.smoothLocomotion === undefined || Boolean(given.smoothLocomotion),
    turnMode: oneOf(turning.turnMode, ['smooth', 'snap']),
    snapAngle: oneOf(given.snapAngle, SNAP_ANGLES),
    smoothTurnSpeed: within(turning.smoothTurnSpeed, { min: 30, max: 120, usual: 60 }),
    vignette: given.vignette !== false,
    stance: oneOf(given.stance, ['standing', 'seated']),
    moveHand: oneOf(given.moveHand, ['left', 'right']),
    moveSpeed: within(given.moveSpeed, WALK_SPEED),
    version: 2,
  };
}

export function sanitizeXrPreferences(input: unknown): XrPreferences {
  const given = fieldsOf(input);
  return {
    comfort: sanitizeComfort(given.comfort),
    quality: oneOf(given.quality, ['auto', 'balanced', 'performance']),
    refreshRate: oneOf(given.refreshRate, [null, 72, 90]),
    audio: oneOf(given.audio, ['spatial', 'conference']),
    diagnostics: Boolean(given.diagnostics),
    onboarded: Boolean(given.onboarded),
    theme: oneOf(given.theme, ['night', 'day']),
    reduceMotion: Boolean(given.reduceMotion),
  };
}

function fieldsOf(input: unknown): Record<string, unknown> {
  return typeof input === 'object' ? { ...input } : {};
}

/** The first choice is the default. */
function oneOf<const Choice>(value: unknown, choices: readonly [Choice, ...Choice[]]): Choice {
  return choices.find((choice) => choice === value) ?? choices[0];
}

function within(value: unknown, range: { min: number; max: number; usual: number }): number {
  return Math.min(range.max, Math.max(range.min, Number(value) || range.usual));
}
