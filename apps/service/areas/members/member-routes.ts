/*
 * Serves the member list and the changes made from it. An id may belong to a membership or to an
 * invitation that reserves one, so each change looks for an active member first and otherwise
 * turns to the listed invitation. Members are changed through changeMember, invitees by rewriting
 * their invitation. Audit entries are written after the change has gone through.
 */
import { MEMBER_CALLS } from '#contracts/people/member-calls.ts';
import { keepingPastHours } from '#service/areas/hr/past-hours.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { membersOf, requireMember } from '#service/directory/members.ts';
import {
  changeMember,
  demandAssignable,
  demandGrantable,
} from '#service/directory/role-changes.ts';
import { customRolesOf } from '#service/directory/roles.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { logAudit } from '#service/records/audit.ts';
import { demandStatus, type Invitation, invitationsOf, issueAfresh } from './invitations.ts';
import { listedInvitees, memberList } from './member-list.ts';

/** The list holds members and invitees alike, so its actions take the id of either. */
export function serveMembers(company: AreaHost['company']): void {
  const serve = serving(company, MEMBER_CALLS);

  serve('GET members', requires('people.read', 'people.admin'), (c) => memberList(c.var));

  serve('GET members/held', requires('people.admin'), (c, { input: { userId } }) => {
    const member = requireMember(c.var, userId);
    // Merges what each area reports into one object. Areas without heldBy add nothing, and where
    // two use the same key, the later one wins.
    return Object.assign({}, ...c.var.areas.map((area) => area.heldBy?.(c.var, member)));
  });

  serve('PUT members/:id/role', requires('people.admin'), (c, { id, input: { role } }) => {
    demandAssignable(c.var, role);
    // A former member is found here too, but without the status 'active', so the change goes to
    // their newer invitation, if one is listed.
    const member = membersOf(c.var).find(id);
    // A role without a way to record time makes nobody absent, and so has a past.
    if (member?.status === 'active')
      keepingPastHours(c.var, () => changeMember(c.var, member, { role }));
    else offerRole(c.var, managedInvitee(c.var, id), role);
    // Roles that are not custom have no name here, so the log shows their key.
    const change = `${nameOf(c.var, id)} · ${customRolesOf(c.var).find(role)?.name ?? role}`;
    logAudit(c.var, 'member.role_changed', `member:${id}`, change);
    return { role };
  });

  serve('POST members/:id/remove', requires('people.admin'), (c, { id }) => {
    const member = membersOf(c.var).find(id);
    // The order matters: managedInvitee answers not found for somebody already removed, so
    // wasRemoved has to come before it. Repeating the call therefore succeeds, without a second
    // audit entry.
    if (member?.status === 'active') changeMember(c.var, member, { status: 'removed' });
    else if (wasRemoved(c.var, id)) return { status: 'removed' as const };
    else removeInvitee(c.var, managedInvitee(c.var, id));
    logAudit(c.var, 'member.removed', `member:${id}`, nameOf(c.var, id));
    return { status: 'removed' as const };
  });
}

function nameOf(caller: MemberContext, memberId: string): string | undefined {
  const member = membersOf(caller).find(memberId);
  if (member) return accountsIn(caller).get(member.accountId).name;
  const [invitation] = invitationsOf(caller).where({ memberId });
  // An empty name falls through to the address; the result is undefined if the id is unknown.
  return invitation?.name || invitation?.email;
}

/** By a colleague meanwhile, or by a first try whose answer was lost. */
function wasRemoved(caller: MemberContext, memberId: string): boolean {
  const invitations = invitationsOf(caller).where({ memberId });
  const isKnown = invitations.length > 0 || membersOf(caller).find(memberId) !== undefined;
  // A former member who has been invited again still has a listed invitation, so this gives false
  // and that invitation gets removed. An unknown id gives false as well and ends as not found.
  return isKnown && listedInvitees(invitations).length === 0;
}

function removeInvitee(caller: MemberContext, invitation: Invitation): void {
  // The outcome makes the links unacceptable, while isRemoved takes the person off the list; an
  // invitation that is merely revoked stays on it.
  invitationsOf(caller).save({ ...invitation, outcome: 'revoked', isRemoved: true });
}

function managedInvitee(caller: MemberContext, memberId: string): Invitation {
  // All of these share one memberId, so at most one is left: the latest, unless it was accepted or
  // removed.
  const [invitation] = listedInvitees(invitationsOf(caller).where({ memberId }));
  if (!invitation) throw notFound();
  demandGrantable(caller, invitation.role);
  return invitation;
}

function offerRole(caller: MemberContext, invitation: Invitation, role: string): void {
  // An expired invitation may be offered anew, since issueAfresh gives it a new term; a revoked
  // one is refused as a conflict.
  demandStatus(caller, invitation, 'pending', 'expired');
  // Links are handed to whoever may grant their role, so a higher role must not come by an old one.
  issueAfresh(caller, { ...invitation, role });
}
