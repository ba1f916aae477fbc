import { useEffect, useState } from 'react';
import { useMediaQuery } from '#core/kit/styles/use-media-query.ts';
import { isInField } from './in-field.ts';

/** A tap leaves the field before it presses: what came back at once would take that press. */
const PRESS_MS = 250;

/** While the keyboard is open on a phone, what floats over the page lies over the line being written. */
export function useWritesByTouch(): boolean {
  const isByTouch = useMediaQuery('(pointer: coarse)');
  const [isInOne, setInOne] = useState(false);
  useEffect(() => {
    if (!isByTouch) return;
    const shown = new AbortController();
    const { signal } = shown;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const look = () => {
      clearTimeout(timer);
      const isIn = isInField(document.activeElement);
      timer = setTimeout(() => setInOne(isIn), isIn ? 0 : PRESS_MS);
    };
    document.addEventListener('focusin', look, { signal });
    document.addEventListener('focusout', look, { signal });
    return () => {
      shown.abort();
      clearTimeout(timer);
    };
  }, [isByTouch]);
  return isByTouch && isInOne;
}
