import { useEffect, useState } from 'react';
import { useMediaQuery } from '#core/kit/styles/use-media-query.ts';
import { isInField } from './in-field.ts';

/** While the keyboard is open on a phone, what floats over the page lies over the line being written. */
export function useWritesByTouch(): boolean {
  const isByTouch = useMediaQuery('(pointer: coarse)');
  const [isInOne, setInOne] = useState(false);
  useEffect(() => {
    if (!isByTouch) return;
    const shown = new AbortController();
    const { signal } = shown;
    const look = () => setInOne(isInField(document.activeElement));
    document.addEventListener('focusin', look, { signal });
    document.addEventListener('focusout', look, { signal });
    return () => shown.abort();
  }, [isByTouch]);
  return isByTouch && isInOne;
}
