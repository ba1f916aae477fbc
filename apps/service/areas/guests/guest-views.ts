/*
 * Builds what a guest's page is told: the view of a link or a visit, and the members they can turn
 * to. `visitView` extends `linkView`, because a visit carries the same terms as a link.
 * `contactsOf` puts each member's row together from `aliasOf`, `titleOf` and `showsAvailability`,
 * so the settings of the company and of the member's desk limit what an outsider learns. The host
 * is the exception for name and availability.
 */
import type { GuestVisitView, VisitContact } from '#contracts/visitors/visits.ts';
import { guestCapabilities } from '#rules/visitors/guest-policy-rules.ts';
import { publicNameOf } from '#service/areas/companies/brand.ts';
import { jobOf } from '#service/areas/hr/departments.ts';
import { staffDeskOf } from '#service/areas/visitors/desk-settings.ts';
import { visitorSettingsOf } from '#service/areas/visitors/visitor-settings.ts';
import { worldsOf } from '#service/areas/worlds/worlds.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { activeMembers } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import type { Visitor } from './guest-tokens.ts';
import { hostNameOf, type StoredVisit } from './visits.ts';
import { mustBeLetIn } from './waiting-at-the-door.ts';
import { entranceOf, type Terms } from './what-guests-are-asked.ts';

/**
 * `terms` may be a link or a visit. A missing display name becomes null, so the field is still
 * there in the answer.
 */
export function linkView(company: CompanyContext, terms: Terms): GuestVisitView {
  const { scope, validity } = terms.policy;
  return {
    organizationId: company.organizationId,
    organizationName: publicNameOf(companiesIn(company).get(company.organizationId)),
    worldId: scope.worldId,
    worldName: worldsOf(company).get(scope.worldId).name,
    displayName: terms.displayName ?? null,
    capabilities: guestCapabilities(terms.policy),
    entrance: entranceOf(company, terms),
    expiresAt: validity.expiresAt,
    scope: { floorId: scope.floorId, roomId: scope.roomId },
    hostName: hostNameOf(company, terms),
    approvalRequired: mustBeLetIn(company, terms),
  };
}

export function visitView({ company, visit }: Visitor, token?: string): GuestVisitView {
  const view = { ...linkView(company, visit), status: visit.status };
  // The visit's id is told once a token is passed along or the host has let the guest in. A
  // 'requested' visit without a token gives the status but no `visit` part.
  const isTold = token !== undefined || visit.status === 'active';
  return isTold ? { ...view, visit: { id: visit.id, token, hostName: view.hostName } } : view;
}

/** The name that a member's desk shows to visitors. A guest knows their host's own. */
export function aliasOf(company: CompanyContext, { policy }: StoredVisit, userId: string) {
  // Undefined means that there is no alias, and `contactsOf` then falls back to the account's
  // name.
  if (userId === policy.scope.hostUserId) return undefined;
  return staffDeskOf(company, userId).displayName || undefined;
}

/** A member's job title and department, as far as the company tells them to visitors. */
export function titleOf(company: CompanyContext, userId: string): string | undefined {
  const { showMemberTitles, showMemberDepartments } = visitorSettingsOf(company);
  const { position, department } = jobOf(company, userId);
  // The position needs both the company's switch and the member's own `showTitle`; the department
  // needs the company's switch alone. An "Engineer" in "Design" gives "Engineer · Design", just
  // "Design" if the title is hidden, and undefined if both are.
  const told = [
    showMemberTitles && staffDeskOf(company, userId).showTitle && position,
    showMemberDepartments && department,
  ];
  return told.filter(Boolean).join(' · ') || undefined;
}

/** Whether this visitor may know if the member is there. A guest always knows it of their host. */
export function showsAvailability(company: CompanyContext, visit: StoredVisit, userId: string) {
  return userId === visit.policy.scope.hostUserId || staffDeskOf(company, userId).showAvailability;
}

/** The members whom the link names, and with `withHost` the host, who comes first. */
export function contactsOf({ company, visit }: Visitor, withHost: boolean): VisitContact[] {
  // `chat.members` holds member ids while `hostUserId` is an account id, so the filter below
  // compares each with its own kind.
  const { chat, scope } = visit.policy;
  // The live sessions of the visit's own world; somebody connected in another world does not count
  // as present.
  const { sessions } = liveChannelOf(company).room(company.organizationId, scope.worldId);
  // A named member who is no longer active drops out. `present` is left undefined where the member
  // hides it, which differs from false, meaning not there. The sort only moves the host to the
  // front; the others keep their order.
  return activeMembers(company)
    .filter(
      ({ id, accountId }) =>
        chat.members.includes(id) || (withHost && accountId === scope.hostUserId),
    )
    .map(({ accountId: userId }) => ({
      userId,
      name: aliasOf(company, visit, userId) ?? accountsIn(company).get(userId).name,
      host: userId === scope.hostUserId,
      title: titleOf(company, userId),
      present: showsAvailability(company, visit, userId)
        ? sessions.some(({ participant }) => participant.actorId === userId)
        : undefined,
    }))
    .sort((one, other) => Number(other.host) - Number(one.host));
}
