import type { VisitPurpose } from './vocabulary.ts';

const STANDARD_VISIT_MINUTES = 120;

/** `full_day_event` is no purpose: it names the longest visit. */
const DEFAULT_VISIT_MINUTES: Partial<Record<VisitPurpose | 'full_day_event', number>> = {
  general_visit: 120,
  customer: 120,
  sales: 120,
  support: 120,
  interview: 120,
  candidate: 120,
  office_tour: 120,
  event: 240,
  full_day_event: 480,
};

export function defaultVisitMinutes(purpose: VisitPurpose): number {
  return DEFAULT_VISIT_MINUTES[purpose] ?? STANDARD_VISIT_MINUTES;
}

export const EVENT_VISIT_MINUTES = { min: 15, max: 720 };

export const DOORS_OPEN_BEFORE_MS = 1_800_000;

/** A request that nobody answers lapses after this. */
export const REQUESTED_VISIT_KEEP_MS = 28_800_000;

export const LONGEST_EVENT_MS = 604_800_000;
