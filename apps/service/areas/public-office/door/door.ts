/*
 * Lets strangers into a company's public office and shows them out again. `doorAt` turns a slug
 * into a door, which `doorView` and `walkIn` both work on: the view hands out a challenge, and
 * entering must bring it back solved. Both ask `whyClosed`, so what is shown and what is refused
 * follow the same order of reasons. Visits, walk-in records and mutes share the visit's id, and a
 * digest of the browser's mark links one visit to the next.
 */
import { createHash } from 'node:crypto';
import { GuestPolicy } from '#contracts/visitors/guest-policy.ts';
import { leadingZeroBits } from '#contracts/visitors/proof-of-work.ts';
import type {
  OfficeClosedReason,
  OfficeEntry,
  OfficeView,
  WalkInRequest,
} from '#contracts/visitors/public-office-calls.ts';
import { VISITOR_MARK_HEADER } from '#contracts/visitors/visits.ts';
import { logoUrlOf, publicNameOf } from '#service/areas/companies/brand.ts';
import { findCompanyBySlug } from '#service/areas/companies/slugs.ts';
import { allowsGuests } from '#service/areas/guests/guest-links.ts';
import { visitsInside } from '#service/areas/guests/visit-list.ts';
import { beginVisit, endVisit, type StoredVisit, visitsOf } from '#service/areas/guests/visits.ts';
import { isOpenAt } from '#service/areas/public-office/opening-hours.ts';
import { seesVisitors } from '#service/areas/public-office/who-sees-whom.ts';
import { isBanned } from '#service/areas/visitors/bans.ts';
import { staffDeskOf } from '#service/areas/visitors/desk-settings.ts';
import { officeSettingsOf } from '#service/areas/visitors/office-settings.ts';
import {
  isMuted,
  isWalkIn,
  mutedVisitsOf,
  walkInsOf,
} from '#service/areas/visitors/office-visitors.ts';
import { visitorSettingsOf } from '#service/areas/visitors/visitor-settings.ts';
import { worldsOf } from '#service/areas/worlds/worlds.ts';
import { activeMembers } from '#service/directory/members.ts';
import { HOUR_MS, hasPassed, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext, ServiceContext } from '#service/frame/context.ts';
import { conflict, Refusal } from '#service/frame/refusals.ts';
import { digest, randomSecret } from '#service/frame/secrets.ts';
import { defineTokens } from '#service/frame/tokens.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';

/** Some four thousand digests: done before a name is typed. */
const CHALLENGE_BITS = 12;
/**
 * With 60 members who take writing, the first 50 in the order of `activeMembers` can be written
 * to.
 */
const MOST_CHAT_PARTNERS = 50;

/**
 * The record type demands an entry per reason, so a new reason does not compile without one.
 * `walkIn` spreads the pair into `conflict`.
 */
const REFUSALS: Record<OfficeClosedReason, [code: string, message: string]> = {
  unavailable: ['GUESTS_DISABLED', 'This company receives no guests.'],
  paused: ['VISITORS_PAUSED', 'Visitor access is stopped.'],
  hours: ['OFFICE_CLOSED', 'The office is closed.'],
  full: ['OFFICE_FULL', 'The office is full.'],
};

/**
 * The organization is kept with the salt so that a challenge solved for one office does not open
 * another.
 */
const challenges = defineTokens<{ organizationId: string; salt: string }>('office-challenge', {
  lifetimeMs: HOUR_MS,
});

type Door = ReturnType<typeof doorAt>;

/** A company without a public office is not told apart from one that does not exist. */
export function doorAt(service: ServiceContext, slug: string) {
  const owner = findCompanyBySlug(service, slug.toLowerCase());
  const company = { ...service, organizationId: owner?.id ?? '' };
  const settings = officeSettingsOf(company);
  // False when the office is switched off and undefined when its world is not found. The check
  // below covers both, so whoever holds a door has a world.
  const world = settings.enabled && worldsOf(company).find(settings.worldId ?? '');
  if (!owner || !world) throw new Refusal(404, 'OFFICE_NOT_FOUND', 'There is no such office.');
  return { company, owner, settings, world };
}

