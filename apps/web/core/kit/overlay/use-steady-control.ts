import { type FocusEvent, useState } from 'react';

/**
 * What disables a control is often its own press or choice. It then keeps the focus until somebody
 * leaves it, and only takes nothing more while `isHeld`: truly disabled, it would throw them back to
 * the page's start.
 */
export function useSteadyControl(disabled = false) {
  const [isFocused, setFocused] = useState(false);
  const isHeld = disabled && isFocused;
  return {
    isHeld,
    control: {
      disabled: disabled && !isFocused,
      'aria-disabled': isHeld || undefined,
      onFocus: () => setFocused(true),
      onBlur({ target }: FocusEvent) {
        // Another window may take the focus for a while.
        if (document.activeElement !== target) setFocused(false);
      },
    },
  };
}
