/*
 * Serves the company's roles to its administration: listing them, showing the permissions to
 * choose from, and creating, changing and deleting roles. Permission keys arrive as plain text and
 * are checked against the catalogue before a role is written. The writing itself is left to the
 * directory's role changes, and a role goes back to the caller through roleFor.
 */
import type { Permission } from '#contracts/accounts/session.ts';
import type { CompanyRole } from '#contracts/company/admin.ts';
import { ADMIN_CALLS } from '#contracts/company/admin-calls.ts';
import { PERMISSION_AREAS } from '#contracts/rights.ts';
import { PERMISSION_CATALOGUE } from '#rules/people/role-permissions.ts';
import { keepingPastHours } from '#service/areas/hr/past-hours.ts';
import {
  changeRole,
  createRole,
  deleteRole,
  holdersOf,
  mayGrant,
} from '#service/directory/role-changes.ts';
import { customRolesOf, findRole, type Role, rolesOf } from '#service/directory/roles.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { invalid } from '#service/frame/refusals.ts';
import { may, requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { refuseUnseen, withVersion } from '#service/frame/versions.ts';

/** A group's id, and the words that its keys begin with. */
const SUBJECTS: readonly (readonly [string, ...string[]])[] = [
  ['company', 'roles', 'audit'],
  ['world'],
  ['guests', 'visitors'],
  ...PERMISSION_AREAS.map((area) => [area] as const),
];

/**
 * The dot belongs to the match: 'world' takes 'world.invite' but would not take a key that begins
 * with 'worlds.'. Keys of 'roles' and 'audit' appear under the id 'company', the first word of
 * their line. A key whose first word is in no line of SUBJECTS would be missing from the answer.
 */
const GROUPS = SUBJECTS.map((subjects) => ({
  id: subjects[0],
  keys: PERMISSION_CATALOGUE.filter((key) => subjects.some((one) => key.startsWith(`${one}.`))),
}));

export function serveRoles(company: AreaHost['company']): void {
  const serve = serving(company, ADMIN_CALLS);
  const reads = requires('roles.read', 'roles.manage');
  const manages = requires('roles.manage');

  serve('GET admin/roles', reads, (c) => ({
    roles: rolesOf(c.var).map((role) => roleFor(c.var, role)),
    canManage: may(c.var, 'roles.manage'),
  }));

  serve('GET admin/permissions', reads, (c) => ({ groups: GROUPS, held: [...c.var.permissions] }));

  // presetKey is split off, so createRole does not receive it. The preset's permissions are copied
  // into the new role ahead of the requested ones, and a key in both lists is passed on twice.
  serve('POST admin/roles', manages, (c, { input: { presetKey, ...details } }) => {
    const preset = presetKey ? presetPermissions(c.var, presetKey) : [];
    const permissions = [...preset, ...details.permissions.map(knownPermission)];
    return roleFor(c.var, createRole(c.var, { ...details, permissions }));
  });

  serve('PUT admin/roles/:id', manages, (c, { id, input, seen }) => {
    // Comes before the change, so that a refusal leaves the role as it was.
    refuseUnseen(withVersion(customRolesOf(c.var).get(id)), seen);
    // Stays undefined when the request names no permissions, which is different from an empty
    // list.
    const permissions = input.permissions?.map(knownPermission);
    // Wrapped in a function because keepingPastHours has to run the change itself.
    const change = () => changeRole(c.var, id, { ...input, permissions });
    return roleFor(c.var, keepingPastHours(c.var, change));
  });

  serve('DELETE admin/roles/:id', manages, (c, { id }) => {
    deleteRole(c.var, id);
    return { id };
  });
}

/**
 * The answer depends on who asks: grantable is judged by this caller's rights, so two
 * administrators can see it differ for the same role.
 */
function roleFor(caller: MemberContext, role: Role): CompanyRole {
  const members = holdersOf(caller, role.id).length;
  return { ...withVersion(role), grantable: mayGrant(caller, role.permissions), members };
}

function presetPermissions(caller: MemberContext, key: string): readonly Permission[] {
  const preset = findRole(caller, key);
  // A custom role is refused as a preset just like an unknown key.
  if (!preset || preset.custom) throw invalid('presetKey: there is no such standard role');
  return preset.permissions;
}

/**
 * Returns the catalogue's own entry, which is how plain text becomes a Permission. A single
 * unknown key refuses the whole request, before any role is saved.
 */
function knownPermission(key: string): Permission {
  const permission = PERMISSION_CATALOGUE.find((known) => known === key);
  if (!permission) throw invalid('permissions: one of them does not exist');
  return permission;
}
