/*
 * Provides three sets of company operations: visitor administration, a person's own office
 * availability, and the stage of office events. Visitor administration merges visits and zones
 * with event and public office operations into one flat object, so names must not repeat across
 * those groups. Typed callers do most of the work, and paths are built by hand where a filter, a
 * download address or the attendee list is needed.
 */
import { encoded, filterQuery, type Query } from '#contracts/calling/api-paths.ts';
import { callsIn } from '#contracts/calling/caller.ts';
import type { AnswerOf } from '#contracts/calls.ts';
import type { EventAction, EventCalls } from '#contracts/visitors/event-calls.ts';
import type { OfficeAdminCalls } from '#contracts/visitors/office-admin-calls.ts';
import type { EventInvitations } from '#contracts/visitors/office-events.ts';
import type { StaffDeskSettings } from '#contracts/visitors/public-office.ts';
import type { EventStageCalls } from '#contracts/visitors/public-office-calls.ts';
import type { VisitorCalls } from '#contracts/visitors/visitor-calls.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

export function visitorsApi(company: ApiScope) {
  // Used for the filtered list of visits; the other routes here start from the company scope and
  // spell out `visitors/`.
  const api = company.under('visitors/');
  const call = callsIn<VisitorCalls>(company);
  return {
    overview: call('GET visitors/overview'),
    // Accepts an open set of filters and writes them into the query itself, yet takes its answer
    // type from the contract. Called without arguments, it filters by an empty object.
    visits: (filters: Query = {}) =>
      api.get<AnswerOf<VisitorCalls['GET visitors/visits']>>(`visits${filterQuery(filters)}`),
    // The visit fills the path and the envelope goes in the body; both are strings, so their order
    // matters.
    linkSignEnvelope: (visitId: string, envelopeId: string) =>
      call('POST visitors/visits/:id/sign-envelopes')(visitId, { envelopeId }),
    settings: call('GET visitors/settings'),
    saveSettings: call('PUT visitors/settings'),
    // The same route switches in both directions, and a reason is required for either.
    emergency: (disabled: boolean, reason: string) =>
      call('POST visitors/emergency', { repeatable: true })({ disabled, reason }),
    zones: call('GET visitors/zones'),
    saveZone: call('PUT visitors/zones'),
    disableZone: call('POST visitors/zones/:id/delete'),
    ...eventOperations(company),
    ...publicOfficeOperations(company),
  };
}

function eventOperations(company: ApiScope) {
  const call = callsIn<EventCalls>(company);
  // Includes `visitors/` because it is used on the company scope. The list and the CSV address
  // share it, so they refer to the same attendees.
  const attendeesPath = (eventId: string) => encoded`visitors/events/${eventId}/attendees`;
  return {
    events: call('GET visitors/events'),
    event: call('GET visitors/events/:id'),
    createEvent: call('POST visitors/events'),
    updateEvent: call('PUT visitors/events/:id'),
    rotateLink: call('POST visitors/events/:id/link'),
    // The action becomes the last segment of the route. Because it is a typed union, a new action
    // compiles only if the contract has a matching route.
    eventAction: (eventId: string, action: EventAction) =>
      call(`POST visitors/events/:id/${action}`)(eventId),
    // The type of the invitees is taken from `EventInvitations`, so a change there reaches this
    // call.
    invite: (eventId: string, invitees: EventInvitations['invitees']) =>
      call('POST visitors/events/:id/invitations')(eventId, { invitees }),
    attendees: (eventId: string) => company.get(attendeesPath(eventId)),
    // Returns an address without fetching it; the query is what asks for CSV in place of the plain
    // list.
    attendeesCsvUrl: (eventId: string) => company.url(`${attendeesPath(eventId)}?format=csv`),
  };
}

function publicOfficeOperations(company: ApiScope) {
  const call = callsIn<OfficeAdminCalls>(company);
  return {
    office: call('GET visitors/office'),
    saveOffice: call('PUT visitors/office/settings'),
    saveStaff: call('PUT visitors/office/staff'),
    savePublicAi: call('PUT visitors/office/ai'),
    // Takes no visit, unlike `muteVisit`, and needs a reason for resuming as well as for pausing.
    pauseVisitorVoice: (paused: boolean, reason: string) =>
      call('POST visitors/office/voice-pause', { repeatable: true })({ paused, reason }),
    // False lifts the mute through the same route.
    muteVisit: (visitId: string, muted: boolean) =>
      call('POST visitors/office/visits/:id/mute', { repeatable: true })(visitId, { muted }),
    removeVisit: call('POST visitors/office/visits/:id/remove'),
    bans: call('GET visitors/office/bans'),
    liftBan: call('POST visitors/office/bans/:id/lift'),
    officeActivity: call('GET visitors/office/activity'),
  };
}

/**
 * Shares a contract with the public office group, but its routes lie under `office/me` and take no
 * user id.
 */
export function officeMeApi(company: ApiScope) {
  const call = callsIn<OfficeAdminCalls>(company);
  return {
    get: call('GET office/me'),
    // Wraps the availability in an object, as the body has it as a named field.
    setAvailability: (availability: StaffDeskSettings['availability']) =>
      call('PUT office/me')({ availability }),
  };
}

/**
 * Its routes belong to `communications/`, so it starts from the company scope and not from
 * `visitors/`.
 */
export function officeEventsApi(company: ApiScope) {
  const call = callsIn<EventStageCalls>(company);
  return {
    media: call('POST communications/events/:id/media', { repeatable: true }),
    // The type admits a single action, so a further one has to be added here before callers can
    // pass it.
    moderate: (eventId: string, identity: string, action: 'allow_speech') =>
      call('POST communications/events/:id/attendees')(eventId, { identity, action }),
  };
}
