/*
 * Reports idleness from one timer that pointer and key events on the window keep restarting, and
 * does so only while the preference is on.
 */
import { useEffect, useState } from 'react';
import { usePreferences } from '#core/preferences/preferences.ts';

const IDLE_AFTER_MS = 3000;

/** True while the person, having asked for a display that hides itself, neither points nor types. */
export function useAutoHide(): boolean {
  const hidesItself = usePreferences(({ hudAutoHide }) => hudAutoHide);
  const [isIdle, setIsIdle] = useState(false);

  useEffect(() => {
    if (!hidesItself) return;
    const watching = new AbortController();
    let timer: ReturnType<typeof setTimeout> | undefined;
    function wake() {
      setIsIdle(false);
      clearTimeout(timer);
      timer = setTimeout(() => setIsIdle(true), IDLE_AFTER_MS);
    }
    wake();
    // Capturing on the window hears the event before handlers further down, so one that stops
    // propagation cannot make an active person look idle.
    for (const event of ['pointermove', 'pointerdown', 'keydown']) {
      window.addEventListener(event, wake, { capture: true, signal: watching.signal });
    }
    return () => {
      watching.abort();
      clearTimeout(timer);
    };
  }, [hidesItself]);

  // Switching the preference off leaves isIdle as it was, so the preference is tested here again.
  return hidesItself && isIdle;
}
