/*
 * Describes the calls that list guests, read one and promote one. A promotion answers either with
 * a membership or with an invitation.
 */
import { z } from 'zod';
import { gives, takes } from '#contracts/calls.ts';
import { emailAddress, id, orNull, timeOfDay } from '#contracts/fields.ts';
import { visibleName } from '#contracts/names.ts';
import type { GuestVisit } from './guests.ts';
import { VISIT_STATUSES } from './vocabulary.ts';

/**
 * Type and schema share a name: TypeScript keeps types and values apart, and typeof picks the
 * schema. Only the type is exported; the schema is reached through the table of calls.
 */
export type PromotionRequest = z.output<typeof PromotionRequest>;
const PromotionRequest = z.object({
  role: z.string(),
  departmentId: orNull(id),
  workingSchedule: orNull(z.object({ start: timeOfDay, end: timeOfDay })),
  seat: orNull(z.object({ label: visibleName({ max: 120 }) })),
  /** Where the invitation goes, for a guest without a verified account. */
  email: emailAddress.optional(),
});

export interface PromotionResult {
  mode: 'membership' | 'invitation';
  /**
   * May be null in either mode as far as the type tells, so check it before showing it.
   */
  link: string | null;
}

export const GUEST_ADMIN_CALLS = {
  'GET guests': takes(z.object({ status: z.enum(VISIT_STATUSES).optional() })).gives<{
    items: GuestVisit[];
  }>(),
  'GET guests/:id': gives<GuestVisit>(),
  'POST guests/:id/promote': takes(PromotionRequest).gives<PromotionResult>(),
};

export type GuestAdminCalls = typeof GUEST_ADMIN_CALLS;
