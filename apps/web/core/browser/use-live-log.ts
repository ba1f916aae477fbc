import { useEffect, useState } from 'react';

/** Long enough for the history to be drawn, and too short for an answer to it. */
const SETTLING_MS = 500;

/** A log's `aria-live`: what comes into it is read out, but not the history that it opens with. */
export function useLiveLog(isLoading: boolean): 'polite' | 'off' {
  const [isSettled, setSettled] = useState(false);
  useEffect(() => {
    if (isLoading) return;
    const timer = setTimeout(() => setSettled(true), SETTLING_MS);
    return () => {
      clearTimeout(timer);
      setSettled(false);
    };
  }, [isLoading]);
  return isSettled ? 'polite' : 'off';
}
