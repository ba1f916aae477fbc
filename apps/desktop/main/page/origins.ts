import { DESKTOP_APP_ORIGIN } from '#contracts/desktop/desktop.ts';

/** The URL parser calls the origin of every custom scheme "null": ours, and anybody else's. */
export function urlOrigin(raw: string | null): string | null {
  if (!raw || !URL.canParse(raw)) return null;
  const { username, password, origin, protocol, host } = new URL(raw);
  if (username || password) return null;
  return origin === 'null' ? `${protocol}//${host}` : origin;
}

export function isAppUrl(raw: string | null): boolean {
  return urlOrigin(raw) === DESKTOP_APP_ORIGIN;
}
