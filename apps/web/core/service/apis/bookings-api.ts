import { cleanQuery, encoded, type Query } from '#core/service/api-paths.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

export function bookingsApi(company: ApiScope) {
  const api = company.under('bookings');
  return {
    overview: () => api.get('/overview'),
    saveSettings: (body?: object) => api.put('/settings', body),

    createType: (body?: object) => api.post('/types', body),
    updateType: (typeId: string, body?: object) => api.put(encoded`/types/${typeId}`, body),
    archiveType: (typeId: string) => api.post(encoded`/types/${typeId}/archive`),
    slots: (typeId: string, query: Query) =>
      api.get(encoded`/types/${typeId}/slots` + cleanQuery(query)),

    availability: (userId?: string) => api.get(`/availability${cleanQuery({ userId })}`),
    saveAvailability: (body?: object, userId?: string) =>
      api.put(`/availability${cleanQuery({ userId })}`, body),
    resetAvailability: (userId?: string) =>
      api.post(`/availability/reset${cleanQuery({ userId })}`),
    saveOverride: (body?: object, userId?: string) =>
      api.post(`/availability/overrides${cleanQuery({ userId })}`, body),
    removeOverride: (overrideId: string) =>
      api.post(encoded`/availability/overrides/${overrideId}/remove`),

    list: (query: Query = {}) => api.get(cleanQuery(query)),
    create: (body?: object) => api.post('', body),
    calendar: (query: Query) => api.get(`/calendar${cleanQuery(query)}`),
    forCustomer: (customerId: string) => api.get(encoded`/customers/${customerId}`),
    get: (bookingId: string) => api.get(encoded`/${bookingId}`),
    act: (bookingId: string, body?: object) => api.post(encoded`/${bookingId}/action`, body),
    visitorLink: (bookingId: string) => api.post(encoded`/${bookingId}/link`),
    followUp: (bookingId: string, body?: object) =>
      api.post(encoded`/${bookingId}/follow-up`, body),
  };
}
