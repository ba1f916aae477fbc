/*
 * Lets one role's rights be ticked and unticked, and writes the result over the newest stored
 * role. The role's permissions become a record with one field per right, which `useEdits` compares
 * with what the user ticks. A save reads the roles again, lays the user's changes over that
 * reading, sends the resulting list and then puts the new role into the shared `list`, so that the
 * screen follows without a reload.
 */
import type { Permission } from '#contracts/accounts/session.ts';
import type { CompanyRole } from '#contracts/company/admin.ts';
import { overColleagues } from '#core/async/over-colleagues.ts';
import { useAction } from '#core/async/use-action.ts';
import { differences } from '#core/kit/forms/edits.ts';
import { useEdits } from '#core/kit/forms/use-edits.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { describeRoleError, type useRoles } from './use-roles.ts';

/** Each right is a field of its own, so that a colleague's ticks stay beside one's own. */
type Rights = Partial<Record<Permission, true | undefined>>;

/** What is ticked for one role, and saved at the press of a button. */
export function useRoleRights(list: ReturnType<typeof useRoles>, role: CompanyRole | undefined) {
  const api = productApi.admin(useWorkspace().organizationId);
  const runner = useAction({ reload: list.reload, describe: describeRoleError });
  const stored = rightsOf(role);
  // The edits are kept under a key that contains the role's id, so ticks made for one role are not
  // shown for another.
  const edits = useEdits(`role/${role?.id}/rights`, stored);

  async function saveOverNewest(shown: CompanyRole) {
    // The list on screen may be old, so the role is read again and its version is the one sent as
    // `seen`. If the role is no longer in the answer, the shown one is used.
    const newest = (await api.roles()).roles.find(({ id }) => id === shown.id) ?? shown;
    const rights = rightsOf(newest);
    await edits.save(rights, async (changes) => {
      // `changes` goes last, so the user's ticks win over the stored rights. With a and b stored,
      // and a change that clears b and ticks c, the list sent is a and c.
      const permissions = grantedIn({ ...rights, ...changes });
      await api.updateRole(shown.id, { permissions }, { seen: { version: newest.version } });
      list.set((all) => ({
        ...all,
        roles: all.roles.map((one) => (one.id === shown.id ? { ...newest, permissions } : one)),
      }));
    });
  }

  return {
    ...runner,
    granted: grantedIn(edits.values),
    unsaved: Object.keys(differences(edits.values, stored)).length,
    isDirty: edits.isDirty,
    isSaved: runner.notice === role?.id && !edits.isDirty,
    // Unticking gives `undefined`, not `false`, because a right that is off is missing from the
    // stored record too. Ticking a right and unticking it again thus ends at the same value it
    // started from.
    toggle: (key: Permission) => edits.change({ [key]: !edits.values[key] || undefined }),
    save: (shown: CompanyRole) =>
      void runner.run(() => overColleagues(() => saveOverNewest(shown)), {
        key: 'save',
        notice: shown.id,
      }),
  };
}

function rightsOf(role: CompanyRole | undefined): Rights {
  return Object.fromEntries((role?.permissions ?? []).map((key) => [key, true]));
}

/**
 * A cleared right is still a key of the record with the value `undefined`, so the keys alone are
 * not enough and the values have to be tested.
 */
function grantedIn(rights: Rights): Permission[] {
  return (Object.keys(rights) as Permission[]).filter((key) => rights[key]);
}
