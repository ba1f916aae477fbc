import type { CompanyMember } from '#contracts/people/members.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

const NOBODY: readonly CompanyMember[] = [];

/** The company's active members, with how their loading went. */
export function useActiveMemberList() {
  const { organizationId } = useWorkspace();
  return useResource(async () => {
    const { members } = await productApi.members(organizationId).list();
    return members.filter(({ status }) => status === 'active');
  }, [organizationId]);
}

/** Empty while the list loads, and when it could not be loaded. */
export function useActiveMembers(): readonly CompanyMember[] {
  return useActiveMemberList().data ?? NOBODY;
}
