import type { Conversation } from '#contracts/communications/chat.ts';
import type { Meeting } from '#contracts/communications/meetings.ts';
import { encoded, fixedQuery } from '#core/service/api-paths.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

interface MessagesPage {
  before?: string | null;
  limit?: number;
}

export function meetingsApi(company: ApiScope) {
  const api = company.under('communications/');
  return {
    list: () => api.get<Meeting[]>('meetings'),
    get: (meetingId: string) => api.get(encoded`meetings/${meetingId}`),
    request: <Answer = unknown>(path: string, body?: unknown) => api.request<Answer>(path, body),
  };
}

export function conversationsApi(company: ApiScope) {
  const api = company.under('communications/conversations');
  return {
    list: () => api.get<Conversation[]>(''),
    direct: (body: object) => api.post('/direct', body),
    group: (body: object) => api.post('/group', body),
    addParticipants: (conversationId: string, memberIds: readonly string[]) =>
      api.post(encoded`/${conversationId}/participants`, { memberIds }),
    leave: (conversationId: string) => api.delete(encoded`/${conversationId}/participants`),
    messages: (conversationId: string, { before, limit }: MessagesPage = {}) =>
      api.get(encoded`/${conversationId}/messages` + fixedQuery({ before, limit })),
    send: (conversationId: string, body: object) =>
      api.post(encoded`/${conversationId}/messages`, body),
    read: (conversationId: string) => api.post(encoded`/${conversationId}/read`),
  };
}
