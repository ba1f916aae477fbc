/*
 * Loads the roles that the viewer may give to others, either from the service or worked out from
 * the viewer's own permissions.
 */
import type { Permission } from '#contracts/accounts/session.ts';
import type { CompanyRole } from '#contracts/company/admin.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { grantableRoles } from '#rules/people/permissions.ts';

export type RoleOption = Pick<CompanyRole, 'key' | 'name' | 'custom'>;

/** With the company's own roles for those who may read them, otherwise the standard ones. */
export function useGrantableRoles(organizationId: string, permissions: readonly Permission[]) {
  // The permissions are joined into a string for the dependency list, so a new array with the same
  // entries does not load the roles again.
  return useResource(async (): Promise<RoleOption[]> => {
    // Either permission is enough to ask the service. The local options have an empty name, so
    // labels for them must come from the key.
    if (!permissions.includes('roles.read') && !permissions.includes('roles.manage')) {
      return grantableRoles(permissions).map((key) => ({ key, name: '', custom: false }));
    }
    const { roles } = await productApi.admin(organizationId).roles();
    return roles
      .filter((role) => role.grantable)
      .map(({ key, name, custom }) => ({ key, name, custom }));
  }, [organizationId, permissions.join()]);
}
