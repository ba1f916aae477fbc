import { encoded, filterQuery, type Query } from '#core/service/api-paths.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

export function visitorsApi(company: ApiScope) {
  const api = company.under('visitors/');
  return {
    overview: () => api.get('overview'),
    visits: (filters: Query = {}) => api.get(`visits${filterQuery(filters)}`),
    linkSignEnvelope: (visitId: string, envelopeId: string) =>
      api.post(encoded`visits/${visitId}/sign-envelopes`, { envelopeId }),
    settings: () => api.get('settings'),
    saveSettings: (body: object) => api.put('settings', body),
    emergency: (disabled: boolean, reason?: string) => api.post('emergency', { disabled, reason }),
    zones: () => api.get('zones'),
    saveZone: (body: object) => api.put('zones', body),
    disableZone: (zoneId: string) => api.post(encoded`zones/${zoneId}/delete`),
    ...eventOperations(api.under('events')),
    ...publicOfficeOperations(api.under('office')),
  };
}

function eventOperations(events: ApiScope) {
  return {
    events: () => events.get(''),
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
