/*
 * Binds the visitor and guest routes of a company to the functions that answer them, and hands the
 * host this area's jobs, zoned office hours and sample data. A request passes its permission
 * check, reads or writes a company store through the request's own context, and leaves as a view.
 * Both route groups work on the same stored visits, but one shows them as visit records and the
 * other as guest visits. Settings and zones are checked against the version the caller has seen
 * before they are saved.
 */
import { GUEST_ADMIN_CALLS } from '#contracts/visitors/guest-admin-calls.ts';
import { VISITOR_CALLS } from '#contracts/visitors/visitor-calls.ts';
import { asSeenIn } from '#service/areas/guests/presence.ts';
import { listVisits } from '#service/areas/guests/visit-list.ts';
import { visitsOf } from '#service/areas/guests/visits.ts';
import { envelopesOf } from '#service/areas/sign/envelopes.ts';
import type { Area, AreaHost } from '#service/frame/area.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { refuseUnseen, revise } from '#service/frame/versions.ts';
import { logSettings } from '#service/records/audit.ts';
import { switchVisitorAccess } from './emergency-stop.ts';
import { serveEvents } from './events/event-routes.ts';
import { eventBeginning, eventEnding } from './events/event-steps.ts';
import { serveOffice } from './office-admin/office-routes.ts';
import { officeHoursWithZones } from './office-hours.ts';
import { visitorsOverview } from './overview.ts';
import { promoteGuest } from './promotion.ts';
import { addSampleEvents } from './sample/sample-events.ts';
import { addSampleOffice } from './sample/sample-office.ts';
import { addSampleVisits } from './sample/sample-visits.ts';
import { guestVisit, visitRecord } from './visit-views.ts';
import { areaVersion, listVisitorAreas, saveVisitorArea, visitorAreasOf } from './visitor-areas.ts';
import { saveVisitorSettings, visitorSettingsOf } from './visitor-settings.ts';

export const visitorsArea: Area = {
  name: 'visitors',
  edition: 7,
  jobs: [eventBeginning, eventEnding],
  hoursWithZones: officeHoursWithZones,

  mount({ company }) {
    serveVisitors(company);
    serveEvents(company);
    serveOffice(company);
    serveGuests(company);
  },

  addSample(company) {
    addSampleEvents(company);
    addSampleVisits(company);
    addSampleOffice(company);
  },
};

function serveVisitors(company: AreaHost['company']): void {
  const serve = serving(company, VISITOR_CALLS);
  const reads = requires('visitors.read', 'visitors.manage');
  const manages = requires('visitors.manage');

  serve('GET visitors/overview', reads, (c) => visitorsOverview(c.var));

  serve('GET visitors/visits', reads, (c, { input }) => ({
    visits: listVisits(c.var, input).map((visit) => visitRecord(c.var, visit)),
  }));

  serve('POST visitors/visits/:id/sign-envelopes', manages, (c, { id, input: { envelopeId } }) => {
    const visit = visitsOf(c.var).get(id);
    // Looked up before anything is saved, so an unknown envelope ends the request with a 404 and
    // leaves the visit as it was.
    const envelope = envelopesOf(c.var).get(envelopeId);
    // The set drops repeats: linking the same envelope again saves the same list, and the count
    // shown for the visit stays put.
    const signEnvelopeIds = [...new Set(visit.signEnvelopeIds).add(envelope.id)];
    return visitRecord(c.var, visitsOf(c.var).save({ ...visit, signEnvelopeIds }));
  });

  serve('GET visitors/settings', reads, (c) => visitorSettingsOf(c.var));

  serve('PUT visitors/settings', manages, (c, { input: { version, ...changes } }) => {
    const settings = visitorSettingsOf(c.var);
    // A request without a version is compared with the stored version itself, so it cannot
    // conflict. One with an older version is refused here, before the log and the save.
    const revised = revise(settings, version ?? settings.version, changes);
    const page = `company:${c.var.organizationId}` as const;
    // Gets the settings from before the save along with the requested changes, not the revised
    // record.
    logSettings(c.var, 'visitor_settings.updated', page, settings, changes);
    return saveVisitorSettings(c.var, revised);
  });

  serve('POST visitors/emergency', manages, (c, { input }) => switchVisitorAccess(c.var, input));

  serve('GET visitors/zones', reads, (c) => ({ zones: listVisitorAreas(c.var) }));

  serve('PUT visitors/zones', manages, (c, { input, seen }) => {
    // The stored version is found from the input, so this has to pass before the save below
    // replaces it.
    refuseUnseen({ version: areaVersion(c.var, input) }, seen);
    return saveVisitorArea(c.var, input);
  });

  // The zone is not removed: it is saved again with all its fields and enabled turned off.
  serve('POST visitors/zones/:id/delete', manages, (c, { id }) =>
    saveVisitorArea(c.var, { ...visitorAreasOf(c.var).get(id), enabled: false }),
  );
}

function serveGuests(company: AreaHost['company']): void {
  const serve = serving(company, GUEST_ADMIN_CALLS);
  const reads = requires('guests.read', 'guests.manage', 'guests.promote', 'world.invite');

  serve('GET guests', reads, (c, { input }) => ({
    items: listVisits(c.var, input).map((visit) => guestVisit(c.var, visit)),
  }));

  // The stored visit goes through asSeenIn before it is shown, while promoting below takes the
  // visit as it is stored.
  serve('GET guests/:id', reads, (c, { id }) =>
    guestVisit(c.var, asSeenIn(c.var)(visitsOf(c.var).get(id))),
  );

  serve('POST guests/:id/promote', requires('guests.promote'), (c, { id, input }) =>
    promoteGuest(c.var, visitsOf(c.var).get(id), input),
  );
}
