import { useState } from 'react';
import type { Permission } from '#contracts/accounts/session.ts';
import type { CompanyRole, RoleList } from '#contracts/company/admin.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useRoleAction, useRoles } from './use-roles.ts';

/** The roles, and for each the permissions that were ticked and not saved yet. */
export function useRoleEdits() {
  const api = productApi.admin(useWorkspace().organizationId);
  const list = useRoles();
  const runner = useRoleAction(list.reload);
  const [edits, setEdits] = useState<Record<string, readonly Permission[]>>({});

  // Until the list has come again it is older than the last answer, and must not be edited from.
  const [answered, setAnswered] = useState<{ after: RoleList | null; role: CompanyRole }>();
  const learn = (role: CompanyRole) => setAnswered({ after: list.data, role });
  const listed = list.data?.roles ?? [];
  const roles = answered?.after === list.data ? withRole(listed, answered.role) : listed;

  function toggle({ id, permissions }: CompanyRole, key: Permission) {
    setEdits((all) => {
      const keys = all[id] ?? permissions;
      return {
        ...all,
        [id]: keys.includes(key) ? keys.filter((one) => one !== key) : [...keys, key],
      };
    });
  }

  function save({ id, permissions }: CompanyRole) {
    const sent = edits[id] ?? permissions;
    void runner.act(
      'save',
      () => api.updateRole(id, { permissions: [...sent] }),
      (saved) => {
        learn(saved);
        // What was ticked while the save was under way is still to be saved.
        setEdits(({ [id]: latest, ...others }) =>
          latest && latest !== sent ? { ...others, [id]: latest } : others,
        );
      },
    );
  }

  return { ...runner, list, roles, edits, toggle, save, learn };
}

function withRole(roles: CompanyRole[], role: CompanyRole): CompanyRole[] {
  const index = roles.findIndex(({ id }) => id === role.id);
  return index < 0 ? [...roles, role] : roles.with(index, role);
}
