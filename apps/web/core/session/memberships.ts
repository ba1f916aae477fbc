import type { Membership, SignedInUser } from '#contracts/accounts/session.ts';

export function findMembership(me: SignedInUser | null, organizationId: string): Membership | null {
  return me?.memberships.find((each) => each.organizationId === organizationId) ?? null;
}

export function findMembershipBySlug(me: SignedInUser | null, slug: string): Membership | null {
  if (!slug) return null;
  return me?.memberships.find((each) => each.slug === slug) ?? null;
}

/** The company to open without asking: the last one used, or the only one. */
export function preferredOrganization(me: SignedInUser | null): string | null {
  if (!me) return null;
  const last = findMembership(me, me.lastOrganizationId ?? '');
  const only = me.memberships.length === 1 ? me.memberships[0] : null;
  return (last ?? only)?.organizationId ?? null;
}

/** For permissions and modules alike. No permission stands in for another. */
export function holdsAny<Name extends string>(
  held: readonly Name[],
  wanted: readonly NoInfer<Name>[],
): boolean {
  return wanted.some((each) => held.includes(each));
}
