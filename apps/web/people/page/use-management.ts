import type { AdminAction } from '#core/administration/use-admin-action.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useHrText } from '#people/hr/hr-texts.ts';
import type { Management } from '#people/panel/manage-card.tsx';
import { useGrantableRoles } from '#people/use-grantable-roles.ts';

export function useManagement({ act, busy, error }: AdminAction): Management {
  const { h } = useHrText();
  const { organizationId, membership } = useWorkspace();
  const api = productApi.members(organizationId);
  return {
    options: useGrantableRoles(organizationId, membership.permissions).data ?? [],
    busy: busy !== null,
    error,
    setRole: ({ membershipId }, key) =>
      act(`role:${membershipId}`, () => api.setRole(membershipId, key)),
    remove({ membershipId, name }) {
      if (!window.confirm(h('confirmRemove', { name }))) return;
      void act(`remove:${membershipId}`, () => api.remove(membershipId));
    },
  };
}
