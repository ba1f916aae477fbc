/*
 * Shows the structure of an office and deletes offices. A deletion needs the office's name as
 * confirmation, and then deleteOffice undoes what leads to the office: places in use, guest links,
 * running visits, remembered and default offices, connection tickets and the live room. Store
 * changes come first, and the room closes once they are committed.
 */
import { ADMIN_CALLS } from '#contracts/company/admin-calls.ts';
import { guestLinksOf } from '#service/areas/guests/guest-links.ts';
import { endVisit, openVisitsOf } from '#service/areas/guests/visits.ts';
import { closeToVisitors } from '#service/areas/visitors/deleted-offices.ts';
import { placesInUseOf } from '#service/areas/worlds/places-in-use.ts';
import { removeWorld, worldsOf } from '#service/areas/worlds/worlds.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { invalid } from '#service/frame/refusals.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { tickets } from '#service/live/connection-tickets.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import { logAudit } from '#service/records/audit.ts';
import { structureOf } from './office-views.ts';

export function serveOffices(company: AreaHost['company']): void {
  const serve = serving(company, ADMIN_CALLS);
  const reads = requires('company.admin.read');

  serve('GET admin/worlds/:id/structure', reads, (c, { id }) => structureOf(c.var, id));

  serve('DELETE worlds/:id', requires('world.manage'), (c, { id, input }) => {
    // Read before the deletion, because the log entry afterwards still needs the name.
    const { name } = worldsOf(c.var).get(id);
    // Spaces at the ends are ignored but case is not: " Studio " confirms Studio, "studio" does
    // not.
    if (input.confirmation.trim() !== name.trim()) {
      throw invalid('confirmation: not the name of this office');
    }
    deleteOffice(c.var, id);
    logAudit(c.var, 'world.deleted', `world:${id}`, name);
    return { id };
  });
}

/** With every way into it. Meetings and projects that name it stay. */
function deleteOffice(caller: MemberContext, worldId: string): void {
  const { organizationId, company, store } = caller;
  // Called while the office is still stored, before removeWorld takes it away.
  closeToVisitors(caller, worldId);
  removeWorld(caller, worldId);
  for (const { id } of placesInUseOf(caller).where({ worldId })) placesInUseOf(caller).remove(id);
  // Links are marked and not removed, so they can still be found as revoked.
  for (const { id } of guestLinksOf(caller).where({ worldId })) {
    guestLinksOf(caller).update(id, { isRevoked: true });
  }
  // Visits already under way are ended one by one, as marking their links above does not touch
  // them here.
  for (const visit of openVisitsOf(caller)) {
    if (visit.policy.scope.worldId === worldId) endVisit(caller, visit, 'revoked');
  }
  // Otherwise these accounts would go on pointing to an office that is gone.
  for (const { id } of accountsIn(caller).where({ lastWorldId: worldId })) {
    accountsIn(caller).update(id, { lastWorldId: null });
  }
  if (company.defaultWorldId === worldId) {
    // Relies on removeWorld having run, or the deleted office could be chosen again. The first one
    // left becomes the default, or null if none is.
    const defaultWorldId = worldsOf(caller).all()[0]?.id ?? null;
    companiesIn(caller).update(organizationId, { defaultWorldId });
  }
  // A ticket handed out before the deletion must not open a connection after it.
  tickets.revokeWhere(caller, (ticket) => ticket.worldId === worldId);
  // Waits for the commit, so that nobody is put out of the room if the deletion fails and is
  // rolled back.
  store.afterCommit(() => liveChannelOf(caller).closeRoom(organizationId, worldId));
}
