import { randomUUID } from 'node:crypto';
import { onTestFinished } from 'vitest';
import { chatApi } from '#communications/chat/chat-api.ts';
import type { ChatMessageInput } from '#contracts/communications/chat-forms.ts';
import { readNamedEvents } from '#core/service/event-stream.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import type { Service } from '#service/service.ts';
import { COMPANY, signInTo } from '#service/testing/test-service.ts';

export type ChatClient = Awaited<ReturnType<typeof chatClient>>;

/** One of the sample people, with the page's own calls. */
export async function chatClient(service: Service, key: SampleKey) {
  const browser = await signInTo(service, key);
  const api = chatApi(SAMPLE_COMPANY_ID, browser.api);
  return {
    ...api,
    browser,
    id: samplePerson(key).accountId,

    say: (id: string, body: string, more: Partial<ChatMessageInput> = {}) =>
      api.send(id, { body, clientId: randomUUID(), ...more }),

    bodiesIn: async (id: string) =>
      (await api.messages(id, { limit: 200 })).items.map(({ body }) => body),

    listed: async (id: string) => (await api.conversations()).find((one) => one.id === id),

    download: (id: string, fileId: string) =>
      browser.send(`${COMPANY}/communications/conversations/${id}/attachments/${fileId}/download`),

    /** The list grows as events arrive. */
    async listen() {
      const heard: [name: string, data: unknown][] = [];
      const stream = await browser.send(`${COMPANY}/communications/stream`);
      const lifetime = new AbortController();
      const body = stream.body?.pipeThrough(new TransformStream(), lifetime);
      const reading = readNamedEvents(new Response(body), (...event) => heard.push(event));
      onTestFinished(async () => {
        lifetime.abort();
        await Promise.allSettled([reading]);
      });
      return heard;
    },
  };
}
