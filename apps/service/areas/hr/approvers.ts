import type { Permission } from '#contracts/accounts/session.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { activeMembers, type Member, permissionsOf } from '#service/directory/members.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { forbidden, notFound, Refusal } from '#service/frame/refusals.ts';
import { may } from '#service/frame/route.ts';
import { type Employee, findEmployee, ownEmployee, staffEver } from './staff.ts';

/** Leave and corrections are decided by the person's manager, or by whoever approves for all. */
export function mayDecideFor(caller: MemberContext, requester: Employee): boolean {
  if (requester.userId === caller.account.id) return false;
  return may(caller, 'people.approve') || requester.profile.managerUserId === caller.account.id;
}

export function demandDecider(caller: MemberContext, requesterId: string): void {
  if (requesterId === caller.account.id) throw selfApproval();
  const requester = staffEver(caller).find(({ userId }) => userId === requesterId);
  if (!requester) throw notFound();
  if (!mayDecideFor(caller, requester)) throw forbidden();
}

export function selfApproval(): Refusal {
  return new Refusal(409, 'SELF_APPROVAL', 'Nobody decides their own request.');
}

/** The caller's manager; without one who can open the inbox, all who approve. */
export function decidersFor(caller: MemberContext): string[] {
  const holds = (member: Member, ...rights: Permission[]) =>
    rights.every((right) => permissionsOf(caller, member).includes(right));
  const manager = findEmployee(caller, ownEmployee(caller).profile.managerUserId)?.member;
  const deciders =
    manager && holds(manager, 'people.read')
      ? [manager]
      : activeMembers(caller).filter((member) => holds(member, 'people.read', 'people.approve'));
  return deciders.map(({ accountId }) => accountId).filter((id) => id !== caller.account.id);
}

/**
 * Tells whoever decides. Where nobody else may, as in a company whose owner approves alone, the
 * answer is `approved` at once.
 */
export function askForDecision(
  caller: MemberContext,
  kind: string,
  days: readonly [first: string, last: string],
): 'submitted' | 'approved' {
  const accountIds = decidersFor(caller);
  if (accountIds.length === 0) return 'approved';
  notify(caller, accountIds, {
    kind,
    title: { says: 'days', days },
    link: 'people?tab=approvals',
  });
  return 'submitted';
}
