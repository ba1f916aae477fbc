import type { RefObject } from 'react';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { usePressOutside } from '#core/kit/layers/use-press-outside.ts';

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
