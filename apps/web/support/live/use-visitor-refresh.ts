/*
 * Keeps visitor data fresh from two sources, the event stream and a regular poll, which both end
 * in the same `reload`. Events only set a flag, and an effect turns the flag into one delayed
 * reload.
 */
import { useEffect, useState } from 'react';
import { usePollWhileVisible } from '#core/async/use-interval.ts';
import type { ResourceState } from '#core/resources/use-resource.ts';
import { useSupportVisitorEvents } from './stream-hooks.ts';

const AFTER_EVENT_MS = 500;
const REFRESH_MS = 15_000;

/** Reloads after visitors have moved, and by the clock while the page is visible. */
export function useVisitorRefresh(
  { reload }: Pick<ResourceState<unknown>, 'reload'>,
  enabled: boolean,
  { visitId, everyMs = REFRESH_MS }: { visitId?: string; everyMs?: number } = {},
): void {
  const [hasMoved, setHasMoved] = useState(false);
  useSupportVisitorEvents((event) => {
    if (!visitId || event.visitId === visitId) setHasMoved(true);
  }, enabled);

  useEffect(() => {
    if (!hasMoved || !enabled) return;
    // Further events leave the flag true and so do not restart the timer: events at 0 and 300 ms
    // give one reload, at about 500 ms.
    const timer = setTimeout(() => {
      setHasMoved(false);
      reload();
    }, AFTER_EVENT_MS);
    return () => clearTimeout(timer);
  }, [hasMoved, enabled, reload]);

  usePollWhileVisible(reload, everyMs, enabled);
}
