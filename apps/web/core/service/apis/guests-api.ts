import { encoded, fixedQuery } from '#core/service/api-paths.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

export function guestsApi(company: ApiScope, live: ApiScope) {
  return {
    policy: () => live.get('guest-policy'),
    setPolicy: (enabled: boolean) => live.put('guest-policy', { enabled }),
    list: (worldId: string) => live.get(encoded`worlds/${worldId}/guest-links`),
    issue: (worldId: string, body: object) =>
      live.post(encoded`worlds/${worldId}/guest-links`, body),
    revoke: (linkId: string) => live.post(encoded`guest-links/${linkId}/revoke`),
    setLinkPolicy: (linkId: string, body: object) =>
      live.put(encoded`guest-links/${linkId}/policy`, body),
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
