/*
 * Starts the desktop application: it claims the single instance, builds the parts once and
 * connects them to the system, the protocol and the page. assemble() creates the objects; the
 * functions after it join them through events and callbacks. The order in startDesktop() matters:
 * the stored session is read before the page can ask for it, and the window is created last, when
 * the handlers it depends on are in place.
 */
import { join } from 'node:path';
import { DESKTOP_SCHEME } from '#contracts/desktop/desktop.ts';
import type { Runtime } from '#desktop/runtime/runtime.ts';
import { type BuildTarget, testSwitches, validate } from './build-target.ts';
import { Quitting } from './closing-and-quitting.ts';
import { APP_SCHEME, installAppProtocol } from './content/app-protocol.ts';
import { AssetCache } from './content/asset-cache.ts';
import { createLog } from './log.ts';
import { MeetingWatch } from './meeting-watch.ts';
import { registerIpc } from './page/bridge-handlers.ts';
import { trustedChannels } from './page/channels.ts';
import { DeepLinks, findDeepLink } from './page/deep-links.ts';
import { externalOpener, hardenContents } from './page/external-opener.ts';
import { hardenSession } from './page/hardening.ts';
import { ScreenShare } from './page/screen-share.ts';
import { APPLICATION_ID, applyLoginItem, PRODUCT_NAME } from './platform.ts';
import { forwardApi } from './service/api-proxy.ts';
import { GoogleSignIn } from './service/google-sign-in.ts';
import { openInBrowser } from './service/hand-off.ts';
import { Remote } from './service/remote.ts';
import { DesktopAuth } from './service/session.ts';
import { Vault } from './service/vault.ts';
import { StateStore } from './state-file.ts';
import { UpdateManager } from './updates/update-manager.ts';
import { MainWindow } from './window/main-window.ts';
import { applicationMenu, createTray, type MenuActions } from './window/menus.ts';

/**
 * Derived from assemble(), so a part added there is available to the functions below without a
 * second declaration.
 */
type Shell = ReturnType<typeof assemble>;

/** Resolves once the window is loading: false when another instance took this start over. */
export async function startDesktop(runtime: Runtime, build: BuildTarget): Promise<boolean> {
  const target = validate(build);
  const { app } = runtime;
  const { userData, throttlesInBackground } = testSwitches(target, app.info.env);
  const identity = { id: APPLICATION_ID, name: PRODUCT_NAME, pageScheme: APP_SCHEME };
  // Has to come before assemble(), where the log, the state file and the vault take their folder
  // from app.userData().
  app.prepare({ ...identity, userData, throttlesInBackground });
  // A start that loses the claim leaves before assemble(), so two instances do not work on the
  // same files.
  if (!(await app.claimSingleInstance())) {
    app.quit();
    return false;
  }

  const shell = assemble(runtime, target);
  const { log, auth, window } = shell;
  app.claimScheme(DESKTOP_SCHEME);
  // Until this turns true, a second start or an activation does not show the window, which has not
  // been created yet. A link that comes with it is still passed on.
  let isWired = false;
  followLaterStarts(shell, () => isWired && window.show());
  app.events.on('contents-created', (page) => hardenContents(page, shell.openExternal, log));

  await app.whenReady();
  const { version, platform } = app.info;
  log.info('app', 'start', { version, platform, target: target.kind });
  // Needed before connectPage() and window.create(): restoring tells no listener, so a page that
  // asked earlier would be told that nobody is signed in.
  await auth.restore();
  hardenSession(runtime, log);
  servePage(shell);
  connectPage(shell);
  const tray = joinSystem(shell);
  isWired = true;
  window.create();
  // Not awaited, since the check may take seconds and the window should not wait for it. If the
  // version turns out to be too old, the page is told by an event.
  void shell.updates.startup().then(({ block }) => block && requireUpdate(window));
  log.info('app', 'ready', { tray });
  return true;
}

