/*
 * Gathers what a customer's facts say about agreements: a list of the linked envelopes and the
 * moments when they were sent and completed.
 */
import type { CustomerFacts } from '#contracts/customers/customers.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { momentsOf } from '#service/records/activity.ts';
import { maySee } from './envelope/access.ts';
import { envelopesOf } from './envelopes.ts';

/**
 * Without the right to read agreements the result is empty rather than a refusal.
 */
export function agreementsOfCustomer(caller: MemberContext, customerId: string): CustomerFacts {
  if (!may(caller, 'sign.read')) return {};
  // List and timeline are both built from this one selection, so an envelope that the caller may
  // not see shows in neither. The stored order is reversed.
  const own = envelopesOf(caller)
    .all()
    .filter((one) => one.links.some(({ id }) => id === customerId) && maySee(caller, one))
    .toReversed();
  return {
    agreements: own.map(({ id, title, status, completedAt }) => ({
      id,
      name: title,
      status,
      completed_at: completedAt,
    })),
    timeline: own.flatMap(({ id, title, sentAt, completedAt }) =>
      momentsOf(
        { id, name: title },
        { 'sign_envelope.completed': completedAt, 'sign_envelope.sent': sentAt },
      ),
    ),
  };
}
