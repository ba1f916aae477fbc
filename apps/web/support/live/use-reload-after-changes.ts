import { useEffect, useRef, useState } from 'react';
import type { ChangeEvent } from '#contracts/support/support.ts';
import type { ResourceState } from '#core/resources/use-resource.ts';
import { useSupportChanges } from './stream-hooks.ts';

const SUPPORT_RELOAD_DELAY_MS = 250;
/** A busy desk never pauses, and must be shown all the same. */
const LONGEST_WAIT_MS = 2000;

/** Many changes at once are one reload, which waits for the load before it. */
export function useReloadAfterChanges(
  { reload, isRefreshing }: ResourceState<unknown>,
  filter?: (change: ChangeEvent) => boolean,
): void {
  const [isDue, setIsDue] = useState(false);
  // A load under way ends first: thrown away again and again, none would ever be shown.
  useEffect(() => {
    if (!isDue || isRefreshing) return;
    setIsDue(false);
    reload();
  }, [isDue, isRefreshing, reload]);

  function announce() {
    firstAt.current = null;
    setIsDue(true);
  }

  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const firstAt = useRef<number | null>(null);
  useSupportChanges((change) => {
    if (!filter?.(change)) return;
    clearTimeout(timer.current);
    firstAt.current ??= Date.now();
    const delayMs = Math.min(
      SUPPORT_RELOAD_DELAY_MS,
      firstAt.current + LONGEST_WAIT_MS - Date.now(),
    );
    timer.current = setTimeout(announce, delayMs);
  }, filter !== undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
}
