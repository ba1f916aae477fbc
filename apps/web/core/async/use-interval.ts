import { useEffect, useEffectEvent } from 'react';

/**
 * Calls the newest `tick` every `everyMs`, not at first, and never while that is null:
 * for clocks and countdowns. A resource takes `usePolling`.
 */
export function useInterval(tick: () => void, everyMs: number | null): void {
  const onTick = useEffectEvent(tick);
  useEffect(() => {
    if (everyMs === null) return;
    const timer = setInterval(() => onTick(), everyMs);
    return () => clearInterval(timer);
  }, [everyMs]);
}

/** A page that becomes visible again waits for the next tick. */
export function usePollWhileVisible(callback: () => void, everyMs: number, enabled = true): void {
  useInterval(() => document.hidden || callback(), enabled ? everyMs : null);
}
