import type { Permission } from '#contracts/accounts/session.ts';
import type { CompanyRole } from '#contracts/company/admin.ts';
import type { MemberList } from '#contracts/people/members.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { listMembers } from '#core/service/known-marks.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { grantableRoles } from '#rules/people/role-permissions.ts';

export interface Members extends MemberList {
  /** The keys of those that the viewer may give. */
  grantable: readonly string[];
}

/** The company's members, whose own roles have names for those who may read the roles. */
export function useMembers() {
  const { organizationId, membership } = useWorkspace();
  const { permissions } = membership;
  return useResource(async (): Promise<Members> => {
    const [list, roles] = await Promise.all([
      listMembers(organizationId),
      readRoles(organizationId, permissions),
    ]);
    const own = roles?.filter(({ custom }) => custom).map(({ key, name }) => [key, name]);
    return {
      ...list,
      roleNames: { ...list.roleNames, ...Object.fromEntries(own ?? []) },
      grantable:
        roles?.filter(({ grantable }) => grantable).map(({ key }) => key) ??
        grantableRoles(permissions),
    };
  }, [organizationId, permissions.join()]);
}

/** The members are of use without them, so a failure only leaves the standard roles. */
async function readRoles(
  organizationId: string,
  permissions: readonly Permission[],
): Promise<CompanyRole[] | null> {
  if (!permissions.includes('roles.read') && !permissions.includes('roles.manage')) return null;
  return productApi
    .admin(organizationId)
    .roles()
    .then(
      ({ roles }) => roles,
      () => null,
    );
}
