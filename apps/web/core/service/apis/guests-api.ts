/*
 * Splits guest operations over two scopes: links, their policy and visits go to `live`, while the
 * `guests` records go to `company`. Both parameters have the same type, so the compiler doesn't
 * notice when a caller swaps them.
 */
import { callsIn } from '#contracts/calling/caller.ts';
import type { GuestAdminCalls } from '#contracts/visitors/guest-admin-calls.ts';
import type { GuestCalls } from '#contracts/visitors/guest-calls.ts';
import type { VisitStatus } from '#contracts/visitors/vocabulary.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

export function guestsApi(company: ApiScope, live: ApiScope) {
  const call = callsIn<GuestCalls>(live);
  const administer = callsIn<GuestAdminCalls>(company);
  return {
    policy: call('GET guest-policy'),
    setPolicy: (enabled: boolean) => call('PUT guest-policy')({ enabled }),
    list: call('GET worlds/:worldId/guest-links'),
    issue: call('POST worlds/:worldId/guest-links'),
    revoke: call('POST guest-links/:id/revoke'),
    setLinkPolicy: call('PUT guest-links/:id/policy'),
    // Filters visits on the live scope; `all` takes the same filter but asks the company scope.
    visits: (status?: VisitStatus) => call('GET guest-visits')({ status }),
    summary: call('GET guest-visits/summary'),
    // Approval and refusal share one route, and `approve: false` is the refusal.
    decide: (visitId: string, approve: boolean) =>
      call('POST guest-visits/:id/decide')(visitId, { approve }),
    endVisit: call('POST guest-visits/:id/end'),
    all: (status?: VisitStatus) => administer('GET guests')({ status }),
    details: administer('GET guests/:id'),
    promote: administer('POST guests/:id/promote'),
  };
}
