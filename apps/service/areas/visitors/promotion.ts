import type { PromotionRequest, PromotionResult } from '#contracts/visitors/guest-admin-calls.ts';
import { postToChannels } from '#service/areas/channels/posting.ts';
import { endVisit, type StoredVisit, visitsOf } from '#service/areas/guests/visits.ts';
import {
  demandSoundPlacement,
  type Placement,
  placeNewcomer,
} from '#service/areas/hr/placement.ts';
import { invite } from '#service/areas/members/inviting.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { addMember, findMember } from '#service/directory/members.ts';
import { demandAssignable } from '#service/directory/role-changes.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, invalid } from '#service/frame/refusals.ts';
import { logAudit } from '#service/records/audit.ts';

/** A guest who is signed in becomes a member at once; any other is invited. The visit ends. */
export function promoteGuest(
  caller: MemberContext,
  visit: StoredVisit,
  request: PromotionRequest,
): PromotionResult {
  if (visit.promotion) throw conflict('INVALID_TRANSITION', 'This guest was promoted already.');
  const { role, email, departmentId, workingSchedule, seat } = request;
  const placement = { departmentId, hours: workingSchedule, workLocation: seat?.label ?? null };
  demandAssignable(caller, role);
  demandSoundPlacement(caller, placement);

  const invitation = visit.accountId
    ? undefined
    : inviteGuest(caller, visit, { role, email, placement });
  if (visit.accountId) takeOn(caller, visit.accountId, role, placement);

  const promotion = {
    targetRole: role,
    createdAt: timestamp(caller.clock),
    invitationId: invitation?.id,
  };
  endVisit(caller, visitsOf(caller).save({ ...visit, promotion }), 'ended');
  logAudit(caller, 'guest.promoted', `guest_visit:${visit.id}`, visit.displayName);
  return invitation
    ? { mode: 'invitation', link: invitation.link }
    : { mode: 'membership', link: null };
}

function inviteGuest(
  caller: MemberContext,
  { displayName: name }: StoredVisit,
  { role, email, placement }: Pick<PromotionRequest, 'role' | 'email'> & { placement: Placement },
) {
  if (!email) throw invalid('email: a guest without an account is invited by mail');
  return invite(caller, { name, role, placement, email: email.toLowerCase() });
}

function takeOn(
  caller: MemberContext,
  accountId: string,
  role: string,
  placement: Placement,
): void {
  if (findMember(caller, accountId)) throw conflict('ALREADY_MEMBER', 'They are a member already.');
  addMember(caller, { accountId, role });
  postToChannels(caller, 'member.joined', accountsIn(caller).get(accountId).name);
  placeNewcomer(caller, accountId, placement);
}
