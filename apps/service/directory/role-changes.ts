/*
 * Creates, changes and deletes a company's custom roles and changes its members, within the rights
 * that the caller holds. A role is stored or removed only after mayGrant has agreed; creating and
 * changing both end in saveRole, which logs what differs before it saves. Members are stored
 * through saveMember, which tells the areas.
 */
import { randomUUID } from 'node:crypto';
import type { Permission } from '#contracts/accounts/session.ts';
import type { ActorContext, CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict, forbidden, invalid } from '#service/frame/refusals.ts';
import { logAudit } from '#service/records/audit.ts';
import { type Member, membersOf, permissionsOf, saveMember } from './members.ts';
import { customRolesOf, findRole, type Role } from './roles.ts';

type Grantor = ActorContext & Pick<MemberContext, 'permissions'>;
type RoleDetails = Pick<Role, 'name' | 'description' | 'permissions'>;

/** Nobody hands out, or takes away, a right that they do not hold themselves. */
export function mayGrant(caller: Grantor, permissions: readonly Permission[]): boolean {
  return permissions.every((permission) => caller.permissions.has(permission));
}

export function demandGrantable(caller: Grantor, role: string): void {
  if (!mayGrant(caller, permissionsOf(caller, { role }))) {
    throw forbidden('You cannot hand out this role.');
  }
}

/** `demandGrantable`, for a role that somebody is about to get. */
export function demandAssignable(caller: Grantor, role: string): void {
  // For an unknown role permissionsOf gives an empty list, which demandGrantable lets pass, so the
  // role's existence is checked first.
  if (!findRole(caller, role)) throw invalid('role: this company has no such role');
  demandGrantable(caller, role);
}

export function holdersOf(company: CompanyContext, role: string): Member[] {
  return membersOf(company).where({ role, status: 'active' });
}

export function createRole(caller: Grantor, details: RoleDetails): Role {
  const id = randomUUID();
  return saveRole(caller, 'role.created', { ...details, id, key: id, custom: true });
}

/** Custom roles only. What `changes` leaves out stays as it is. */
export function changeRole(caller: Grantor, id: string, changes: Partial<RoleDetails>): Role {
  const role = customRolesOf(caller).get(id);
  // Weighs the rights that the role has now, while saveRole weighs the new ones. Without this, a
  // caller could strip a right they lack, since the new list no longer names it.
  demandGrantable(caller, id);
  const { name = role.name, description = role.description } = changes;
  const { permissions = role.permissions } = changes;
  const changed = saveRole(caller, 'role.updated', { ...role, name, description, permissions });
  // The holders themselves stay as they are, but their rights come from the role, and saving each
  // one emits `memberChanged`. They remain active, so no term ends.
  for (const holder of holdersOf(caller, id)) saveMember(caller, holder);
  return changed;
}

export function deleteRole(caller: Grantor, id: string): void {
  const { name } = customRolesOf(caller).get(id);
  demandGrantable(caller, id);
  // Only active holders count: a role that just removed members held can be deleted.
  if (holdersOf(caller, id).length > 0) throw conflict('ROLE_IN_USE', 'Members hold this role.');
  customRolesOf(caller).remove(id);
  logAudit(caller, 'role.deleted', `role:${id}`, name);
}

function saveRole(caller: Grantor, action: 'role.created' | 'role.updated', role: Role): Role {
  if (!mayGrant(caller, role.permissions)) throw forbidden('You cannot hand out these rights.');
  const earlier = customRolesOf(caller).find(role.id);
  const before = earlier?.permissions ?? [];
  // Going from rights a and b to b and c gives `+c −a`. A new role has nothing before it, so each
  // right gets a plus.
  const changes = [
    ...role.permissions.filter((right) => !before.includes(right)).map((right) => `+${right}`),
    ...before.filter((right) => !role.permissions.includes(right)).map((right) => `−${right}`),
  ];
  // The same change again, after a lost answer, is no event.
  const isNews = role.name !== earlier?.name || role.description !== earlier.description;
  if (isNews || changes.length > 0)
    logAudit(caller, action, `role:${role.id}`, role.name, changes.join(' '));
  return customRolesOf(caller).save({ ...role, permissions: [...new Set(role.permissions)] });
}

export function changeMember(
  caller: MemberContext,
  member: Member,
  changes: Partial<Member>,
): void {
  if (member.id === caller.member.id) throw forbidden('Nobody changes their own membership.');
  demandGrantable(caller, member.role);
  // Saved before the owners are counted, so the count includes this change: demoting the only
  // owner leaves 0 and is refused, demoting one of two leaves 1 and passes.
  saveMember(caller, { ...member, ...changes });
  // A custom role can hold all of an owner's rights without being one.
  if (member.role === 'owner' && holdersOf(caller, 'owner').length === 0) {
    throw conflict('LAST_OWNER', 'The company must keep an owner.');
  }
}
