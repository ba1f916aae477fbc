/*
 * Builds the set of requests the chat makes for one organization. Most entries are typed calls
 * made from a method and path in ChatCalls. Those that need control over the request itself, such
 * as a draft that must outlive the page or a file sent as raw bytes, go through client.http with a
 * path built on a shared base. Callers get both kinds from the same object and needn't know the
 * difference.
 */
import { encoded } from '#contracts/calling/api-paths.ts';
import type { ChatMessage, UploadedChatFile } from '#contracts/communications/chat.ts';
import type { ChatCalls } from '#contracts/communications/chat-calls.ts';
import { ANY_BYTES } from '#contracts/uploads.ts';
import { productApi } from '#core/service/product-api.ts';
import { fetchDirectory } from '#people/directory/presence-rules.ts';

/**
 * The :id and :messageId parts are placeholders that stay in the typed call paths. Requests built
 * by hand on base fill in their ids themselves.
 */
const CONVERSATION = 'communications/conversations/:id';
const MESSAGE = `${CONVERSATION}/messages/:messageId`;

/**
 * Taken from what the function returns, so a call added below belongs to the type without a second
 * declaration.
 */
export type ChatApi = ReturnType<typeof chatApi>;

/**
 * Nothing is requested here; each entry asks only when it is called. The client can be replaced
 * through the second parameter.
 */
export function chatApi(org: string, client = productApi) {
  const call = client.calls<ChatCalls>(org);
  const base = encoded`organizations/${org}/communications/`;
  return {
    conversations: call('GET communications/conversations'),
    general: call('GET communications/conversations/general'),
    startDirect: call('POST communications/conversations/direct'),
    createGroup: call('POST communications/conversations/group'),
    channels: call('GET communications/channels'),
    createChannel: call('POST communications/channels'),
    joinChannel: call('POST communications/channels/:id/join'),

    update: call(`PATCH ${CONVERSATION}`),
    addMembers: call(`POST ${CONVERSATION}/participants`),
    leave: call(`DELETE ${CONVERSATION}/participants`),
    setPreferences: call(`PATCH ${CONVERSATION}/preferences`),
    setSettings: call(`PATCH ${CONVERSATION}/settings`),
    markRead: call(`POST ${CONVERSATION}/read`, { repeatable: true }),
    markUnread: call(`POST ${CONVERSATION}/unread`, { repeatable: true }),
    signalTyping: call(`POST ${CONVERSATION}/typing`, { repeatable: true }),
    pins: call(`GET ${CONVERSATION}/pins`),
    export: call(`GET ${CONVERSATION}/export`),
    schedule: call(`POST ${CONVERSATION}/scheduled`),

    messages: call(`GET ${CONVERSATION}/messages`),
    send: call(`POST ${CONVERSATION}/messages`),
    edit: call(`PATCH ${MESSAGE}`),
    react: call(`POST ${MESSAGE}/reactions`, { repeatable: true }),
    unreact: call(`DELETE ${MESSAGE}/reactions`, { repeatable: true }),
    forward: call(`POST ${MESSAGE}/forward`),
    pin: call(`POST ${MESSAGE}/pin`, { repeatable: true }),
    unpin: call(`DELETE ${MESSAGE}/pin`, { repeatable: true }),
    save: call(`POST ${MESSAGE}/save`, { repeatable: true }),
    unsave: call(`DELETE ${MESSAGE}/save`, { repeatable: true }),
    vote: call(`POST ${MESSAGE}/vote`, { repeatable: true }),
    ack: call(`POST ${MESSAGE}/ack`),

    drafts: call('GET communications/chat/drafts'),
    people: call('GET communications/chat/people'),
    signalPresence: call('POST communications/chat/presence', { repeatable: true }),
    search: call('GET communications/chat/search'),
    saved: call('GET communications/chat/saved'),
    scheduled: call('GET communications/chat/scheduled'),
    cancelScheduled: call('DELETE communications/chat/scheduled/:id'),
    memberSettings: call('GET communications/chat/settings'),
    updateMemberSettings: call('PATCH communications/chat/settings'),

    // Gives only the address and opens no connection; that is left to the caller.
    streamAddress: () => client.http.url(`${base}stream`),

    // The directory's own rules do the reading; this entry lends them the client's request
    // function and the organization.
    directory: () => fetchDirectory((path) => client.request(path), org),

    /** Goes on when the page is left. */
    saveDraft: (id: string, body: string) =>
      client.http.request(base + encoded`conversations/${id}/draft`, {
        method: 'PUT',
        headers: { 'Idempotency-Key': crypto.randomUUID() },
        body: JSON.stringify({ body }),
        keepalive: true,
      }),

    /** Goes on when the page is left, too: it has been reported as done. */
    remove: (id: string, messageId: string) =>
      client.http.request<ChatMessage>(base + encoded`conversations/${id}/messages/${messageId}`, {
        method: 'DELETE',
        headers: { 'Idempotency-Key': crypto.randomUUID() },
        body: '{}',
        keepalive: true,
      }),

    // The body is the file alone, so its name travels in the query. The type is cut at the first
    // semicolon: 'audio/webm;codecs=opus' is sent as 'audio/webm'. A Blob without a type has an
    // empty string there, and || then falls back to ANY_BYTES, which ?? would not do.
    upload: (id: string, file: Blob, name: string) =>
      client.http.request<UploadedChatFile>(
        base + encoded`conversations/${id}/files?name=${name}`,
        {
          method: 'POST',
          headers: { 'Content-Type': file.type.replace(/;.*/s, '') || ANY_BYTES },
          body: file,
        },
      ),
  };
}
