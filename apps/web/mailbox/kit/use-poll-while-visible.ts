import { useInterval } from '#core/async/use-interval.ts';

/** A page that becomes visible again waits for the next tick. */
export function usePollWhileVisible(callback: () => void, everyMs: number, enabled = true): void {
  useInterval(() => document.hidden || callback(), enabled ? everyMs : null);
}
