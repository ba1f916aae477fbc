/*
 * Turns the typed strings of a promotion form into a request, with null for what was left empty.
 */
import type { PromotionRequest } from '#contracts/visitors/guest-admin-calls.ts';

export type PromotionDraft = Record<
  'role' | 'email' | 'departmentId' | 'start' | 'end' | 'seat',
  string
>;

/**
 * A schedule needs both times: '09:00' without an end gives null. The address is sent only for
 * somebody who is not verified.
 */
export function promotionRequest(
  draft: PromotionDraft,
  { isVerified }: { isVerified: boolean },
): PromotionRequest {
  const { role, departmentId, start, end } = draft;
  const [label, email] = [draft.seat.trim(), draft.email.trim()];
  return {
    role,
    departmentId: departmentId || null,
    workingSchedule: start && end ? { start, end } : null,
    seat: label ? { label } : null,
    ...(email && !isVerified && { email }),
  };
}
