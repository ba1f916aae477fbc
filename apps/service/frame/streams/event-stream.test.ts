/*
 * Checks what a server-sent event stream puts on the wire and when it ends. The first three tests
 * build a stream directly and keep its sink, so they can send and read the abort signal from
 * outside. The last goes through a signed-in browser and a mounted route, because there the end
 * depends on who signs in next.
 */
import { expect, test } from 'vitest';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { samplePerson } from '#service/sample/people.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';
import { type EventSink, eventStream, memberStream } from './event-stream.ts';

test('line breaks in the data do not end a block, and nothing follows the close', async () => {
  const response = eventStream(({ send, close }) => {
    send('delta', { type: 'delta', text: 'one\r\n\ntwo' });
    close();
    // Once closed, a send is dropped and a second close does nothing, so neither may throw here.
    send('ready', {});
    close();
  });
  expect(await response.text()).toBe(
    'event: delta\ndata: {"type":"delta","text":"one\\r\\n\\ntwo"}\n\n',
  );
});

test('the sender learns that the reader has gone', async () => {
  const sinks: EventSink[] = [];
  await eventStream((sink) => void sinks.push(sink)).body?.cancel();
  expect(sinks[0]?.signal.aborted).toBe(true);
  expect(() => sinks[0]?.send('ready', {})).not.toThrow();
});

test('a stream that nobody reads ends instead of filling the memory', () => {
  const sinks: EventSink[] = [];
  eventStream((sink) => void sinks.push(sink));
  const conversationId = 'x'.repeat(1024 * 1024);
  // Each message is slightly over 1 MiB and the unread limit is 4 MiB, so the fourth already
  // closes the stream and the other six are dropped.
  for (let sent = 0; sent < 10; sent++) sinks[0]?.send('changed', { conversationId });
  expect(sinks[0]?.signal.aborted).toBe(true);
});

// Tabs share one stream, so the newcomer's tab would hear the events of the person before.
test.each([
  { who: 'employee', ends: true },
  { who: 'owner', ends: false },
] as const)('when the $who signs in on the owner’s browser, ends is $ends', async (next) => {
  const sinks: EventSink[] = [];
  const service = await startTestService({
    name: 'news',
    mount({ company }) {
      company.get('/news', (c) =>
        memberStream(c.var, (sink) => {
          sinks.push(sink);
          return [];
        }),
      );
    },
  });
  const browser = await service.signIn('owner');
  await browser.send(`${COMPANY}/news`);
  const { email } = samplePerson(next.who);
  await browser.post('product/auth/login', { email, password: SAMPLE_PASSWORD });
  expect(sinks[0]?.signal.aborted).toBe(next.ends);
});
