import { randomUUID } from 'node:crypto';
import type { Language } from '#contracts/language.ts';
import type { GuestPolicy } from '#contracts/visitors/guest-policy.ts';
import { GUEST_LINK_VALIDITY_HOURS, type GuestLink } from '#contracts/visitors/guests.ts';
import type { EventRegistration } from '#contracts/visitors/office-events.ts';
import type { VisitorProfileField } from '#contracts/visitors/vocabulary.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { type Clock, HOUR_MS, hasPassed } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { invalid, Refusal } from '#service/frame/refusals.ts';
import { digest, randomSecret } from '#service/frame/secrets.ts';
import { companyCollection } from '#service/store/collection.ts';

export interface StoredGuestLink {
  id: string;
  worldId: string;
  tokenDigest: string;
  displayName?: string | undefined;
  guestEmail?: string | undefined;
  policy: GuestPolicy;
  /** What the visitor is asked for at the door. */
  profileFields?: VisitorProfileField[] | undefined;
  /** The office event that it leads to. */
  eventId?: string | undefined;
  /** On the personal link of somebody who registered for that event, or was invited to it. */
  registrant?: Pick<EventRegistration, 'company' | 'jobTitle' | 'phone'> & { registeredAt: string };
  /** Theirs, as far as it is known. */
  language?: Language | undefined;
  /** The company made this personal link; its holder did not register. */
  isInvitation?: boolean;
  useCount: number;
  lastUsedAt: string | null;
  isRevoked: boolean;
}

export const guestLinksOf = companyCollection<StoredGuestLink>('guest-links', {
  indexes: [['tokenDigest'], ['eventId']],
});

/** Gives its address, this once. The token stands in the fragment, which no log gets to see. */
export function saveNewLink(
  company: CompanyContext,
  details: Omit<StoredGuestLink, 'id' | 'tokenDigest' | 'useCount' | 'lastUsedAt' | 'isRevoked'>,
): { id: string; link: string } {
  const token = randomSecret();
  const { id } = guestLinksOf(company).save({
    ...details,
    id: randomUUID(),
    tokenDigest: digest(token),
    useCount: 0,
    lastUsedAt: null,
    isRevoked: false,
  });
  return { id, link: `${company.origin}/visit#guest=${token}` };
}

const SETTING_ID = 'guests';
const settingsOf = companyCollection<{ id: string; enabled: boolean }>('guest-settings');

/** A company receives nobody until it says so. */
export function allowsGuests(company: CompanyContext): boolean {
  return settingsOf(company).find(SETTING_ID)?.enabled ?? false;
}

export function setAllowsGuests(company: CompanyContext, enabled: boolean): void {
  settingsOf(company).save({ id: SETTING_ID, enabled });
}

export function demandGuestsAllowed(company: CompanyContext): void {
  if (!allowsGuests(company))
    throw new Refusal(403, 'GUESTS_DISABLED', 'This company receives no guests.');
}

/** Of links that members make. An event's links last until it ends. */
export function demandShortValidity({ clock }: CompanyContext, { validity }: GuestPolicy): void {
  const longestMs = Math.max(...GUEST_LINK_VALIDITY_HOURS) * HOUR_MS;
  if (Date.parse(validity.expiresAt) > clock.now() + longestMs)
    throw invalid('expiresAt: a link lasts a week at most');
}

export function linkStatus(link: StoredGuestLink, clock: Clock): GuestLink['status'] {
  const { expiresAt, maxUses } = link.policy.validity;
  if (link.isRevoked) return 'revoked';
  if (maxUses !== null && link.useCount >= maxUses) return 'exhausted';
  return hasPassed(clock, expiresAt) ? 'expired' : 'active';
}

export function linkRow(company: CompanyContext, link: StoredGuestLink): GuestLink {
  const { id, displayName, guestEmail, policy, useCount, lastUsedAt } = link;
  const { hostUserId } = policy.scope;
  return {
    id,
    displayName,
    guestEmail,
    policy,
    useCount,
    lastUsedAt,
    preset: policy.preset,
    hostName: hostUserId && accountsIn(company).get(hostUserId).name,
    maxUses: policy.validity.maxUses,
    expiresAt: policy.validity.expiresAt,
    status: linkStatus(link, company.clock),
  };
}
