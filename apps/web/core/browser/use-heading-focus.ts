import { type RefObject, useEffect, useRef } from 'react';
import { isInField } from './in-field.ts';

/** A place to go on from, where the focus would otherwise be lost. */
export function focusHeading(within: Element | null): void {
  const heading = within?.querySelector<HTMLElement>('h1, h2');
  if (!heading) return;
  heading.tabIndex = -1;
  heading.focus({ preventScroll: true });
}

/**
 * Whoever goes to another area hears its heading, and Tab goes on from there: the link that led to
 * it may be gone. The code of a page can still be on its way, and whoever works elsewhere stays.
 */
export function useHeadingFocus(page: RefObject<HTMLElement | null>, area: string): void {
  const shown = useRef(area);
  useEffect(() => {
    const element = page.current;
    if (!element || shown.current === area) return;
    shown.current = area;
    const left = document.activeElement;
    const observer = new MutationObserver(arrive);
    function arrive() {
      if (!element?.querySelector('h1')) return;
      observer.disconnect();
      const focused = document.activeElement;
      const isResting = focused === left && focused?.closest('nav, header') && !isInField(focused);
      if (focused === document.body || isResting) focusHeading(element);
    }
    observer.observe(element, { subtree: true, childList: true });
    arrive();
    return () => observer.disconnect();
  }, [page, area]);
}
