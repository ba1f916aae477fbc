/*
 * Connects the page's channels to the parts of the main process that do the work. Arguments arrive
 * as unknown values and are narrowed, shortened to null or replaced by a default before a part
 * sees them. Requests return the part's answer to the page, while messages return nothing. The
 * groups share no state of their own; what they change lives in the parts.
 */
import { IPC } from '#contracts/desktop/bridge.ts';
import { sanitizeRoute } from '#contracts/desktop/deep-link.ts';
import type { Quitting } from '#desktop/main/closing-and-quitting.ts';
import { isRecord } from '#desktop/main/files.ts';
import type { MeetingWatch } from '#desktop/main/meeting-watch.ts';
import { applyLoginItem } from '#desktop/main/platform.ts';
import type { GoogleSignIn, Invitation } from '#desktop/main/service/google-sign-in.ts';
import type { DesktopAuth } from '#desktop/main/service/session.ts';
import type { StateStore } from '#desktop/main/state-file.ts';
import type { UpdateManager } from '#desktop/main/updates/update-manager.ts';
import { notify, setBadge } from '#desktop/main/window/badge-and-notifications.ts';
import type { MainWindow } from '#desktop/main/window/main-window.ts';
import type { Runtime } from '#desktop/runtime/runtime.ts';
import { type Channels, textUpTo } from './channels.ts';
import type { DeepLinks } from './deep-links.ts';
import type { OpenExternal } from './external-opener.ts';
import type { ScreenShare } from './screen-share.ts';

/**
 * Counted in UTF-16 units and inclusive: a route of 512 units passes, one of 513 becomes null.
 */
const MAX_LENGTH = { url: 4096, route: 512, requestId: 64, sourceId: 256, invitation: 256 };

interface Parts {
  runtime: Runtime;
  window: MainWindow;
  store: StateStore;
  quitting: Quitting;
  meeting: MeetingWatch;
  deepLinks: DeepLinks;
  auth: DesktopAuth;
  google: GoogleSignIn;
  updates: UpdateManager;
  screenShare: ScreenShare;
  openExternal: OpenExternal;
  openInBrowser(route: string): Promise<boolean>;
}

/** Whatever the page sends is checked here. A bad argument is refused quietly, never thrown. */
export function registerIpc(channels: Channels, parts: Parts): void {
  handleRoutes(channels, parts);
  handleSession(channels, parts);
  handleSettings(channels, parts);
  handleUpdates(channels, parts);
  handleMeetings(channels, parts);
}

function handleRoutes({ handle, listen }: Channels, parts: Parts): void {
  const { window, deepLinks, auth, store, updates, openExternal, openInBrowser } = parts;
  handle(IPC.ready, () => {
    // From here on a deep link is sent to the page at once instead of being kept. A link that came
    // earlier is handed over in the answer below, within the same synchronous call, so none can
    // slip in between.
    window.isPageReady = true;
    // The page may have missed it while it loaded, and a reloaded page has forgotten it.
    if (updates.isMandatory()) window.emit({ type: 'update-required', reason: null });
    // A signed-out page gets no remembered route, though a waiting deep link is still delivered.
    const lastRoute = auth.state().signedIn ? store.lastRoute() : null;
    // A waiting link wins over the last route. Taking it also clears it, so a reload does not
    // follow the same link twice.
    return { path: deepLinks.takePendingPath() ?? lastRoute };
  });
  listen(IPC.route, (route) => {
    const path = textUpTo(route, MAX_LENGTH.route);
    // Routes visited while signed out are not remembered, which leaves the stored one untouched.
    if (path !== null && auth.state().signedIn) store.setLastRoute(path);
  });
  handle(IPC.openExternal, (url) => {
    const address = textUpTo(url, MAX_LENGTH.url);
    return address !== null && openExternal(address);
  });
  // A path that the sanitizer turns down opens the start page instead of failing.
  handle(IPC.openInBrowser, (path) => openInBrowser(sanitizeRoute(path) ?? '/'));
}

function handleSession({ handle }: Channels, { auth, google }: Parts): void {
  handle(IPC.session, () => auth.state());
  handle(IPC.signOut, () => auth.signOut());
  handle(IPC.googleCancel, () => google.cancel());
  // Anything but exactly "sign-up" counts as signing in, so an unknown intent cannot start a
  // registration.
  handle(IPC.googleSignIn, (intent, returnTo, invitation) =>
    google.start({
      intent: intent === 'sign-up' ? 'sign-up' : 'sign-in',
      returnTo: sanitizeRoute(returnTo),
      invitation: readInvitation(invitation),
    }),
  );
}

function readInvitation(value: unknown): Invitation | null {
  if (!isRecord(value)) return null;
  const organizationId = textUpTo(value.organizationId, MAX_LENGTH.invitation);
  const token = textUpTo(value.token, MAX_LENGTH.invitation);
  // Both halves are needed, and an empty string counts as missing. With one of them absent the
  // sign-in goes on without an invitation.
  return organizationId && token ? { organizationId, token } : null;
}

function handleSettings({ handle }: Channels, { runtime, store, updates }: Parts): void {
  handle(IPC.settings, () => store.settings());
  handle(IPC.setSettings, (patch) => {
    // Read before the change, because the two effects below should follow only from a real
    // difference: saving the same channel again does not call `setChannel`.
    const before = store.settings();
    // A patch that is no record becomes an empty one, so the page still gets the current settings
    // back.
    const after = store.setSettings(isRecord(patch) ? patch : {});
    if (after.launchAtLogin !== before.launchAtLogin) applyLoginItem(runtime, after.launchAtLogin);
    if (after.updateChannel !== before.updateChannel) updates.setChannel(after.updateChannel);
    return after;
  });
}

function handleUpdates({ handle, listen }: Channels, { updates, quitting }: Parts): void {
  handle(IPC.updateState, () => updates.current());
  handle(IPC.updateCheck, () => updates.check());
  handle(IPC.updateDownload, () => updates.download());
  handle(IPC.updateInstall, () => {
    // Quitting is allowed only once the installation has been accepted; otherwise a later quit
    // would pass without the usual questions.
    if (updates.install()) quitting.allowQuit();
  });
  listen(IPC.confirmQuit, () => quitting.confirmQuit());
  listen(IPC.holdQuit, () => quitting.hold());
}

function handleMeetings({ handle, listen }: Channels, parts: Parts): void {
  const { runtime, window, meeting, screenShare } = parts;
  // Strict comparison: 1 or "true" ends the meeting state rather than starting it.
  listen(IPC.meeting, (active) => meeting.setActive(active === true));
  // A count that is not a number clears the badge.
  listen(IPC.badge, (count) => setBadge(runtime, window, typeof count === 'number' ? count : 0));
  listen(IPC.notify, (input) => notify(runtime, window, input));
  listen(IPC.openPrivacy, () => screenShare.openPrivacySettings());
  handle(IPC.chooseScreen, (requestId, sourceId, audio) => {
    const id = textUpTo(requestId, MAX_LENGTH.requestId);
    // Without a usable request id there is nothing to finish. A missing or overlong source id is
    // passed on as null, and sound is shared only on an explicit true.
    if (id) screenShare.finish(id, textUpTo(sourceId, MAX_LENGTH.sourceId), audio === true);
  });
}
