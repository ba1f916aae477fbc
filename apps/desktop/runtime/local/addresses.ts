import { DESKTOP_APP_ORIGIN } from '#contracts/desktop/desktop.ts';

/** Chromium cannot be taught a scheme. Any name under "localhost" is a secure origin for it. */
export const LOCAL_HOST = 'velkari.localhost';
export const LOCAL_ORIGIN = `http://${LOCAL_HOST}`;

export function toShellUrl(url: string): string {
  return swapOrigin(url, LOCAL_ORIGIN, DESKTOP_APP_ORIGIN);
}

export function toBrowserUrl(url: string): string {
  return swapOrigin(url, DESKTOP_APP_ORIGIN, LOCAL_ORIGIN);
}

function swapOrigin(url: string, from: string, to: string): string {
  return url === from || url.startsWith(`${from}/`) ? to + url.slice(from.length) : url;
}
