import { type RefObject, useEffect, useRef } from 'react';
import { isInField } from './in-field.ts';

/** A place to go on from, where the focus would otherwise be lost. */
export function focusHeading(within: Element | null): void {
  const heading = headingIn(within);
  if (heading) giveFocus(heading);
}

/** Whoever leaves a field by key stays beside it: from the page itself, Tab would begin anew. */
export function leaveField(field: HTMLElement): void {
  const heading = field.closest('section')?.querySelector<HTMLElement>('h2, h3');
  if (heading) giveFocus(heading);
  else field.blur();
}

function giveFocus(heading: HTMLElement): void {
  heading.tabIndex = -1;
  heading.focus({ preventScroll: true });
}

/**
 * The one that names the page. On a phone, the list behind an open record is hidden with its own
 * heading.
 */
function headingIn(within: Element | null): HTMLElement | undefined {
  const headings = [...(within?.querySelectorAll<HTMLElement>('h1, h2') ?? [])];
  const shown = headings.filter((heading) => heading.checkVisibility());
  return shown.find(({ dataset }) => dataset.pageTitle !== undefined) ?? shown[0];
}

/** Its control has gone, or is hidden and about to lose it. */
export function isFocusLost(): boolean {
  const { activeElement, body } = document;
  return !activeElement || activeElement === body || isGone(activeElement);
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
  cameFromWithin = false,
): void {
  const shown = useRef(cameFromWithin ? { area: '', path: '' } : { area, path });
  const lastFocused = useLastFocused();
  useEffect(() => {
    const element = page.current;
    if (!element || shown.current.path === path) return;
    shown.current.path = path;
    // In the office's sheet the page itself takes it, as lists have no heading of their own there.
    if (isGone(lastFocused.current)) element.focus({ preventScroll: true });
    const left = document.activeElement;
    let given: Element | null = null;
    const observer = new MutationObserver(arrive);
    function arrive() {
      const heading = headingIn(element);
      if (!element || !heading) return;
      const isOtherArea = shown.current.area !== area;
      shown.current.area = area;
      const focused = document.activeElement;
      // Or the first heading, which a closing dialog gave it too, where one that says more has come since.
      const isResumed = focused === element || focused === given || focused?.matches('h1');
      const isLost = isFocusLost() && (isOtherArea || isGone(lastFocused.current));
      // The phone's navigation closes behind its link, and gives the focus to its button.
      const isWaiting = focused === left || isGone(left);
      const isResting = isWaiting && focused?.closest('nav, header') && !isInField(focused);
      if (isResumed || isLost || (isOtherArea && isResting)) {
        focusHeading(element);
        given = heading;
      }
      // The control that led here may go a moment later, and so may the heading of a page that loads.
      if (![heading, left].includes(lastFocused.current)) observer.disconnect();
    }
    // Whoever has gone on to something in the page stays there, or beside it when it goes.
    function goOn({ target }: FocusEvent) {
      const isArriving = target === element || (target as Element).matches('h1, h2');
      if (!isArriving) observer.disconnect();
    }
    element.addEventListener('focusin', goOn);
    observer.observe(element, { subtree: true, childList: true });
    arrive();
    return () => {
      element.removeEventListener('focusin', goOn);
      observer.disconnect();
    };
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
