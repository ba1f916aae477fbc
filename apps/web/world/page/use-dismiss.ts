import { type RefObject, useEffect, useEffectEvent } from 'react';
import { useEscape } from '#core/kit/layers/use-escape.ts';

/**
 * For a popover while it is mounted: Escape and a press outside `area` close it. The area holds its
 * button as well, which gets the focus back after Escape.
 */
export function useDismiss(area: RefObject<HTMLElement | null>, close: () => void): void {
  useEscape(() => {
    focusOpener(area.current);
    close();
  }, 'menu');
  usePressOutside(area, close);
}

export function focusOpener(area: HTMLElement | null): void {
  area?.querySelector<HTMLElement>('[aria-expanded="true"]')?.focus({ preventScroll: true });
}

export function usePressOutside(
  area: RefObject<HTMLElement | null>,
  onPress: (target: Element) => void,
): void {
  const onPointerDown = useEffectEvent(({ target }: PointerEvent) => {
    if (target instanceof Element && !area.current?.contains(target)) onPress(target);
  });
  useEffect(() => {
    const open = new AbortController();
    window.addEventListener('pointerdown', onPointerDown, { capture: true, signal: open.signal });
    return () => open.abort();
  }, []);
}
