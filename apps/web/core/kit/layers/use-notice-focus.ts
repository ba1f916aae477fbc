import { type RefObject, useEffect } from 'react';
import { isInField } from '#core/browser/in-field.ts';
import { isFocusLost } from '#core/browser/use-heading-focus.ts';
import { tabStopsIn } from './use-focus-trap.ts';

/**
 * For a ringing call or the end of a session. Such a notice lies at the end of the document, dozens of
 * stops away: the next Tab leads to it, and from its last button back. Not from a field, where the
 * next letters are already on their way; and a dialog passes its own Tab on. Whoever was called away
 * goes on where they were once the notice has gone.
 */
export function useNoticeFocus(notice: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const element = notice.current;
    if (!element) return;
    // The latest may be the dialog for signing in, which goes with the notice, or a button that the
    // call disables.
    const left: HTMLElement[] = [];
    const placeLeft = () => left.findLast((place) => place.matches(':root :not(:disabled)'));
    let wasReached = false;

    function onFocus({ relatedTarget }: FocusEvent) {
      wasReached = true;
      const isFromOutside =
        relatedTarget instanceof HTMLElement && !element?.contains(relatedTarget);
      if (isFromOutside) left.push(relatedTarget);
    }
    function onKeyDown(event: KeyboardEvent) {
      const focused = document.activeElement;
      if (event.key !== 'Tab' || event.defaultPrevented || !element || !focused) return;
      if ([focused, placeLeft()].some((place) => place?.closest('[aria-modal="true"]'))) return;
      const stops = tabStopsIn(element);
      const edges = event.shiftKey ? [element, stops[0]] : [stops.at(-1)];
      const isCalled = !wasReached && stops.length > 0 && !isInField(focused);
      const next = edges.includes(focused as HTMLElement) ? placeLeft() : isCalled ? element : null;
      if (!next?.isConnected) return;
      event.preventDefault();
      next.focus({ preventScroll: true });
    }
    const shown = new AbortController();
    element.addEventListener('focusin', onFocus, { signal: shown.signal });
    document.addEventListener('keydown', onKeyDown, { signal: shown.signal });
    return () => {
      shown.abort();
      if (isFocusLost()) placeLeft()?.focus({ preventScroll: true });
    };
  }, [notice]);
}
