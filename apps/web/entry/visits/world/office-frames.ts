import { useEffect, useEffectEvent } from 'react';
import type { OfficeFrame } from '#contracts/visitors/office-frames.ts';
import { type OfficeEvent, officeEventBuffer } from '#core/live/live-events.ts';

/** By payload. Told again, a notice would repeat and an event that was left would be joined anew. */
const handled = new WeakSet<object>();

/**
 * Also the frames that came before the overlay's code did. `onRejoined` precedes the frames of a
 * new connection, in which the service says again what still holds.
 */
export function useOfficeFrames(handler: (frame: OfficeFrame) => void, onRejoined: () => void) {
  const rejoin = useEffectEvent(onRejoined);
  const handle = useEffectEvent((frame: OfficeEvent) => {
    if (handled.has(frame.payload)) return;
    handled.add(frame.payload);
    handler(frame as OfficeFrame);
  });
  useEffect(() => {
    const listening = new AbortController();
    const { signal } = listening;
    // Not at once: an overlay that is mounted twice in a row forgets what it was told in between.
    queueMicrotask(() => {
      if (!signal.aborted) for (const frame of [...officeEventBuffer]) handle(frame);
    });
    window.addEventListener('velkari:office', ({ detail }) => handle(detail), { signal });
    window.addEventListener('velkari:live-joined', () => rejoin(), { signal });
    return () => listening.abort();
  }, []);
}
