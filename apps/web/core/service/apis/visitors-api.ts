import type { AnswerOf } from '#contracts/calls.ts';
import type { VisitorCalls } from '#contracts/visitors/visitor-calls.ts';
import { encoded, filterQuery, type Query } from '#core/service/api-paths.ts';
import type { ApiScope } from '#core/service/api-scope.ts';
import { callsIn } from '#core/service/typed-calls.ts';

export function visitorsApi(company: ApiScope) {
  const api = company.under('visitors/');
  const call = callsIn<VisitorCalls>(company);
  return {
    overview: call('GET visitors/overview'),
    visits: (filters: Query = {}) =>
      api.get<AnswerOf<VisitorCalls['GET visitors/visits']>>(`visits${filterQuery(filters)}`),
    linkSignEnvelope: (visitId: string, envelopeId: string) =>
      call('POST visitors/visits/:id/sign-envelopes')(visitId, { envelopeId }),
    settings: call('GET visitors/settings'),
    saveSettings: call('PUT visitors/settings'),
    emergency: (disabled: boolean, reason: string) =>
      call('POST visitors/emergency')({ disabled, reason }),
    zones: call('GET visitors/zones'),
    events: call('GET visitors/events'),
    saveZone: (body: object) => api.put('zones', body),
    disableZone: (zoneId: string) => api.post(encoded`zones/${zoneId}/delete`),
    ...eventOperations(api.under('events')),
    ...publicOfficeOperations(api.under('office')),
  };
}

function eventOperations(events: ApiScope) {
  return {
    event: (eventId: string) => events.get(encoded`/${eventId}`),
    createEvent: (body: object) => events.post('', body),
    updateEvent: (eventId: string, body: object) => events.put(encoded`/${eventId}`, body),
    rotateLink: (eventId: string) => events.post(encoded`/${eventId}/link`),
    eventAction: (eventId: string, action: string) => events.post(encoded`/${eventId}/` + action),
    invite: (eventId: string, invitees: readonly unknown[]) =>
      events.post(encoded`/${eventId}/invitations`, { invitees }),
    attendees: (eventId: string) => events.get(encoded`/${eventId}/attendees`),
    attendeesCsvUrl: (eventId: string) => events.url(encoded`/${eventId}/attendees?format=csv`),
  };
}

function publicOfficeOperations(office: ApiScope) {
  return {
    office: () => office.get(''),
    saveOffice: (body: object) => office.put('/settings', body),
    saveStaff: (body: object) => office.put('/staff', body),
    savePublicAi: (body: object) => office.put('/ai', body),
    pauseVisitorVoice: (paused: boolean, reason?: string) =>
      office.post('/voice-pause', { paused, reason }),
    muteVisit: (visitId: string, muted: boolean) =>
      office.post(encoded`/visits/${visitId}/mute`, { muted }),
    removeVisit: (visitId: string, body: object = {}) =>
      office.post(encoded`/visits/${visitId}/remove`, body),
    bans: () => office.get('/bans'),
    liftBan: (banId: string) => office.post(encoded`/bans/${banId}/lift`),
    officeActivity: () => office.get('/activity'),
  };
}

export function officeMeApi(company: ApiScope) {
  return {
    get: () => company.get('office/me'),
    setAvailability: (availability: string) => company.put('office/me', { availability }),
  };
}

export function officeEventsApi(company: ApiScope) {
  const events = company.under('communications/events/');
  return {
    media: (eventId: string) => events.post(encoded`${eventId}/media`),
    moderate: (eventId: string, identity: string, action: string) =>
      events.post(encoded`${eventId}/attendees`, { identity, action }),
  };
}
