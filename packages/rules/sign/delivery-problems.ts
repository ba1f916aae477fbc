/*
 * Tells whether a delivery failed and whether its reason allows another try: a missing reason
 * still counts as a problem, but not as retryable.
 */
import type { DeliveryState } from '#contracts/sign/sign.ts';

const RETRYABLE_DELIVERY_REASONS = ['mailbox_full', 'temporary', 'provider'];
const PROBLEM_STATES: readonly DeliveryState[] = ['failed', 'suppressed', 'unavailable'];

export function isDeliveryProblem(state: DeliveryState, reason: string | null): boolean {
  return PROBLEM_STATES.includes(state) && reason !== 'superseded';
}

export function isRetryableReason(reason: string | null): boolean {
  return RETRYABLE_DELIVERY_REASONS.includes(reason ?? '');
}
