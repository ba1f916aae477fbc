/*
 * Turns the guest of a visit into a member or sends them an invitation, then records the promotion
 * on the visit and ends it. Refusals come before the visit is touched, so a failed promotion
 * leaves it open and free to be tried again.
 */
import type { PromotionRequest, PromotionResult } from '#contracts/visitors/guest-admin-calls.ts';
import { endVisit, type StoredVisit, visitsOf } from '#service/areas/guests/visits.ts';
import { demandSoundPlacement, type Placement } from '#service/areas/hr/newcomers.ts';
import { invite, takeOn } from '#service/areas/members/invitations.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { findMember } from '#service/directory/members.ts';
import { demandAssignable } from '#service/directory/role-changes.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, invalid } from '#service/frame/refusals.ts';
import { logAudit } from '#service/records/audit.ts';

/**
 * A guest whose account has a proven address becomes a member at once. Any other is invited, since
 * anybody can sign up under somebody else’s address. The visit ends.
 */
export function promoteGuest(
  caller: MemberContext,
  visit: StoredVisit,
  request: PromotionRequest,
): PromotionResult {
  // The promotion stored on the visit is what stops a second one, even if its invitation was never
  // accepted.
  if (visit.promotion) throw conflict('INVALID_TRANSITION', 'This guest was promoted already.');
  const { role, email, departmentId, workingSchedule, seat } = request;
  const placement = { departmentId, hours: workingSchedule, workLocation: seat?.label ?? null };
  demandAssignable(caller, role);
  demandSoundPlacement(caller, placement);

  const account = visit.accountId ? accountsIn(caller).get(visit.accountId) : undefined;
  if (account && findMember(caller, account.id)) {
    throw conflict('ALREADY_MEMBER', 'They are a member already.');
  }
  // An address in the request wins over the account's own. For a proven account the requested
  // address is not used at all.
  const invitation = account?.addressProven
    ? undefined
    : inviteGuest(caller, visit, { role, email: email ?? account?.email, placement });
  if (account?.addressProven) takeOn(caller, account, { role, placement });

  // Without an invitation the id stays undefined, which the visit's view reads as a completed
  // promotion.
  const promotion = {
    targetRole: role,
    createdAt: timestamp(caller.clock),
    invitationId: invitation?.id,
  };
  // The promotion is saved first and the saved record is what gets ended, so the ended visit
  // carries it.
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
  // Reached when neither the request nor the account gave an address.
  if (!email) throw invalid('email: a guest without an account is invited by mail');
  return invite(caller, { name, role, placement, email: email.toLowerCase() });
}
