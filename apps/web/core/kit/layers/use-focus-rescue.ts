import { type RefObject, useEffect } from 'react';
import { focusHeading, isFocusLost } from '#core/browser/use-heading-focus.ts';

/**
 * A panel's `ref`. When a control goes that had the focus, as with a withdrawn right or at the end of
 * a call, the keyboard goes on from the panel's heading.
 */
export function rescueFocus(section: HTMLElement | null): (() => void) | undefined {
  if (!section) return;
  const shown = new AbortController();
  const { signal } = shown;
  let focused: EventTarget | null = null;
  const remember = ({ target }: FocusEvent) => {
    focused = target;
  };
  // Whoever presses elsewhere has left it, though nothing else may have the focus.
  const forget = () => {
    focused = null;
  };
  section.addEventListener('focusin', remember, { signal });
  document.addEventListener('pointerdown', forget, { signal, capture: true });
  const observer = new MutationObserver(() => {
    if (!(focused instanceof Node) || focused.isConnected) return;
    // What comes in the control's place may take the focus first.
    requestAnimationFrame(() => {
      if (signal.aborted || !focused || !isFocusLost()) return;
      section.focus({ preventScroll: true });
      focusHeading(section);
    });
  });
  observer.observe(section, { subtree: true, childList: true });
  return () => {
    shown.abort();
    observer.disconnect();
  };
}

/** For a panel whose `ref` serves something else too. */
export function useFocusRescue(panel: RefObject<HTMLElement | null>): void {
  useEffect(() => rescueFocus(panel.current), [panel]);
}
