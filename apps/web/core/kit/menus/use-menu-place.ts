/*
 * Works out where an open menu lies and keeps that up to date while it is shown. A layout effect
 * measures before the browser paints, then again on every resize or scroll and whenever the
 * anchor, alignment or item count changes.
 */
import { type RefObject, useLayoutEffect, useState } from 'react';
import { type MenuPlace, placeMenu } from './menu-placement.ts';

/** Null until it is measured. `itemCount` has it measured again. */
export function useMenuPlace(
  anchor: HTMLElement | null,
  menu: RefObject<HTMLElement | null>,
  align: 'start' | 'end',
  itemCount: number,
) {
  const [place, setPlace] = useState<MenuPlace | null>(null);
  useLayoutEffect(() => {
    function measure() {
      // With either element missing, the last place stands, which is null at first.
      if (!menu.current || !anchor) return;
      setPlace(
        placeMenu({
          anchor: anchor.getBoundingClientRect(),
          menu: menu.current.getBoundingClientRect(),
          // Without a scroll bar's width, as fixed positions count it.
          view: { width: document.documentElement.clientWidth, height: window.innerHeight },
          align,
          isRtl: document.dir === 'rtl',
        }),
      );
    }
    measure();
    const shown = new AbortController();
    window.addEventListener('resize', measure, { signal: shown.signal });
    // Scroll events do not bubble; only capturing lets the window hear an inner container scroll.
    window.addEventListener('scroll', measure, { capture: true, signal: shown.signal });
    return () => shown.abort();
  }, [anchor, menu, align, itemCount]);
  return place;
}
