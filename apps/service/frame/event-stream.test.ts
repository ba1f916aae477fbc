/*
 * Reads an event stream as raw text and cancels one from the reader's side.
 */
import { expect, test } from 'vitest';
import { type EventSink, eventStream } from './event-stream.ts';

test('line breaks in the data do not end a block, and nothing follows the close', async () => {
  const response = eventStream(({ send, close }) => {
    // A blank line ends an event, so the breaks must arrive as JSON escapes within one `data:`
    // line.
    send('delta', { text: 'one\r\n\ntwo' });
    close();
    send('late', {});
    close();
  });
  expect(await response.text()).toBe('event: delta\ndata: {"text":"one\\r\\n\\ntwo"}\n\n');
});

test('the sender learns that the reader has gone', async () => {
  const sinks: EventSink[] = [];
  await eventStream((sink) => void sinks.push(sink)).body?.cancel();
  expect(sinks[0]?.signal.aborted).toBe(true);
  expect(() => sinks[0]?.send('late', {})).not.toThrow();
});
