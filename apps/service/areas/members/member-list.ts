import type { MemberRow } from '#contracts/members.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { activeMembers, type Member } from '#service/directory/members.ts';
import { type Clock, SECOND_MS } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { type Invitation, invitationsOf, statusOf } from './invitations.ts';

/** The mail is in the outbox at once; its status still takes the way that a real one would. */
const DELIVERY_STEPS = [
  { status: 'queued', afterMs: 0 },
  { status: 'sending', afterMs: 2 * SECOND_MS },
  { status: 'delivered', afterMs: 4 * SECOND_MS },
] as const;

/** Only those who manage people see who is invited. */
export function memberList(caller: MemberContext) {
  const canManage = may(caller, 'people.admin');
  const invitations = canManage ? invitationsOf(caller).all() : [];
  const notJoined = invitations.filter(({ outcome }) => outcome !== 'accepted');
  return {
    members: [
      ...activeMembers(caller).map((member) => memberRow(caller, member)),
      ...notJoined.map((invitation) => inviteeRow(invitation, caller.clock)),
    ],
    invitations: invitations.map((invitation) => invitationRow(invitation, caller.clock)),
    canManage,
    manualLinks: true,
  };
}

function memberRow(caller: MemberContext, { id, accountId, role, status }: Member): MemberRow {
  const { name, email } = accountsIn(caller).get(accountId);
  return { membershipId: id, userId: accountId, name, email, roles: [role], status };
}

/** An invitee need not have an account yet, so the membership's id stands in for it. */
function inviteeRow(invitation: Invitation, clock: Clock): MemberRow {
  const { memberId, name, email, role } = invitation;
  const invitationStatus = statusOf(invitation, clock);
  const status = invitationStatus === 'pending' ? 'invited' : invitationStatus;
  return { membershipId: memberId, userId: memberId, name, email, roles: [role], status };
}

function invitationRow(invitation: Invitation, clock: Clock) {
  const mailedAt = Date.parse(invitation.mailedAt);
  const reached = DELIVERY_STEPS.findLast(({ afterMs }) => mailedAt + afterMs <= clock.now());
  const { status, afterMs } = reached ?? DELIVERY_STEPS[0];
  return {
    id: invitation.id,
    membershipId: invitation.memberId,
    status: statusOf(invitation, clock),
    expiresAt: invitation.expiresAt,
    delivery: { status, reason: null, updatedAt: new Date(mailedAt + afterMs).toISOString() },
  };
}
