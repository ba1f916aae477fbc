/*
 * Gives a test a signed-in sample person who can use the chat through short methods. `callsOf`
 * turns routes into typed functions, and `chatClient` adds helpers on top for sending, reading
 * back, files and live events. File transfers and the event stream go through the browser
 * directly, with the company's path written out, because they carry raw bodies and not plain JSON
 * calls.
 */
import { randomUUID } from 'node:crypto';
import { onTestFinished } from 'vitest';
import type { UploadedChatFile } from '#contracts/communications/chat.ts';
import type { ChatCalls } from '#contracts/communications/chat-calls.ts';
import type { ChatMessageInput } from '#contracts/communications/chat-forms.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import type { Service } from '#service/service.ts';
import { streamedEvents } from '#service/testing/streamed-events.ts';
import type { TestClient } from '#service/testing/test-client.ts';
import { COMPANY, signInTo } from '#service/testing/test-service.ts';

const CONVERSATION = 'communications/conversations/:id';
const MESSAGE = `${CONVERSATION}/messages/:messageId`;

/**
 * Derived from the function, so a helper added there appears in the type without a second edit.
 */
export type ChatClient = Awaited<ReturnType<typeof chatClient>>;

/** One of the sample people, with short names for the calls. */
export async function chatClient(service: Service, key: SampleKey) {
  const browser = await signInTo(service, key);
  const calls = callsOf(browser);
  return {
    ...calls,
    browser,
    id: samplePerson(key).accountId,

    // Each call gets a new `clientId`. As `more` is spread last, a test can pass its own
    // `clientId` to send the same one twice.
    say: (id: string, body: string, more: Partial<ChatMessageInput> = {}) =>
      calls.send(id, { body, clientId: randomUUID(), ...more }),

    // Asks for one page of at most 200, so a longer conversation comes back incomplete.
    bodiesIn: async (id: string) =>
      (await calls.messages(id, { limit: 200 })).items.map(({ body }) => body),

    // Gives undefined when the conversation is not in this person's list.
    listed: async (id: string) => (await calls.conversations()).find((one) => one.id === id),

    async upload(id: string, file: Blob, name: string): Promise<UploadedChatFile> {
      // The name travels in the query, so it must be encoded: 'Site survey.pdf' becomes
      // 'Site%20survey.pdf'. The body is the bare file, not a form.
      const path = `${COMPANY}/communications/conversations/${id}/files?name=${encodeURIComponent(name)}`;
      const headers = { 'Content-Type': file.type };
      return (await browser.answer(path, { method: 'POST', headers, body: file })).json();
    },

    download: (id: string, fileId: string) =>
      browser.send(`${COMPANY}/communications/conversations/${id}/attachments/${fileId}/download`),

    /** The list grows as events arrive. */
    async listen() {
      const heard: [name: string, data: unknown][] = [];
      const stream = await browser.send(`${COMPANY}/communications/stream`);
      const lifetime = new AbortController();
      // `pipeThrough` reads `signal` from its options, and the controller has one, so it can be
      // passed whole. The empty transform changes nothing but gives the abort a pipe to cut.
      const body = stream.body?.pipeThrough(new TransformStream(), lifetime);
      const read = async () => {
        for await (const event of streamedEvents(new Response(body))) heard.push(event);
      };
      // Not awaited, since reading lasts as long as the stream does. The promise is kept for the
      // clean-up.
      const reading = read();
      // This needs a running test, so `listen` cannot be called outside one. Aborting makes the
      // pending read fail, and `allSettled` waits for that end without failing the test.
      onTestFinished(async () => {
        lifetime.abort();
        await Promise.allSettled([reading]);
      });
      return heard;
    },
  };
}

function callsOf(browser: TestClient) {
  const call = browser.calls<ChatCalls>();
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
    // Wraps the bare text into the body that the route takes.
    saveDraft: (id: string, body: string) => call(`PUT ${CONVERSATION}/draft`)(id, { body }),
    setSettings: call(`PATCH ${CONVERSATION}/settings`),
    setPreferences: call(`PATCH ${CONVERSATION}/preferences`),
    markRead: call(`POST ${CONVERSATION}/read`),
    markUnread: call(`POST ${CONVERSATION}/unread`),
    signalTyping: call(`POST ${CONVERSATION}/typing`),
    pins: call(`GET ${CONVERSATION}/pins`),
    export: call(`GET ${CONVERSATION}/export`),
    schedule: call(`POST ${CONVERSATION}/scheduled`),

    messages: call(`GET ${CONVERSATION}/messages`),
    send: call(`POST ${CONVERSATION}/messages`),
    edit: call(`PATCH ${MESSAGE}`),
    remove: call(`DELETE ${MESSAGE}`),
    react: call(`POST ${MESSAGE}/reactions`),
    unreact: call(`DELETE ${MESSAGE}/reactions`),
    forward: call(`POST ${MESSAGE}/forward`),
    pin: call(`POST ${MESSAGE}/pin`),
    save: call(`POST ${MESSAGE}/save`),
    vote: call(`POST ${MESSAGE}/vote`),
    ack: call(`POST ${MESSAGE}/ack`),

    drafts: call('GET communications/chat/drafts'),
    people: call('GET communications/chat/people'),
    signalPresence: call('POST communications/chat/presence'),
    search: call('GET communications/chat/search'),
    saved: call('GET communications/chat/saved'),
    scheduled: call('GET communications/chat/scheduled'),
    cancelScheduled: call('DELETE communications/chat/scheduled/:id'),
    updateMemberSettings: call('PATCH communications/chat/settings'),
  };
}
