import { useEffect } from 'react';
import { useLiveStore } from '#core/live/live-store.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';

/** What a running office answers, such as that a seat is taken, becomes a notice. */
export function useLiveNotices(): void {
  useEffect(
    () =>
      useLiveStore.subscribe(({ connection, error }) => {
        if (error === null || connection !== 'connected') return;
        worldUiStore.getState().notify(error);
        queueMicrotask(forgetAnswer);
      }),
    [],
  );
}

/** The same answer given twice is shown twice. One that ended the connection stays as its reason. */
function forgetAnswer(): void {
  if (useLiveStore.getState().connection === 'connected') useLiveStore.setState({ error: null });
}

/** The connection gives up after half a minute; the network may well stay away for longer. */
export function useRejoinWhenOnline(): void {
  const engine = useWorldClient();
  useEffect(() => {
    const watching = new AbortController();
    function rejoin() {
      // One that the service ended, for a second window perhaps, is no longer attached.
      const isDown = useLiveStore.getState().connection !== 'connected';
      if (isDown && engine.live.attached) engine.retryLive();
    }
    window.addEventListener('online', rejoin, { signal: watching.signal });
    return () => watching.abort();
  }, [engine]);
}
