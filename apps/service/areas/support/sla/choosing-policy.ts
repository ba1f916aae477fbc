/*
 * Decides which SLA policy a ticket has and turns a policy's id into the targets its clock runs
 * on. firstPolicy serves new tickets and policyAfter changed ones. Both compare the ticket's
 * policy with the one that priority and queue would give, since no flag records that somebody
 * chose it.
 */
import type { SupportTicket } from '#contracts/support/tickets.ts';
import type { SlaTargets } from '#service/areas/support/business-hours.ts';
import { businessHoursOf, IN_USE, queuesOf, slasOf } from '#service/areas/support/setup-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';

type Placed = Pick<SupportTicket, 'priority' | 'queueId' | 'slaId'>;

/** The policy of a new ticket. One that a routing rule chose stands. */
export function firstPolicy(company: CompanyContext, ticket: Placed): string | null {
  // The first general policy does not count as chosen. An urgent ticket that arrives with the
  // company's default still gets the policy for urgent.
  const isChosen = ticket.slaId && ticket.slaId !== generalPolicies(company, ticket)[0]?.id;
  return isChosen ? ticket.slaId : usualPolicy(company, ticket);
}

/** The policy follows priority and queue, unless somebody chose it. */
export function policyAfter(company: CompanyContext, before: Placed, after: Placed): string | null {
  const hasMoved = before.priority !== after.priority || before.queueId !== after.queueId;
  // A null policy counts as chosen too, if the usual one is not null. The usual policy is worked
  // out from today's records, not from those of the time it was given.
  const follows =
    hasMoved && after.slaId === before.slaId && before.slaId === usualPolicy(company, before);
  return follows ? usualPolicy(company, after) : after.slaId;
}

/**
 * Gives null for no policy or an unknown id. An archived policy still counts, since its tickets
 * keep it.
 */
export function targetsOf(company: CompanyContext, slaId: string | null): SlaTargets | null {
  const policy = slaId ? slasOf(company).find(slaId) : undefined;
  if (!policy) return null;
  const { id, responseMinutes, resolutionMinutes, warningPercent, pauseWhenWaiting } = policy;
  const hoursId = policy.useBusinessHours && policy.businessHoursId;
  const hours = (hoursId && businessHoursOf(company).find(hoursId)) || null;
  return { id, responseMinutes, resolutionMinutes, warningPercent, pauseWhenWaiting, hours };
}

/** One for just this priority, else the queue's, else the company's. */
function usualPolicy(company: CompanyContext, ticket: Placed): string | null {
  // General policies are searched first, so the queue's own policy for this priority beats another
  // one. As a fallback, one meant for a different priority is passed over.
  const general = generalPolicies(company, ticket);
  const policy =
    [...general, ...slasOf(company).where(IN_USE)].find(
      ({ priority }) => priority === ticket.priority,
    ) ?? general.find(({ priority }) => priority === null);
  return policy?.id ?? null;
}

/**
 * The queue's policy before the company's. One that is both appears twice, which does no harm to a
 * search for the first match.
 */
function generalPolicies(company: CompanyContext, { queueId }: Placed) {
  const queue = queueId ? queuesOf(company).find(queueId) : undefined;
  const policies = slasOf(company).where(IN_USE);
  return [
    ...policies.filter(({ id }) => id === queue?.defaultSlaId),
    ...policies.filter(({ isDefault }) => isDefault),
  ];
}
