import type { CompanyMember } from '#contracts/people/members.ts';
import { usePeople } from '#core/resources/use-people.ts';
import { listMembers } from '#core/service/known-marks.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

const NOBODY: readonly CompanyMember[] = [];

/** The company's active members, with how their loading went. */
export function useActiveMemberList() {
  const { organizationId } = useWorkspace();
  return usePeople(
    async () => {
      const { members } = await listMembers(organizationId);
      return members.filter(({ status }) => status === 'active');
    },
    [organizationId],
    (members) => members,
  );
}

/** Empty while the list loads, and when it could not be loaded. */
export function useActiveMembers(): readonly CompanyMember[] {
  return useActiveMemberList().data ?? NOBODY;
}
