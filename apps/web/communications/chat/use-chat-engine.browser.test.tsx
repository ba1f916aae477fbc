/*
 * Runs the real hooks in a browser against a stubbed `fetch`, moving one host from stream to
 * socket and back before it is unmounted. Each stream request leaves its abort signal in a list,
 * and those not aborted count as open.
 */
import { StrictMode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { ChatEngine } from './chat-engine.ts';
import { useChatDraft } from './use-chat-draft.ts';
import { useChatEngine } from './use-chat-engine.ts';

/** A service without conversations, whose streams say "ready" and stay open. */
function serveEmptyChat(): AbortSignal[] {
  const streams: AbortSignal[] = [];
  vi.stubGlobal('fetch', async (url: string, { signal }: RequestInit) => {
    // All other requests get an empty list, which is enough for the engine to become ready.
    if (!url.endsWith('/stream') || !signal) return Response.json([]);
    streams.push(signal);
    const ready = new TextEncoder().encode('event: ready\ndata: {}\n\n');
    // The source never closes, so the stream stays open until the signal breaks the pipe, as it
    // would a real response.
    return new Response(
      new ReadableStream({ start: (stream) => stream.enqueue(ready) }).pipeThrough(
        new TransformStream(),
        { signal },
      ),
    );
  });
  onTestFinished(() => void vi.unstubAllGlobals());
  return streams;
}

test('the stream gives way to the office’s socket, and a keystroke leaves the host alone', async () => {
  const streams = serveEmptyChat();
  const openStreams = () => streams.filter(({ aborted }) => !aborted).length;
  const engines: ChatEngine[] = [];
  const Composer = ({ engine }: { engine: ChatEngine }) => useChatDraft(engine, 'c1');
  function Host({ liveSocket }: { liveSocket: boolean }) {
    const engine = useChatEngine({ org: 'o1', userId: 'u1', surface: 'world', liveSocket });
    engines.push(engine);
    return <Composer engine={engine} />;
  }
  const container = document.createElement('div');
  const root = createRoot(container);
  const show = (liveSocket: boolean) =>
    root.render(
      <StrictMode>
        <Host liveSocket={liveSocket} />
      </StrictMode>,
    );

  show(false);
  await expect.poll(() => engines.at(-1)).toMatchObject({ status: 'ready', streaming: true });
  // StrictMode runs effects, cleans them up and runs them again in development; only one stream
  // may remain from that.
  expect(openStreams()).toBe(1);
  const renders = engines.length;
  // Flushed at once, so the text and the number of host renders can be compared right after.
  flushSync(() => engines.at(-1)?.setDraft('c1', 'Hello'));
  expect([container.textContent, engines.length]).toEqual(['Hello', renders]);

  show(true);
  await expect.poll(openStreams).toBe(0);
  // The socket counts as streaming too, so the flag holds although no stream is open.
  expect(engines.at(-1)?.streaming).toBe(true);
  show(false);
  await expect.poll(openStreams).toBe(1);
  root.unmount();
  // Checked without polling: unmounting itself has to end the stream.
  expect(openStreams()).toBe(0);
});
