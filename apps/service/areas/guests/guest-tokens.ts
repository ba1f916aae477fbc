/*
 * Finds out whom a guest's bearer token stands for, in whichever company holds it: a visit, or a
 * link with which no visit was found. `holderOf` does the search, and the other lookups narrow its
 * answer: to a link, to an open visit, or to a visit that the host has let in. A refusal is thrown
 * on the way, so a caller that gets a value back need not check the status again.
 */
import type { GuestPermission } from '#rules/visitors/guest-permissions.ts';
import { guestCapabilities } from '#rules/visitors/guest-policy-rules.ts';
import { officeEventsOf } from '#service/areas/visitors/office-events.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext, ServiceContext } from '#service/frame/context.ts';
import { bearerOf } from '#service/frame/credentials.ts';
import { conflict, Refusal } from '#service/frame/refusals.ts';
import { digest } from '#service/frame/secrets.ts';
import { allowsGuests, guestLinksOf, linkStatus, type StoredGuestLink } from './guest-links.ts';
import { OPEN_STATUSES, type StoredVisit, visitsOf } from './visits.ts';

// The page forgets a visit on 401, 403 and 404. What may pass again is refused with 409.

interface GuestCall {
  /**
   * No company is known at this point; the token decides which one the request belongs to.
   */
  var: ServiceContext;
  req: { raw: Request };
}

/**
 * `holderOf` gives this or a `Visitor`, and callers tell them apart by the key `link` or `visit`,
 * so neither type may gain the other's key.
 */
export interface LinkHolder {
  company: CompanyContext;
  link: StoredGuestLink;
}

export interface Visitor {
  company: CompanyContext;
  visit: StoredVisit;
}

/**
 * Whom a request's token stands for. A cookie that comes with it gives no right. Who is late for an
 * event, or comes to a cancelled one, is told so, which needs `afterEvent`.
 */
export function holderOf(c: GuestCall, { afterEvent = false } = {}): LinkHolder | Visitor {
  const tokenDigest = digest(bearerOf(c.req.raw) ?? '');
  // The first company that knows the token ends the search. A token of the third company costs six
  // lookups, two for each.
  for (const { id: organizationId } of companiesIn(c.var).all()) {
    const company = { ...c.var, organizationId };
    const [visit] = visitsOf(company).where({ tokenDigest });
    // A visit goes before a link. One that is closed throws here, so the search does not go on to
    // the links.
    if (visit) return { company, visit: stillOpen(visit) };
    const [link] = guestLinksOf(company).where({ tokenDigest });
    if (link) {
      // With `afterEvent`, a link whose event is cancelled or past comes back as it is. An event
      // link that is merely used up is still refused.
      return {
        company,
        link: afterEvent && isOver(company, link) ? link : stillUsable(company, link),
      };
    }
  }
  throw tokenRequired();
}

export function linkHolderOf(c: GuestCall): LinkHolder {
  const holder = holderOf(c);
  if ('visit' in holder) throw conflict('INVALID_TRANSITION', 'This visit has begun already.');
  return holder;
}

/** Waiting or inside. */
export function visitorOf(c: GuestCall): Visitor {
  const holder = holderOf(c);
  if ('link' in holder) throw tokenRequired();
  return holder;
}

/** The door of every route that is for people inside. */
export function admittedVisitorOf(c: GuestCall, needs?: GuestPermission): Visitor {
  const visitor = visitorOf(c);
  // The status is checked before the permission, so somebody still waiting is told to wait,
  // whatever the route needs.
  if (visitor.visit.status !== 'active') {
    throw conflict('GUEST_NOT_ADMITTED', 'The host has not let you in yet.');
  }
  if (needs && !visitAllows(visitor.visit, needs)) throw notPartOfVisit();
  return visitor;
}

/**
 * Reads the policy that the visit itself carries, not the one on its link.
 */
export function visitAllows({ policy }: StoredVisit, capability: GuestPermission): boolean {
  return guestCapabilities(policy).includes(capability);
}

export function notPartOfVisit(): Refusal {
  return new Refusal(403, 'FORBIDDEN', 'Your visit does not allow this.');
}

export function visitDenied(): Refusal {
  return new Refusal(403, 'GUEST_VISIT_DENIED', 'The host declined this visit.');
}

/**
 * A denied visit is picked out first, so that its guest hears of the host's answer and not just
 * that the visit is over.
 */
function stillOpen(visit: StoredVisit): StoredVisit {
  if (visit.status === 'denied') throw visitDenied();
  if (!OPEN_STATUSES.includes(visit.status)) throw expired();
  return visit;
}

function isOver(company: CompanyContext, link: StoredGuestLink): boolean {
  if (!link.eventId) return false;
  const isCancelled = officeEventsOf(company).get(link.eventId).status === 'cancelled';
  return isCancelled || linkStatus(link, company.clock) === 'expired';
}

/**
 * The status goes before the company's switch: an expired link gets 401 even while the company
 * receives no guests, and an active one gets 409 then.
 */
function stillUsable(company: CompanyContext, link: StoredGuestLink): StoredGuestLink {
  const status = linkStatus(link, company.clock);
  if (status === 'exhausted') throw conflict('GUEST_LINK_EXHAUSTED', 'This link is used up.');
  if (status !== 'active') throw expired();
  if (!allowsGuests(company)) throw conflict('GUESTS_DISABLED', 'This company receives no guests.');
  return link;
}

function expired(): Refusal {
  return new Refusal(401, 'GUEST_LINK_EXPIRED', 'This link or visit is over.');
}

function tokenRequired(): Refusal {
  return new Refusal(401, 'GUEST_AUTH_REQUIRED', 'Open the link that your host gave you.');
}
