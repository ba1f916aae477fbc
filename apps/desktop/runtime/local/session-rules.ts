/*
 * Applies the shell's rules to the browser in one go: it listens to downloads to report how they
 * end, and grants the permissions that `rules.check` allows at this moment. A later change in the
 * rules' answers does not reach the browser.
 */
import { DESKTOP_APP_ORIGIN } from '#contracts/desktop/desktop.ts';
import type { SessionRules } from '#desktop/runtime/runtime.ts';
import { LOCAL_ORIGIN } from './addresses.ts';
import type { Chromium } from './chromium.ts';

/** The shell's names for permissions, and Chromium's. */
const PERMISSIONS = {
  media: ['audioCapture', 'videoCapture'],
  'display-capture': ['displayCapture'],
  notifications: ['notifications'],
  'clipboard-sanitized-write': ['clipboardSanitizedWrite'],
  'speaker-selection': ['speakerSelection'],
  'idle-detection': ['idleDetection'],
};

/** Chromium cannot ask at the moment of a request: it gets a list, and refuses all the rest. */
export async function applySessionRules({ browser, page }: Chromium, rules: SessionRules) {
  // The progress events carry no name, so it is kept under the guid until the download ends.
  const downloads = new Map<string, string>();
  page.on<{ guid: string; suggestedFilename: string }>('Page.downloadWillBegin', (download) => {
    downloads.set(download.guid, download.suggestedFilename);
  });
  page.on<{ guid: string; state: string }>('Page.downloadProgress', ({ guid, state }) => {
    if (state === 'inProgress') return;
    rules.downloadEnded(state === 'canceled' ? 'cancelled' : state, downloads.get(guid) ?? '');
    downloads.delete(guid);
  });

  // If only 'media' passes, the list is audioCapture and videoCapture. The rules are asked about
  // the app's origin, but the grant goes to the local one, which the page is loaded from.
  const permissions = Object.entries(PERMISSIONS)
    .filter(([permission]) => rules.check(permission, DESKTOP_APP_ORIGIN))
    .flatMap(([, names]) => names);
  await browser.send('Browser.grantPermissions', { origin: LOCAL_ORIGIN, permissions });
}