function assemble(runtime: Runtime, target: BuildTarget) {
  const { app, system, cipher, serviceFetch } = runtime;
  const log = createLog(app.userData(), { echoes: !app.info.packaged });
  const store = new StateStore(app.userData(), log);
  const window = new MainWindow(runtime, target, store);
  const meeting = new MeetingWatch(system);
  const remote = new Remote(target.remote, app.info, serviceFetch);
  // Only with this test switch does the opener get the service's own address as an extra;
  // otherwise it gets undefined.
  const { opensLocalService } = testSwitches(target, app.info.env);
  const shared = { runtime, target, log, store, window, meeting, remote };
  return {
    ...shared,
    quitting: new Quitting(shared),
    updates: new UpdateManager(shared),
    deepLinks: new DeepLinks(window, log),
    auth: new DesktopAuth(remote, new Vault(app.userData(), cipher, log), log),
    openExternal: externalOpener(system, log, opensLocalService ? target.remote : undefined),
  };
}

function followLaterStarts({ runtime: { app }, deepLinks }: Shell, comeForward: () => void): void {
  const openLinkIn = (args: readonly string[]) => {
    const link = findDeepLink(args);
    if (link) deepLinks.open(link);
  };
  // The first start may carry a link among its own arguments, for which no second-start event
  // comes.
  openLinkIn(app.info.args);
  app.events.on('activate', comeForward);
  app.events.on('second-start', (args) => {
    openLinkIn(args);
    comeForward();
  });
  app.events.on('open-url', (url) => {
    deepLinks.open(url);
    comeForward();
  });
}

function servePage({ runtime, target, remote, auth, updates, window, log }: Shell): void {
  const { app, pages } = runtime;
  const cache = new AssetCache({
    directory: join(app.userData(), 'asset-cache'),
    fetchPublic: (key, headers, signal) => remote.fetchPublic(key, headers, signal),
    log,
  });
  app.events.on('will-quit', () => cache.flush());
  // Runs when the API proxy reports that the service demands an update. The page is told first,
  // then the manager makes the update mandatory, which may begin a new check.
  const onUpdateRequired = () => {
    requireUpdate(window);
    updates.forceMandatory();
  };
  installAppProtocol(pages, {
    rendererDir: join(app.info.directory, 'renderer'),
    forward: (request, url) => forwardApi(request, url, { remote, auth, log, onUpdateRequired }),
    cache,
    target,
    log,
  });
}

function connectPage(shell: Shell): void {
  const { runtime, window, store, remote, auth, updates, openExternal: openBrowser, log } = shell;
  const { app, system, pages } = runtime;
  // Listeners are added before the window is created, so no change of state passes unseen.
  auth.on((state) => {
    // Whoever signs in next must not be led into this person's office.
    if (!state.signedIn) store.setLastRoute(null);
    window.emit({ type: 'session', state });
  });
  updates.on((state) => window.emit({ type: 'update', state }));
  system.events.on('power', (state) => window.emit({ type: 'power', state }));

  const google = new GoogleSignIn({ remote, auth, window, openBrowser, log });
  // Ends an attempt that is still waiting for the browser when the application quits.
  app.events.on('will-quit', () => google.cancel());
  registerIpc(trustedChannels(pages, window, log), {
    ...shell,
    google,
    screenShare: new ScreenShare(runtime, window, log),
    // The page supplies only the route; the parts that the function of the same name needs are
    // bound here.
    openInBrowser: (route) => openInBrowser(route, { remote, auth, openBrowser, log }),
  });
}

/** Menus, tray and login item. Tells whether there is a tray. */
function joinSystem({ runtime, window, updates, store }: Shell): boolean {
  const actions: MenuActions = {
    show: () => window.show(),
    // The window comes first because the outcome of the check is reported there, through update
    // events rather than the returned promise.
    checkForUpdates() {
      window.show();
      void updates.check();
    },
    openSettings() {
      window.show();
      window.emit({ type: 'open-settings' });
    },
    quit: () => runtime.app.quit(),
  };
  applicationMenu(runtime, actions);
  applyLoginItem(runtime, store.settings().launchAtLogin);
  return createTray(runtime, window, actions);
}

function requireUpdate(window: MainWindow): void {
  window.emit({ type: 'update-required', reason: null });
}
