import { useState } from 'react';
import { useInterval } from '#core/async/use-interval.ts';

/** The time now, for a component that is then drawn anew every minute. */
export function useMinuteClock(): number {
  const [, redraw] = useState(0);
  useInterval(() => redraw(Date.now()), 60_000);
  return Date.now();
}
