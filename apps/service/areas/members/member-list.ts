import type { CompanyMember, MemberInvitation, MemberList } from '#contracts/people/members.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { activeMembers, type Member } from '#service/directory/members.ts';
import { customRolesOf } from '#service/directory/roles.ts';
import { SECOND_MS } from '#service/frame/clock.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { type Invitation, invitationsOf, statusOf } from './invitations.ts';

/** The mail is in the outbox at once; its status still takes the way that a real one would. */
const DELIVERY_STEPS = [
  { status: 'queued', afterMs: 0 },
  { status: 'sending', afterMs: 2 * SECOND_MS },
  { status: 'delivered', afterMs: 4 * SECOND_MS },
] as const;

/** Only those who manage people see who is invited. */
export function memberList(caller: MemberContext): MemberList {
  const canManage = may(caller, 'people.admin');
  const invitations = canManage ? invitationsOf(caller).all() : [];
  const customRoles = customRolesOf(caller).all();
  return {
    members: [
      ...activeMembers(caller).map((member) => memberRow(caller, member)),
      ...listedInvitees(invitations).map((invitation) => inviteeRow(caller, invitation)),
    ],
    invitations: invitations.map((invitation) => invitationRow(caller, invitation)),
    roleNames: Object.fromEntries(customRoles.map(({ key, name }) => [key, name])),
    canManage,
    manualLinks: true,
  };
}

/** One for each person who has not joined: their latest invitation speaks for them. */
export function listedInvitees(invitations: readonly Invitation[]): Invitation[] {
  const latest = new Map(invitations.map((invitation) => [invitation.memberId, invitation]));
  return [...latest.values()].filter(
    ({ outcome, isRemoved }) => outcome !== 'accepted' && !isRemoved,
  );
}

function memberRow(company: CompanyContext, { id, accountId, role }: Member): CompanyMember {
  const { name, email } = accountsIn(company).get(accountId);
  return { membershipId: id, userId: accountId, name, email, roles: [role], status: 'active' };
}

/** An invitee need not have an account yet, so the membership's id stands in for it. */
function inviteeRow(company: CompanyContext, invitation: Invitation): CompanyMember {
  const { memberId, name, email, role } = invitation;
  const invitationStatus = statusOf(company, invitation);
  const status = invitationStatus === 'pending' ? 'invited' : invitationStatus;
  return { membershipId: memberId, userId: memberId, name, email, roles: [role], status };
}

function invitationRow(company: CompanyContext, invitation: Invitation): MemberInvitation {
  const mailedAt = Date.parse(invitation.mailedAt);
  const reached = DELIVERY_STEPS.findLast(
    ({ afterMs }) => mailedAt + afterMs <= company.clock.now(),
  );
  const { status, afterMs } = reached ?? DELIVERY_STEPS[0];
  return {
    id: invitation.id,
    membershipId: invitation.memberId,
    status: statusOf(company, invitation),
    expiresAt: invitation.expiresAt,
    delivery: { status, reason: null, updatedAt: new Date(mailedAt + afterMs).toISOString() },
  };
}
