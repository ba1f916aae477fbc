import { type RefObject, useEffect, useEffectEvent } from 'react';
import { isInField } from './in-field.ts';

/**
 * Key presses anywhere in the window, except in a field and those that are handled already. Keys
 * that act on a `control` rest while a dialog lies over it. `first` hears them before the office,
 * which claims some for itself.
 */
export function usePageKeys(
  onKey: (event: KeyboardEvent) => void,
  control?: RefObject<Element | null>,
  { first = false } = {},
): void {
  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    const dialog = document.activeElement?.closest('[aria-modal="true"]');
    const isCovered = control && dialog && !dialog.contains(control.current);
    if (!event.defaultPrevented && !isInField(event.target) && !isCovered) onKey(event);
  });
  useEffect(() => {
    const shown = new AbortController();
    const { signal } = shown;
    window.addEventListener('keydown', (event) => onKeyDown(event), { capture: first, signal });
    return () => shown.abort();
  }, [first]);
}
