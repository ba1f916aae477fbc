/*
 * Asks the browser for its screens and turns each into the shell's own shape, with the area left
 * free by docks and taskbars as `workArea`.
 */
import type { Display } from '#desktop/runtime/runtime.ts';
import type { Chromium } from './chromium.ts';

interface ScreenInfo {
  id: string;
  isPrimary: boolean;
  availLeft: number;
  availTop: number;
  availWidth: number;
  availHeight: number;
}

export async function fetchDisplays({ browser }: Chromium): Promise<Display[]> {
  const answer = await browser.send<{ screenInfos: ScreenInfo[] }>('Emulation.getScreenInfos');
  // The protocol sends ids as text, so "2" becomes 2 here.
  return answer.screenInfos.map((screen) => ({
    id: Number(screen.id),
    isPrimary: screen.isPrimary,
    workArea: {
      x: screen.availLeft,
      y: screen.availTop,
      width: screen.availWidth,
      height: screen.availHeight,
    },
  }));
}
