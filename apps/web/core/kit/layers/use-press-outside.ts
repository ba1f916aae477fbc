/*
 * Passes a pointer press that lands outside `area` to `onPress`, through one window listener that
 * lasts until unmount.
 */
import { type RefObject, useEffect, useEffectEvent } from 'react';

/** For as long as the component is mounted. */
export function usePressOutside(
  area: RefObject<HTMLElement | null>,
  onPress: (target: Element) => void,
): void {
  const onPointerDown = useEffectEvent(({ target }: PointerEvent) => {
    if (target instanceof Element && !area.current?.contains(target)) onPress(target);
  });
  useEffect(() => {
    const open = new AbortController();
    // Captured at the window, so a handler further down that stops the event cannot hide the
    // press.
    window.addEventListener('pointerdown', onPointerDown, { capture: true, signal: open.signal });
    return () => open.abort();
  }, []);
}
