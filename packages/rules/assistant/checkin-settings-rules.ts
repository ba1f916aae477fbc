/*
 * Checks the check-in settings for rules that span several fields.
 */
import type { CheckinRules } from '#contracts/assistant/checkins.ts';

type Rules = Omit<CheckinRules, 'version'>;

/**
 * Times matter only when the timing is fixed; equal ones fail.
 */
export function isTimingValid({ timing, fixedTime, lastCall }: Rules): boolean {
  return timing !== 'fixed' || lastCall > fixedTime;
}

/**
 * Any narrower scope needs at least one person or department.
 */
export function isScopeValid({ scope, people, departments }: Rules): boolean {
  return scope === 'everyone' || people.length + departments.length > 0;
}
