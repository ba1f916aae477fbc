import { useEffect } from 'react';
import { DRIVE_LINKED_MESSAGE } from '#contracts/integrations/integrations.ts';
import { onProviderReturn } from '#core/routes/provider-window.ts';

/** Accounts are connected and files picked in other windows, in the desktop application always. */
export function useReloadOnReturn(reload: () => void): void {
  useEffect(() => onReturn(reload), [reload]);
}

/** "Taking you to the provider…" is no longer true once the person is back. */
export function clearOnReturn(runner: { clear(): void }): void {
  const stop = onReturn(() => {
    stop();
    runner.clear();
  });
}

/** The other window may also end while this one has the focus. Gives the function that stops. */
function onReturn(react: () => void): () => void {
  const listening = new AbortController();
  const { signal } = listening;
  const hear = ({ data }: MessageEvent) => {
    if (data?.type === DRIVE_LINKED_MESSAGE) react();
  };
  addEventListener('focus', () => react(), { signal });
  addEventListener('message', hear, { signal });
  signal.addEventListener('abort', onProviderReturn(react));
  return () => listening.abort();
}
