import type { MemberRow } from '#contracts/members.ts';
import { encoded } from '#core/service/api-paths.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

export function membersApi(company: ApiScope) {
  const members = company.under('members');
  const invitations = members.under('/invitations');
  return {
    list: () => members.get<{ members: MemberRow[] }>(''),
    setRole: (membershipId: string, role: string) =>
      members.put(encoded`/${membershipId}/role`, { role }),
    remove: (membershipId: string) => members.post(encoded`/${membershipId}/remove`),
    invite: (body: object) => invitations.post('', body),
    revoke: (invitationId: string) => invitations.post(encoded`/${invitationId}/revoke`),
    regenerate: (invitationId: string) => invitations.post(encoded`/${invitationId}/regenerate`),
    link: (invitationId: string) => invitations.post(encoded`/${invitationId}/link`),
    retryEmail: (invitationId: string) => invitations.post(encoded`/${invitationId}/retry-email`),
  };
}
