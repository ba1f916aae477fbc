/*
 * Asks the service for an address that opens a route in the browser already signed in, and
 * otherwise uses the route's plain address. A missing token, a refusal and a failed request all
 * take that second way, so the browser is asked to open in each case.
 */
import type { Log } from '#desktop/main/log.ts';
import type { OpenExternal } from '#desktop/main/page/external-opener.ts';
import type { Remote } from './remote.ts';
import type { DesktopAuth } from './session.ts';

const HAND_OFF_PATH = '/api/v1/product/desktop/web-handoff';

interface Parts {
  remote: Remote;
  auth: DesktopAuth;
  openBrowser: OpenExternal;
  log: Log;
}

/** Opens a route in the system's browser: signed in where that is possible, else as it is. */
export async function openInBrowser(route: string, parts: Parts): Promise<boolean> {
  const { remote, openBrowser, log } = parts;
  const signedIn = await fetchHandOff(route, parts).catch((failure) => {
    log.warn('handoff', 'failed; opening without sign-in', failure);
    return null;
  });
  return openBrowser(signedIn ?? remote.url(route));
}

async function fetchHandOff(path: string, { remote, auth }: Parts): Promise<string | null> {
  const token = await auth.accessToken();
  if (!token) return null;
  const { ok, body } = await remote.call(HAND_OFF_PATH, { json: { path }, token });
  if (!ok || !body?.url) return null;
  if (typeof body.url !== 'string') throw new TypeError('The hand-off address is no text.');
  // The slash counts: without it, a longer host name that merely begins with our origin would
  // match.
  return body.url.startsWith(`${remote.origin}/`) ? body.url : null;
}
