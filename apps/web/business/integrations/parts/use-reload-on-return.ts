import { useEffect } from 'react';
import { DRIVE_LINKED_MESSAGE } from '#contracts/integrations/integrations.ts';

/** Accounts are connected and files picked in other windows, in the desktop application always. */
export function useReloadOnReturn(reload: () => void): void {
  useEffect(() => {
    const listening = new AbortController();
    const hear = ({ data }: MessageEvent) => {
      if (data?.type === DRIVE_LINKED_MESSAGE) reload();
    };
    addEventListener('focus', () => reload(), { signal: listening.signal });
    addEventListener('message', hear, { signal: listening.signal });
    return () => listening.abort();
  }, [reload]);
}
