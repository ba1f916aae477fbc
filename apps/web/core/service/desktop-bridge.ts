import type { DesktopBridge } from '#contracts/desktop/bridge.ts';

/** What the desktop application offers the page; null in a browser. */
export const desktopBridge: DesktopBridge | null = globalThis.velkariDesktop ?? null;

export const isDesktop = desktopBridge !== null;

/** For sockets and links that must reach the service itself. API calls go to the page's origin. */
export function serviceOrigin(): string {
  return desktopBridge?.info.remoteOrigin ?? location.origin;
}
