import { type ChangeEvent, type KeyboardEvent, useRef, useState } from 'react';

/** A list that was opened takes longer to choose from; a closed one changes with the key itself. */
const SAME_PRESS_MS = 200;

/**
 * The handlers of a native select whose choice is acted on at once. Closed, it changes with every
 * arrow key: such a choice waits for Enter, or until the select is left. Escape drops it.
 */
export function useSettledChoice<Value extends string>(
  value: Value,
  onChange: (value: Value) => void,
) {
  const [tried, setTried] = useState<Value | null>(null);
  const lastKeyAt = useRef(Number.NEGATIVE_INFINITY);

  function settle() {
    setTried(null);
    if (tried !== null && tried !== value) onChange(tried);
  }

  return {
    value: tried ?? value,
    onChange({ currentTarget }: ChangeEvent<HTMLSelectElement>) {
      const chosen = currentTarget.value as Value;
      const isByKey = performance.now() - lastKeyAt.current < SAME_PRESS_MS;
      setTried(isByKey ? chosen : null);
      if (!isByKey) onChange(chosen);
    },
    onKeyDown(event: KeyboardEvent) {
      const isLast = ['Enter', 'Escape', 'Tab'].includes(event.key);
      lastKeyAt.current = isLast ? Number.NEGATIVE_INFINITY : performance.now();
      if (tried === null || !isLast || event.key === 'Tab') return;
      event.preventDefault();
      if (event.key === 'Enter') settle();
      else setTried(null);
    },
    // Later: a question that it brings up gives the focus back to where it has gone by then.
    onBlur: () => void setTimeout(settle),
  };
}
