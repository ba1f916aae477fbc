import { type RefObject, useEffect, useRef } from 'react';
import { isInField } from './in-field.ts';

/** A place to go on from, where the focus would otherwise be lost. */
export function focusHeading(within: Element | null): void {
  const heading = within?.querySelector<HTMLElement>('h1, h2');
  if (!heading) return;
  heading.tabIndex = -1;
  heading.focus({ preventScroll: true });
}

/** Its control has gone. */
export function isFocusLost(): boolean {
  return document.activeElement === document.body;
}

/**
 * Whoever goes to another page hears its heading, and Tab goes on from there: the link or row that
 * led to it may be gone. Within an area it has the focus only then, as a record may have opened beside
 * its list. The code of a page can still be on its way, and whoever works elsewhere stays.
 */
export function useHeadingFocus(
  page: RefObject<HTMLElement | null>,
  area: string,
  path: string,
): void {
  const shown = useRef({ area, path });
  const lastFocused = useLastFocused();
  useEffect(() => {
    const element = page.current;
    if (!element || shown.current.path === path) return;
    shown.current.path = path;
    // In the office's sheet the page itself takes it, as lists have no heading of their own there.
    if (isGone(lastFocused.current)) element.focus({ preventScroll: true });
    const left = document.activeElement;
    const observer = new MutationObserver(arrive);
    function arrive() {
      const heading = element?.querySelector('h1');
      if (!element || !heading?.checkVisibility()) return;
      const isOtherArea = shown.current.area !== area;
      shown.current.area = area;
      const focused = document.activeElement;
      const isLost =
        focused === element || (isFocusLost() && (isOtherArea || isGone(lastFocused.current)));
      const isResting = focused === left && focused?.closest('nav, header') && !isInField(focused);
      if (isLost || (isOtherArea && isResting)) focusHeading(element);
      // Once its record has loaded, a page may draw another heading in place of this one.
      if (lastFocused.current !== heading) observer.disconnect();
    }
    observer.observe(element, { subtree: true, childList: true });
    arrive();
    return () => observer.disconnect();
  }, [page, area, path, lastFocused]);
}

function useLastFocused(): RefObject<Element | null> {
  const last = useRef<Element | null>(null);
  useEffect(() => {
    const shown = new AbortController();
    const remember = ({ target }: FocusEvent) => {
      last.current = target instanceof Element ? target : null;
    };
    document.addEventListener('focusin', remember, { signal: shown.signal });
    return () => shown.abort();
  }, []);
  return last;
}

function isGone(element: Element | null): boolean {
  return element !== null && !element.checkVisibility();
}
