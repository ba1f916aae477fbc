/*
 * Builds memberships and signed-in people for tests, with defaults that a test overrides where it
 * matters.
 */
import type { Membership, SignedInUser } from '#contracts/accounts/session.ts';

export const ACME_ID = '11111111-1111-4111-8111-111111111111';

export function memberOf(changes: Partial<Membership> = {}): Membership {
  // The changes are spread last, so they win; the lists are new on each call.
  return {
    organizationId: ACME_ID,
    name: 'Acme',
    slug: 'acme',
    roles: [],
    permissions: [],
    modules: [],
    onboarded: true,
    ...changes,
  };
}

export function personWith(
  memberships: Membership[],
  lastOrganizationId: string | null = null,
): SignedInUser {
  const user = { id: 'lena', name: 'Lena', email: 'lena@acme.example' };
  return { user, memberships, lastOrganizationId, lastWorldId: null };
}
