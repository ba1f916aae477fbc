/*
 * Serves the calls with which members see, admit and end visits, and offers waiting visitors to
 * members who connect later. Most calls are open to every member, and the limits are set inside:
 * the list is filtered down to the caller's own guests, and `hostedVisit` checks the right to act
 * on a single visit.
 */
import { GUEST_CALLS } from '#contracts/visitors/guest-calls.ts';
import { HOST_PERMISSIONS } from '#rules/visitors/who-admits-visitors.ts';
import { listVisits, visitsInside, visitsWaiting } from '#service/areas/guests/visit-list.ts';
import { decideVisit, endVisit, type StoredVisit, visitsOf } from '#service/areas/guests/visits.ts';
import { offerDecision } from '#service/areas/guests/waiting-at-the-door.ts';
import { guestVisit } from '#service/areas/visitors/visit-views.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { demand, forEveryMember, may, requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';

const MOST_VISITS = 200;
/**
 * The permissions that count for seeing everybody's visits, in the list and in the summary alike.
 */
const READERS = ['guests.read', ...HOST_PERMISSIONS] as const;

export function serveHosts(host: AreaHost): void {
  const serve = serving(host.liveCompany, GUEST_CALLS);

  // Whoever may not see the others sees who comes to them.
  serve('GET guest-visits', forEveryMember, (c, { input: { status } }) => {
    const seesAll = may(c.var, ...READERS);
    // Nobody is asked to decide about a visitor who gave up waiting.
    const visits =
      status === 'requested'
        ? visitsWaiting(c.var)
        : listVisits(c.var, { status, limit: MOST_VISITS });
    return visits
      .filter(({ policy }) => seesAll || policy.scope.hostUserId === c.var.account.id)
      .map((visit) => guestVisit(c.var, visit));
  });

  // The numbers cover the whole company, so unlike the list this is not open to every host.
  serve('GET guest-visits/summary', requires(...READERS), (c) => ({
    requested: visitsWaiting(c.var).length,
    active: visitsInside(c.var).length,
  }));

  serve('POST guest-visits/:id/decide', forEveryMember, (c, { id, input }) => {
    // `hostedVisit` runs first, as an argument, so nothing is decided before the caller's right is
    // clear.
    const { status } = decideVisit(c.var, hostedVisit(c.var, id), input);
    return { id, status };
  });

  serve('POST guest-visits/:id/end', forEveryMember, (c, { id }) => {
    const { status } = endVisit(c.var, hostedVisit(c.var, id), 'revoked');
    return { id, status };
  });

  // A host who comes in later finds who has been waiting.
  liveChannelOf(host).watch(({ kind, session }) => {
    if (kind !== 'connected') return;
    // The watcher is set on the whole service, so the company has to be taken from the session
    // that connected.
    const company = { ...host, organizationId: session.room.organizationId };
    for (const visit of visitsWaiting(company)) {
      // Only the new session is passed on, so members who were connected before are not asked
      // again.
      offerDecision(company, visit, [session]);
    }
  });
}

/** Somebody who was named as the host needs no further right. */
function hostedVisit(caller: MemberContext, id: string): StoredVisit {
  // For an unknown id `find` gives nothing and `isHost` is false. A caller without the permissions
  // is thus refused before learning whether the visit exists.
  const isHost = visitsOf(caller).find(id)?.policy.scope.hostUserId === caller.account.id;
  if (!isHost) demand(caller, ...HOST_PERMISSIONS);
  return visitsOf(caller).get(id);
}
