import type { AssigneeScope, TaskAssignee } from '#contracts/work/work.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import {
  activeMembers,
  type Member,
  membersOf,
  permissionsOf,
} from '#service/directory/members.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { forbidden, invalid } from '#service/frame/refusals.ts';
import { may } from '#service/frame/route.ts';

/** A member's id is their employee id. Who has left is still named on what they did. */
export function personOf(company: CompanyContext, memberId: string): TaskAssignee {
  const { accountId } = membersOf(company).get(memberId);
  return { employeeId: memberId, userId: accountId, name: accountsIn(company).get(accountId).name };
}

export function namedMembers(company: CompanyContext): AssigneeScope['items'] {
  return activeMembers(company)
    .map(({ id, accountId }) => ({
      memberId: id,
      userId: accountId,
      name: accountsIn(company).get(accountId).name,
    }))
    .sort((one, other) => one.name.localeCompare(other.name));
}

export function assigneeScope(caller: MemberContext): AssigneeScope {
  const items = namedMembers(caller);
  if (mayAssignOthers(caller)) return { scope: 'everyone', items };
  return { scope: 'self', items: items.filter(({ memberId }) => memberId === caller.member.id) };
}

export function assignableMember(caller: MemberContext, memberId: string): Member {
  if (memberId !== caller.member.id && !mayAssignOthers(caller)) throw forbidden();
  const member = membersOf(caller).find(memberId);
  if (member?.status !== 'active') throw invalid('There is no such member.');
  return member;
}

/** Work that goes on must not stay with somebody who has left: the pages offer only members. */
export function hasLeft(company: CompanyContext, memberId: string): boolean {
  return membersOf(company).get(memberId).status === 'removed';
}

function mayAssignOthers(caller: MemberContext): boolean {
  return may(caller, 'tasks.update', 'projects.update');
}

/** A notification gives the name of a record away, so it goes only to those who could open it. */
export function readersAmong(
  company: CompanyContext,
  permission: 'tasks.read' | 'projects.read',
  isMeant: (member: Member) => boolean,
): string[] {
  return activeMembers(company)
    .filter((member) => isMeant(member) && permissionsOf(company, member).includes(permission))
    .map(({ accountId }) => accountId);
}