/** Entering again ends a browser's former visit: that one's place does not close the door to it. */
export function doorView(door: Door, request: Request): OfficeView {
  const { company, owner, settings, world } = door;
  const closedReason = whyClosed(door, latestVisitOf(company, visitorKeyOf(request)));
  // A closed door issues no challenge but still tells the welcome texts and the hours.
  return {
    organizationName: publicNameOf(owner),
    worldName: world.name,
    logoUrl: logoUrlOf(owner),
    welcomeTitle: settings.welcomeTitle,
    welcomeMessage: settings.welcomeMessage,
    hours: settings.hours ?? undefined,
    open: !closedReason,
    closedReason,
    challenge: closedReason ? undefined : newChallenge(company),
  };
}

/**
 * The order matters: the former visit ends before places are counted, a closed door gives its
 * reason before the proof is judged, and a ban is told after the proof has held. A visit begins
 * when nothing has refused.
 */
export function walkIn(door: Door, request: WalkInRequest, sent: Request): OfficeEntry {
  const { company } = door;
  const visitorKey = visitorKeyOf(sent);
  const former = latestVisitOf(company, visitorKey);
  // Its token may have been lost on the way: it must not hold a place against its own visitor.
  if (former) endVisit(company, former, 'ended');
  const reason = whyClosed(door);
  if (reason) throw conflict(...REFUSALS[reason]);
  demandProofOfWork(company, request);
  if (isBanned(company, visitorKey)) {
    throw new Refusal(403, 'VISITOR_BANNED', 'This company is not receiving you.');
  }
  const { visit, token } = beginVisit(company, {
    kind: 'office',
    purpose: 'general_visit',
    displayName: request.name,
    policy: walkInPolicy(door),
  });
  // Saved under the visit's own id, which is how `latestVisitOf` gets from a browser's key to its
  // visit.
  walkInsOf(company).save({ id: visit.id, visitorKey, arrivedAt: visit.createdAt });
  // The mute is saved anew for the new visit, so that it also carries over to a third.
  if (former && staysMuted(company, former)) mutedVisitsOf(company).save({ id: visit.id });
  if (door.settings.arrivalNotifications) announceArrival(company, request.name);
  return { token, expiresAt: visit.policy.validity.expiresAt };
}

/** When the public office is switched off or moves. At closing time, who is inside may stay. */
export function showOutOfClosedOffice(company: CompanyContext): void {
  const { enabled, worldId } = officeSettingsOf(company);
  for (const visit of visitsOf(company).where({ status: 'active' })) {
    // A visit keeps the world it was admitted to, so moving the office to another world ends it
    // just as switching off does.
    const isWelcome = enabled && visit.policy.scope.worldId === worldId;
    // Guests who did not walk in stay, whatever becomes of the public office.
    if (!isWelcome && isWalkIn(company, visit.id)) endVisit(company, visit, 'revoked');
  }
}

/** Every caller has this machine's address, and the kind of browser is shared by thousands. */
function visitorKeyOf({ headers }: Request): string {
  // A request without a mark, or with an empty one, gets a key of its own, so that strangers
  // without marks do not share one former visit or one ban.
  return digest(headers.get(VISITOR_MARK_HEADER) || randomSecret());
}

function latestVisitOf(company: CompanyContext, visitorKey: string): StoredVisit | undefined {
  // Takes the last match as the latest, and so leans on records coming back in the order of
  // arrival.
  const latest = walkInsOf(company).where({ visitorKey }).at(-1);
  return latest && visitsOf(company).find(latest.id);
}

