import { type RefObject, useEffect, useState } from 'react';

const FOCUSABLE = 'button:not(:disabled), input:not(:disabled), select, textarea, [tabindex="0"]';
/** Everything that Tab really stops at: a link after the last button must stay within reach. */
const TAB_STOPS = `:is(${FOCUSABLE}, a[href], summary):not(:disabled, [tabindex="-1"])`;

/** Takes the focus into a layer, keeps Tab inside it, and gives the focus back when it goes away. */
export function useFocusTrap(container: RefObject<HTMLElement | null>): void {
  // A field with `autoFocus` takes the focus before any effect could see where it was.
  const [focusedBeforeDrawing] = useState(() => document.activeElement);

  useEffect(() => {
    const layer = container.current;
    if (!layer) return;
    const hasFocus = layer.contains(document.activeElement);
    const opener = hasFocus ? focusedBeforeDrawing : document.activeElement;
    if (!hasFocus) firstToFocus(layer)?.focus({ preventScroll: true });

    const onKeyDown = (event: KeyboardEvent) => wrapTab(event, layer);
    layer.addEventListener('keydown', onKeyDown);
    return () => {
      layer.removeEventListener('keydown', onKeyDown);
      if (opener instanceof HTMLElement) opener.focus({ preventScroll: true });
    };
  }, [container, focusedBeforeDrawing]);
}

function firstToFocus(layer: HTMLElement): HTMLElement | null {
  return layer.querySelector('[data-autofocus]') ?? layer.querySelector<HTMLElement>(FOCUSABLE);
}

function wrapTab(event: KeyboardEvent, layer: HTMLElement): void {
  if (event.key !== 'Tab') return;
  const stops = [...layer.querySelectorAll<HTMLElement>(TAB_STOPS)].filter((stop) =>
    stop.checkVisibility(),
  );
  if (event.shiftKey) stops.reverse();
  if (document.activeElement !== stops.at(-1)) return;
  event.preventDefault();
  stops[0]?.focus();
}
