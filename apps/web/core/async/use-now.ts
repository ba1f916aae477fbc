import { useReducer } from 'react';
import { useInterval } from './use-interval.ts';

/** The time now, for a component that is then drawn anew every `everyMs`, unless that is null. */
export function useNow(everyMs: number | null = 60_000): number {
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  useInterval(redraw, everyMs);
  return Date.now();
}
