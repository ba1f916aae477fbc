/**
 * Holds the length, count and range limits that the HR schemas apply, free of imports, so using
 * them does not pull in Zod.
 */
export const MAX_HR_NAME_LENGTH = 120;
export const MAX_HR_NOTE_LENGTH = 1000;
export const MAX_SCHEDULE_NAME_LENGTH = 80;
export const MAX_SLOTS_PER_DAY = 4;

export const POLICY_BOUNDS = {
  graceMinutes: { min: 0, max: 120 },
  lateAllowance: { min: 0, max: 31 },
  earlyMinutes: { min: 0, max: 240 },
  correctionDays: { min: 1, max: 31 },
} as const;

export const MIN_CORRECTION_REASON_LENGTH = 3;
