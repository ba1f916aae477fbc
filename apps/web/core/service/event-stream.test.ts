/*
 * Checks that the stream reader gives the same events however the bytes are cut, and which
 * failures it survives. Each text is read once whole and once byte by byte.
 */
import { expect, test, vi } from 'vitest';
import { readEventStream } from './event-stream.ts';

/** One byte a chunk: every block and every Arabic letter is cut apart. */
function trickling(text: string, failure?: Error): Response {
  const bytes = [...new TextEncoder().encode(text)];
  const body = new ReadableStream({
    pull(controller) {
      const byte = bytes.shift();
      if (byte !== undefined) controller.enqueue(Uint8Array.of(byte));
      else if (failure) controller.error(failure);
      else controller.close();
    },
  });
  return new Response(body);
}

// In the second case the lines join to `{"a":`, a carriage return, a line feed and `1}`, which
// JSON takes as white space. The last case has no two line feeds in a row, so its block never
// closes and is dropped.
test.each([
  { text: 'data: "مرحبًا"\n\ndata:2\n\n', events: ['مرحبًا', 2] },
  { text: 'event: delta\ndata: {"a":\r\ndata: 1}\n\n', events: [{ a: 1 }] },
  { text: ': comment\nevent: ping\nid: 4\n\n', events: [] },
  { text: 'data: {broken\n\ndata: 1\n\n', events: [1] },
  { text: 'data: 1\n\ndata: 2\n', events: [1] },
  { text: 'data: 1\r\n\r\n', events: [] },
])('$text gives $events, however it is cut', async ({ text, events }) => {
  vi.spyOn(console, 'warn').mockReturnValue();
  for (const answer of [new Response(text), trickling(text)]) {
    const seen: unknown[] = [];
    await readEventStream(answer, (event) => seen.push(event));
    expect(seen).toEqual(events);
  }
});

test('a failing handler does not stop the stream; a broken stream rejects after its events', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const cut = new Error('connection lost');
  // The mock records a call before it throws, so both events can be counted below.
  const onEvent = vi.fn(() => {
    throw new Error('handler failed');
  });
  await expect(readEventStream(trickling('data: 1\n\ndata: 2\n\n', cut), onEvent)).rejects.toBe(
    cut,
  );
  expect(onEvent.mock.calls).toEqual([[1], [2]]);
});
