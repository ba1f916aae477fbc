import type { GuestCalls } from '#contracts/visitors/guest-calls.ts';
import { encoded, fixedQuery } from '#core/service/api-paths.ts';
import type { ApiScope } from '#core/service/api-scope.ts';
import { callsIn } from '#core/service/typed-calls.ts';

export function guestsApi(company: ApiScope, live: ApiScope) {
  const call = callsIn<GuestCalls>(live);
  return {
    policy: call('GET guest-policy'),
    setPolicy: (enabled: boolean) => call('PUT guest-policy')({ enabled }),
    list: call('GET worlds/:worldId/guest-links'),
    issue: call('POST worlds/:worldId/guest-links'),
    revoke: call('POST guest-links/:id/revoke'),
    setLinkPolicy: call('PUT guest-links/:id/policy'),
    visits: (status?: string) => live.get(`guest-visits${fixedQuery({ status })}`),
    summary: () => live.get('guest-visits/summary'),
    decide: (visitId: string, approve: boolean) =>
      live.post(encoded`guest-visits/${visitId}/decide`, { approve }),
    endVisit: (visitId: string) => live.post(encoded`guest-visits/${visitId}/end`),
    all: (status?: string) => company.get(`guests${fixedQuery({ status })}`),
    details: (guestId: string) => company.get(encoded`guests/${guestId}`),
    promote: (guestId: string, body: object) =>
      company.post(encoded`guests/${guestId}/promote`, body),
  };
}
