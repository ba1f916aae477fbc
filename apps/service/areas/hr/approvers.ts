import type { Decision } from '#contracts/people/hr.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { activeMembers, type Member, permissionsOf } from '#service/directory/members.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { forbidden, notFound, Refusal } from '#service/frame/refusals.ts';
import { may } from '#service/frame/route.ts';
import { type Employee, findEmployee, ownEmployee } from './staff.ts';

const VERDICTS = defineTexts({
  approved: ['{days}: approved', '{days}: تمت الموافقة'],
  rejected: ['{days}: not approved', '{days}: لم تتم الموافقة'],
});

/** Leave and corrections are decided by the person's manager, or by whoever approves for all. */
export function mayDecideFor(caller: MemberContext, requester: Employee): boolean {
  if (requester.userId === caller.account.id) return false;
  return may(caller, 'people.approve') || requester.profile.managerUserId === caller.account.id;
}

export function demandDecider(caller: MemberContext, requesterId: string): void {
  if (requesterId === caller.account.id) throw selfApproval();
  const requester = findEmployee(caller, requesterId);
  if (!requester) throw notFound();
  if (!mayDecideFor(caller, requester)) throw forbidden();
}

export function selfApproval(): Refusal {
  return new Refusal(409, 'SELF_APPROVAL', 'Nobody decides their own request.');
}

/** Tells the caller's manager; without one who can open the inbox, all who approve. */
export function askForDecision(caller: MemberContext, kind: string, title: string): void {
  const rightsOf = (member: Member) => permissionsOf(caller, member);
  const manager = findEmployee(caller, ownEmployee(caller).profile.managerUserId)?.member;
  const deciders =
    manager && rightsOf(manager).includes('people.read')
      ? [manager]
      : activeMembers(caller).filter((member) => rightsOf(member).includes('people.approve'));
  const accountIds = deciders.map(({ accountId }) => accountId);
  notify(caller, accountIds, { kind, title, link: 'people?tab=approvals' });
}

/** For the titles of notifications, in the company's language. */
export function daysInWords({ company }: MemberContext, first: string, last = first): string {
  const options = { dateStyle: 'medium', timeZone: 'UTC', numberingSystem: 'latn' } as const;
  const format = new Intl.DateTimeFormat(company.locale, options);
  return format.formatRange(Date.parse(first), Date.parse(last));
}

/** For whoever asked, who need not open the request to know. */
export function verdictInWords(
  caller: MemberContext,
  decision: Decision,
  first: string,
  last?: string,
): string {
  return VERDICTS.text(caller.company.locale, decision, { days: daysInWords(caller, first, last) });
}
