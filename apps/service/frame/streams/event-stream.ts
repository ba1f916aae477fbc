import type { StreamEvents } from '#contracts/stream-events.ts';
import type { MemberContext } from '#service/frame/context.ts';
import type { Border } from '#service/frame/route.ts';

/** A reader who is this far behind has stopped reading. */
const MAX_UNREAD_BYTES = 4 * 1024 * 1024;

export interface EventSink {
  /** Aborted once the reader has gone or the stream is closed; `send` then does nothing. */
  signal: AbortSignal;
  send<Name extends keyof StreamEvents>(event: Name, data: StreamEvents[Name]): void;
  close(): void;
}

/**
 * An answer that goes on as server-sent events until either side closes it. The stream outlives
 * the request's transaction: what `start` writes later needs `store.transaction` of its own.
 */
export function eventStream(
  start: (sink: EventSink) => void | Promise<void>,
  border?: Border,
): Response {
  const lifetime = new AbortController();
  const { signal } = lifetime;
  const source: UnderlyingDefaultSource<Uint8Array> = {
    async start(controller) {
      const send: EventSink['send'] = (event, data) => {
        const told = border?.tell(event, data) ?? data;
        // Readers end a block at two line feeds and know no carriage returns.
        const block = `event: ${event}\ndata: ${JSON.stringify(told)}\n\n`;
        if (!signal.aborted) controller.enqueue(Buffer.from(block));
        if ((controller.desiredSize ?? 0) < 0) close();
      };
      const close = () => {
        if (!signal.aborted) controller.close();
        lifetime.abort();
      };
      try {
        await start({ signal, send, close });
      } catch (failure) {
        lifetime.abort();
        throw failure;
      }
    },
    cancel: () => lifetime.abort(),
  };
  const room = new ByteLengthQueuingStrategy({ highWaterMark: MAX_UNREAD_BYTES });
  const body = new ReadableStream(source, room);
  return new Response(body, { headers: { 'Content-Type': 'text/event-stream; charset=utf-8' } });
}

/**
 * Begins with the event "ready". Ends with the reader's session or a change of their rights; the
 * page then asks anew. `listen` gives the ways to stop what it has started.
 */
export function memberStream(
  { events, session, member, border }: MemberContext,
  listen: (sink: EventSink) => (() => void)[],
): Response {
  return eventStream((sink) => {
    sink.send('ready', {});
    const stops = [
      ...listen(sink),
      events.on('sessionEnded', ({ sessionId }) => sessionId === session.id && sink.close()),
      events.on('memberChanged', ({ memberId }) => memberId === member.id && sink.close()),
    ];
    for (const stop of stops) sink.signal.addEventListener('abort', stop);
  }, border);
}
