import { useEffect, useEffectEvent } from 'react';

/** Key presses anywhere in the window, except in a field and those that are handled already. */
export function usePageKeys(onKey: (event: KeyboardEvent) => void): void {
  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    if (!event.defaultPrevented && !isInField(event.target)) onKey(event);
  });
  useEffect(() => {
    const shown = new AbortController();
    window.addEventListener('keydown', (event) => onKeyDown(event), { signal: shown.signal });
    return () => shown.abort();
  }, []);
}

function isInField(target: EventTarget | null): boolean {
  if (!(target instanceof HTMLElement)) return false;
  return target.isContentEditable || target.closest('input, textarea, select') !== null;
}
