/*
 * Binds a company's member and invitation routes to functions. In the member routes `:id` is a
 * membership, in the others an invitation.
 */
import { callsIn } from '#contracts/calling/caller.ts';
import type { MemberCalls } from '#contracts/people/member-calls.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

export function membersApi(company: ApiScope) {
  const call = callsIn<MemberCalls>(company);
  return {
    list: call('GET members'),
    // Expects the id of the membership, and wraps the bare role into the body.
    setRole: (membershipId: string, role: string) =>
      call('PUT members/:id/role')(membershipId, { role }),
    remove: call('POST members/:id/remove'),
    invite: call('POST members/invitations'),
    revoke: call('POST members/invitations/:id/revoke'),
    regenerate: call('POST members/invitations/:id/regenerate'),
    link: call('POST members/invitations/:id/link'),
    retryEmail: call('POST members/invitations/:id/retry-email'),
  };
}
