import { useState } from 'react';
import type { Permission } from '#contracts/accounts/session.ts';
import type { CompanyRole, RoleList } from '#contracts/company/admin.ts';
import { overColleagues } from '#core/async/over-colleagues.ts';
import { useAction } from '#core/async/use-action.ts';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { describeRoleError, useRoles } from './use-roles.ts';

/** The boxes of one role that were ticked (true) or cleared (false). */
type Ticks = ReadonlyMap<Permission, boolean>;

/** The roles, and for each the ticks that were not saved yet. */
export function useRoleEdits() {
  const api = productApi.admin(useWorkspace().organizationId);
  const list = useRoles();
  const runner = useAction({ reload: list.reload, describe: describeRoleError });
  const [edits = {}, setEdits] = useKeptState<Record<string, Ticks>>('role-edits');

  // Until the list has come again it is older than the last answer, and must not be edited from.
  const [answered, setAnswered] = useState<{ after: RoleList | null; role: CompanyRole }>();
  const learn = (role: CompanyRole) => setAnswered({ after: list.data, role });
  const listed = list.data?.roles ?? [];
  const roles = answered?.after === list.data ? withRole(listed, answered.role) : listed;
  const grantedTo = ({ id, permissions }: CompanyRole) => withTicks(permissions, edits[id]);
  const unsavedIn = ({ id, permissions }: CompanyRole) =>
    [...(edits[id] ?? [])].filter(([key, isOn]) => permissions.includes(key) !== isOn).length;
  const isSaved = ({ id }: CompanyRole) => answered?.role.id === id && !edits[id];
  useQuestionBeforeClosing(
    roles.some((role) => unsavedIn(role) > 0),
    'role-edits',
  );

  function toggle(role: CompanyRole, key: Permission) {
    const isOn = !grantedTo(role).includes(key);
    setEdits((all) => ({ ...all, [role.id]: new Map(all?.[role.id]).set(key, isOn) }));
  }

  /** An old page must not give back a right that a colleague withdrew. */
  async function saveOverNewest(role: CompanyRole, ticks: Ticks | undefined) {
    const newest = (await api.roles()).roles.find(({ id }) => id === role.id) ?? role;
    const permissions = withTicks(newest.permissions, ticks);
    await api.updateRole(role.id, { permissions }, { seen: { version: newest.version } });
    return { ...newest, permissions };
  }

  function save(role: CompanyRole) {
    const sent = edits[role.id];
    void runner.run(() => overColleagues(() => saveOverNewest(role, sent)), {
      key: 'save',
      onDone(saved) {
        learn(saved);
        // What was ticked while the save was under way is still to be saved.
        setEdits(({ [role.id]: latest, ...others } = {}) => {
          const since = [...(latest ?? [])].filter(([key, isOn]) => sent?.get(key) !== isOn);
          return since.length > 0 ? { ...others, [role.id]: new Map(since) } : others;
        });
      },
    });
  }

  return { ...runner, list, roles, edits, grantedTo, unsavedIn, isSaved, toggle, save, learn };
}

function withTicks(permissions: readonly Permission[], ticks: Ticks = new Map()): Permission[] {
  return [...new Set([...permissions, ...ticks.keys()])].filter((key) => ticks.get(key) ?? true);
}

function withRole(roles: CompanyRole[], role: CompanyRole): CompanyRole[] {
  const index = roles.findIndex(({ id }) => id === role.id);
  return index < 0 ? [...roles, role] : roles.with(index, role);
}
