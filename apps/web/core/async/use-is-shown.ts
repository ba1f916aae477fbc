import { type RefObject, useEffect, useRef } from 'react';

/** For what an answer does elsewhere when its part of the page is gone by then. */
export function useIsShown(): RefObject<boolean> {
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);
  return isShown;
}
