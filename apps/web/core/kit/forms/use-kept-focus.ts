import { type FocusEvent, useEffect, useRef } from 'react';

/** A field that is disabled loses the focus; the keyboard goes on where it was, and the view stays. */
export function useKeptFocus(isDisabled: boolean) {
  const meant = useRef<EventTarget | null>(null);
  useEffect(() => {
    const isLost = !isDisabled && document.activeElement === document.body;
    if (isLost && meant.current instanceof HTMLElement)
      meant.current.focus({ preventScroll: true });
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
