import { useLayoutEffect, useRef } from 'react';

const GAP_PX = 16;

/**
 * A long conversation opens at the first message that is unfolded, and not at its oldest. `column`
 * is for the element that scrolls. Bodies load later, and only then is there room to scroll so far.
 */
export function useStartAtNews() {
  const column = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const element = column.current;
    const unfolded = [...(element?.querySelectorAll<HTMLElement>('[data-expanded]') ?? [])];
    const start = (unfolded[0]?.offsetTop ?? 0) - GAP_PX;
    if (!element || start < element.clientHeight / 2) return;
    let reached = element.scrollTop;
    const growth = new ResizeObserver(() => {
      // Whoever has scrolled since stays there.
      if (element.scrollTop !== reached || reached >= start) return growth.disconnect();
      element.scrollTop = start;
      reached = element.scrollTop;
    });
    for (const card of unfolded) growth.observe(card);
    return () => growth.disconnect();
  }, []);
  return column;
}
