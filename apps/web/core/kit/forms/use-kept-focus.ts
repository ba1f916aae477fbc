import { type FocusEvent, useEffect, useRef } from 'react';

const ENABLED = ':is(input, select, textarea, button):enabled';

/** A field that is disabled loses the focus; the keyboard goes on where it was, and the view stays. */
export function useKeptFocus(isDisabled: boolean) {
  const meant = useRef<EventTarget | null>(null);
  useEffect(() => {
    const { current } = meant;
    const isLost = !isDisabled && document.activeElement === document.body;
    if (!isLost || !(current instanceof HTMLElement)) return;
    current.focus({ preventScroll: true });
    if (!current.matches(':disabled')) return;
    // Whoever added something has emptied its form, and can begin the next at its first field.
    const next = current.closest('form, li')?.querySelector<HTMLElement>(ENABLED);
    next?.focus({ preventScroll: true });
  }, [isDisabled]);
  return {
    onFocus({ target }: FocusEvent) {
      meant.current = target;
    },
    onBlur({ target, relatedTarget }: FocusEvent) {
      if (!target.matches(':disabled')) meant.current = relatedTarget;
    },
  };
}
