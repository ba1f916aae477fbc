import { parseUrl } from '#core/browser/safe-address.ts';
import { tabStorage } from '#core/browser/web-storage.ts';
import { logger } from '#core/kit/logger.ts';
import { desktopBridge } from '#core/service/desktop-bridge.ts';

const OPEN_AREA_KEY = 'velkari:desktop:open-area';

/** Hands a link to the system's browser, our own pages signed in. False in a browser. */
export function openLinkInDesktop(address: string, bridge = desktopBridge): boolean {
  const url = parseUrl(address, location.href);
  if (!bridge || !url) return false;
  // Not by `origin`: that reads "null" for the application's own scheme and for "mailto:" alike.
  const isOnPage = url.protocol === location.protocol && url.host === location.host;
  const opening =
    isOnPage || url.origin === bridge.info.remoteOrigin
      ? bridge.openInBrowser(url.pathname + url.search + url.hash)
      : bridge.openExternal(url.href);
  opening.catch((failure: unknown) => logger.warn('The browser did not open', failure));
  return true;
}

/** Keeps an area's path while the window moves into the office, which then shows it. */
export function rememberDesktopOpenArea(path: string): void {
  tabStorage.setItem(OPEN_AREA_KEY, path);
}

export function takeDesktopOpenArea(): string | null {
  const path = tabStorage.getItem(OPEN_AREA_KEY);
  tabStorage.removeItem(OPEN_AREA_KEY);
  return path && /^\/app\/[^/]+\/./.test(path) ? path : null;
}
