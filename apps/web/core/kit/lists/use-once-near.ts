import { useEffect, useRef, useState } from 'react';
import { useIsPrinting } from '#core/browser/use-is-printing.ts';

const NEAR = '600px';

/** Enough for the first picture, before it is known which rows are near the screen. */
export const DRAWN_AT_ONCE = 20;

/**
 * For each row of a long list: whether it has ever been near the screen, where the first ones are.
 * Until then its name will do, for the keyboard and the browser's search.
 */
export function useOnceNear<Row extends Element>(isFirst: boolean) {
  const row = useRef<Row>(null);
  const [isNear, setNear] = useState(isFirst);
  const isPrinting = useIsPrinting();

  useEffect(() => {
    if (isNear || !row.current) return;
    const observer = new IntersectionObserver(
      (changes) => changes.some(({ isIntersecting }) => isIntersecting) && setNear(true),
      { rootMargin: NEAR, scrollMargin: NEAR },
    );
    observer.observe(row.current);
    return () => observer.disconnect();
  }, [isNear]);

  return { row, isNear: isNear || isPrinting };
}
