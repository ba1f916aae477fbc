/*
 * Serves the calls about inviting: the company's switch for guests, and listing, issuing, revoking
 * and changing links. New links and changed policies need the switch to be on, while reading and
 * revoking work without it. Turning the switch off or revoking a link also ends the visits that
 * rest on it. `activeLink` guards both changes to a link, so one that has ended stays as it is.
 */
import { GUEST_CALLS } from '#contracts/visitors/guest-calls.ts';
import type { GuestPolicySetting } from '#contracts/visitors/guests.ts';
import {
  allowsGuests,
  demandGuestsAllowed,
  guestLinksOf,
  linkRow,
  linkStatus,
  type StoredGuestLink,
  setAllowsGuests,
} from '#service/areas/guests/guest-links.ts';
import { demandSoundPolicy, issueGuestLink } from '#service/areas/guests/inviting-guests.ts';
import { endVisit, openVisitsOf, visitsOf } from '#service/areas/guests/visits.ts';
import { worldsOf } from '#service/areas/worlds/worlds.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, invalid } from '#service/frame/refusals.ts';
import { may, requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { logAudit } from '#service/records/audit.ts';

/** Who may invite guests, and the links that do. */
export function serveInvitations(host: AreaHost): void {
  const serve = serving(host.liveCompany, GUEST_CALLS);
  const reads = requires('world.invite', 'guests.read', 'guests.manage');
  const invites = requires('world.invite');

  serve('GET guest-policy', reads, (c) => settingOf(c.var));

  serve('PUT guest-policy', requires('guests.manage'), (c, { input: { enabled } }) => {
    // The switch is saved before the visits are ended, so links are already refused by then.
    setAllowsGuests(c.var, enabled);
    // Turning guests on ends nothing, as the list is empty. Turning them off ends open visits that
    // came by a link or are of kind 'office'; another kind without a link goes on.
    const unwelcome = (enabled ? [] : openVisitsOf(c.var)).filter(
      ({ kind, linkId }) => linkId || kind === 'office',
    );
    for (const visit of unwelcome) endVisit(c.var, visit, 'revoked');
    logAudit(
      c.var,
      enabled ? 'guests.allowed' : 'guests.stopped',
      `company:${c.var.organizationId}`,
    );
    return settingOf(c.var);
  });

  serve('GET worlds/:worldId/guest-links', reads, (c, { worldId }) => {
    // The id comes from the world found in this company, not straight from the request. The
    // `filter` below makes a new array, so `reverse` does not reorder the one from the store.
    const links = guestLinksOf(c.var).where({ worldId: worldsOf(c.var).get(worldId).id });
    // An event's links are listed with the event.
    return links
      .filter(({ eventId }) => !eventId)
      .reverse()
      .map((link) => linkRow(c.var, link));
  });

  serve('POST worlds/:worldId/guest-links', invites, (c, { worldId, input }) => {
    demandGuestsAllowed(c.var);
    return issueGuestLink(c.var, worldsOf(c.var).get(worldId).id, input);
  });

  serve('POST guest-links/:id/revoke', requires('world.invite', 'guests.manage'), (c, { id }) => {
    const link = guestLinksOf(c.var).get(id);
    if (link.isRevoked) return linkRow(c.var, link); // the first answer may have been lost
    // `activeLink` throws for an expired or exhausted link, so only an active one can be revoked.
    // It must come after the early return above, or a repeated call would end in a conflict.
    const revoked = guestLinksOf(c.var).save({ ...activeLink(c.var, id), isRevoked: true });
    // Visits made with the link end with it; otherwise their own tokens would keep them going.
    for (const visit of visitsOf(c.var).where({ linkId: id })) endVisit(c.var, visit, 'revoked');
    logAudit(c.var, 'guest_link.revoked', `guest_link:${id}`, link.displayName);
    return linkRow(c.var, revoked);
  });

  serve('PUT guest-links/:id/policy', invites, (c, { id, input: policy }) => {
    demandGuestsAllowed(c.var);
    const link = activeLink(c.var, id);
    // The link also keeps its world outside the policy, and the list finds it by that one, so the
    // two must not drift apart.
    if (policy.scope.worldId !== link.worldId) throw invalid('worldId: a link keeps its world');
    demandSoundPolicy(c.var, policy);
    logAudit(c.var, 'guest_link.updated', `guest_link:${id}`, link.displayName);
    // The new policy replaces the old one whole, while the rest of the link, such as its token
    // digest and its uses, stays.
    return linkRow(c.var, guestLinksOf(c.var).save({ ...link, policy }));
  });
}

/**
 * `canManage` tells a caller who may only read that the setting is not theirs to change.
 */
function settingOf(caller: MemberContext): GuestPolicySetting {
  return { enabled: allowsGuests(caller), canManage: may(caller, 'guests.manage') };
}

/**
 * The conflict names the status, as in "This link is expired."
 */
function activeLink(caller: MemberContext, id: string): StoredGuestLink {
  const link = guestLinksOf(caller).get(id);
  const status = linkStatus(link, caller.clock);
  if (status !== 'active') throw conflict('INVALID_TRANSITION', `This link is ${status}.`);
  return link;
}
