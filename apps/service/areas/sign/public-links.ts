/*
 * Stores public signing links and works out the state that visitors and members see. The stored
 * status is only one part of it: publicLinkState also weighs the dates, the number of envelopes
 * made and whether the template, settings and people still allow an agreement. Links are shared
 * between companies, so callers pass the context of the company that owns the link.
 */
import type { SignFixedRecipient } from '#contracts/sign/requests/envelope-requests.ts';
import type { PublicSigningLink } from '#contracts/sign/sign-enterprise.ts';
import { findMember } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { randomSecret } from '#service/frame/secrets.ts';
import { sharedCollection } from '#service/store/collection.ts';
import { envelopesOf } from './envelopes.ts';
import { signSettings } from './sign-settings.ts';
import { templatesOf } from './templates.ts';

export interface StoredPublicLink
  extends Omit<
    PublicSigningLink,
    'templateName' | 'roleLabel' | 'state' | 'submissions' | 'completed' | 'url'
  > {
  organizationId: string;
  /** The sender of every agreement that it makes. */
  createdBy: string;
  createdAt: string;
  archivedAt: string | null;
  publicRoleId: string;
  fixedRecipients: SignFixedRecipient[];
}

/** Above the companies, because a visitor asks by the slug alone. */
export const publicLinksIn = sharedCollection<StoredPublicLink>('sign-public-links', {
  indexes: [['slug'], ['organizationId', 'createdAt']],
});

export function newSlug(): string {
  return randomSecret().slice(0, 22);
}

export function submissionsOf(company: CompanyContext, link: StoredPublicLink): number {
  // Counts by originId, so whatever makes an agreement from a link must set it to the link's id.
  return envelopesOf(company).count({ originId: link.id });
}

export function publicLinkState(
  company: CompanyContext,
  link: StoredPublicLink,
): PublicSigningLink['state'] {
  // The first match wins: a paused link past its date reads 'paused', and one whose template role
  // or members are gone reads 'archived' even while archivedAt is null.
  if (link.archivedAt || !canMakeAgreements(company, link)) return 'archived';
  if (link.status === 'paused') return 'paused';
  if (link.expiresAt && Date.parse(link.expiresAt) <= company.clock.now()) return 'expired';
  // No limit becomes Infinity and is not reached; with a limit of 40, the fortieth submission
  // makes the link full.
  return submissionsOf(company, link) >= (link.maxSubmissions ?? Infinity) ? 'full' : 'active';
}

function canMakeAgreements(company: CompanyContext, link: StoredPublicLink): boolean {
  const roles = templatesOf(company).find(link.templateId)?.roles ?? [];
  // Fixed recipients without an account yield an empty array, which flatMap drops, so only members
  // are looked up.
  const members = [link.createdBy, ...link.fixedRecipients.flatMap(({ userId }) => userId ?? [])];
  return (
    roles.some(({ id }) => id === link.publicRoleId) &&
    signSettings.of(company).externalSigningEnabled &&
    members.every((accountId) => findMember(company, accountId))
  );
}