/** Going out and coming in again ends no mute before the muted visit's time is over. */
function staysMuted(company: CompanyContext, { id, policy }: StoredVisit): boolean {
  // Looks at when the visit would have run out and not at whether it has ended, because `walkIn`
  // ends it before asking.
  return isMuted(company, id) && !hasPassed(company.clock, policy.validity.expiresAt);
}

function whyClosed(
  { company, settings, world }: Door,
  former?: StoredVisit,
): OfficeClosedReason | undefined {
  // The first reason that holds is the one told, so a stopped office that is also full says
  // `paused`.
  const { emergencyDisabledAt, officeVisitorsEnabled } = visitorSettingsOf(company);
  if (!allowsGuests(company)) return 'unavailable';
  if (emergencyDisabledAt || !officeVisitorsEnabled) return 'paused';
  if (!isOpenAt(settings.hours, company.clock.now())) return 'hours';
  // Guests of a meeting take no place, but other guests in the same world do. With a maximum of 1
  // and one visitor inside, a stranger finds 1 >= 1 and the door full, while that visitor's own
  // browser finds 0. No maximum is never full.
  const inside = visitsInside(company).filter(
    ({ id, kind, policy }) =>
      kind !== 'meeting' && policy.scope.worldId === world.id && id !== former?.id,
  );
  return inside.length >= (settings.maxConcurrent ?? Infinity) ? 'full' : undefined;
}

function newChallenge(company: CompanyContext) {
  const salt = randomSecret();
  // The salt is kept on this side too, so the proof is checked against the salt that was issued
  // and not one that the caller sends.
  const id = challenges.issue(company, { organizationId: company.organizationId, salt });
  return { id, salt, bits: CHALLENGE_BITS };
}

function demandProofOfWork(company: CompanyContext, { challenge, website }: WalkInRequest): void {
  // Taking makes a challenge good for one entry. The tests show that a refused try leaves it
  // usable.
  const given = challenges.take(company, challenge.id);
  // For an unknown or expired challenge `given` is undefined: something is still hashed, but the
  // organization does not match. A digest that starts with hex 000 has the 12 zero bits, one with
  // 001 has 11 and fails.
  const proof = createHash('sha256').update(`${given?.salt}:${challenge.nonce}`).digest();
  const isSolved =
    given?.organizationId === company.organizationId && leadingZeroBits(proof) >= CHALLENGE_BITS;
  // A filled-in `website` is refused with the same words as a wrong solution.
  if (!isSolved || website)
    throw new Refusal(403, 'CHALLENGE_FAILED', 'Please try entering again.');
}

/** They have no host and no meetings, and may write to the staff who take writing. */
function walkInPolicy({ company, settings, world }: Door): GuestPolicy {
  // Both are needed: a visible desk that takes no text is left out, and so is a hidden one that
  // would.
  const writers = activeMembers(company).filter(({ accountId }) => {
    const { visibleToVisitors, text } = staffDeskOf(company, accountId);
    return visibleToVisitors && text;
  });
  const { allowFloors, roomIds, zoneIds } = settings;
  return GuestPolicy.parse({
    preset: 'custom',
    scope: { worldId: world.id },
    chat: { members: writers.slice(0, MOST_CHAT_PARTNERS).map(({ id }) => id) },
    meetings: {},
    world: { spatialPresence: true, interact: true, moveBetweenAllowedFloors: allowFloors },
    // Being admitted sets the real end.
    validity: { expiresAt: timestamp(company.clock) },
    visitor: { roomIds, zoneIds },
  });
}

function announceArrival(company: CompanyContext, name: string): void {
  // Who is told is settled now, but the message waits for the commit, so an entry that is rolled
  // back is not announced.
  const told = liveChannelOf(company)
    .sessions(company.organizationId)
    .filter(({ state }) => state.actorType === 'human' && seesVisitors(company, state.actorId));
  company.store.afterCommit(() => {
    for (const session of told) session.send('office.arrival', { name });
  });
}
