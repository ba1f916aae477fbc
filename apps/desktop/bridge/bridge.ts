/*
 * Puts one frozen object on the page's global scope and turns its methods into messages on named
 * channels. Calls that need an answer go through `invoke` and hand back its promise; calls that
 * need none go through `send`. Desktop events come the other way, over one subscription that is
 * fanned out to a set of listeners. Channel names and transport are arguments, since the function
 * is carried as text and could not reach an import.
 */
import type { DesktopBridge, IPC } from '#contracts/desktop/bridge.ts';
import type { AppInfo, DesktopEvent } from '#contracts/desktop/desktop.ts';

export interface Transport {
  invoke<Answer>(channel: string, ...args: unknown[]): Promise<Answer>;
  send(channel: string, ...args: unknown[]): void;
  subscribe(channel: string, listener: (event: DesktopEvent) => void): void;
}

/**
 * Travels into the page's own world as text, so it can use nothing but its arguments. There a
 * listener keeps its identity, which it would lose on the way into the isolated world.
 */
export function installBridge(info: AppInfo, channels: typeof IPC, transport: Transport): void {
  const { invoke, send, subscribe } = transport;
  // Being a set, it calls a function that was added twice once per event, and one removal takes it
  // off.
  const listeners = new Set<(event: DesktopEvent) => void>();
  subscribe(channels.event, (event) => {
    for (const listener of listeners) {
      try {
        listener(event);
      } catch (failure) {
        console.error(failure);
      }
    }
  });

  const bridge: DesktopBridge = {
    info: Object.freeze({ ...info }),
    on(listener) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    ready: () => invoke(channels.ready),
    openExternal: (url) => invoke(channels.openExternal, String(url)),
    openInBrowser: (path) => invoke(channels.openInBrowser, String(path)),
    googleSignIn: (intent, returnTo, invitation) =>
      invoke(channels.googleSignIn, intent, returnTo, invitation),
    cancelGoogleSignIn: () => invoke(channels.googleCancel),
    session: () => invoke(channels.session),
    signOut: () => invoke(channels.signOut),
    settings: () => invoke(channels.settings),
    setSettings: (patch) => invoke(channels.setSettings, patch),
    update: Object.freeze<DesktopBridge['update']>({
      state: () => invoke(channels.updateState),
      check: () => invoke(channels.updateCheck),
      download: () => invoke(channels.updateDownload),
      install: () => invoke(channels.updateInstall),
    }),
    chooseScreenSource: (requestId, sourceId, audio) =>
      invoke(channels.chooseScreen, requestId, sourceId, audio),
    openPrivacySettings: () => send(channels.openPrivacy, 'screen'),
    setMeetingActive: (active) => send(channels.meeting, Boolean(active)),
    // The badge gets a number whatever the page passes: "3" becomes 3, while "abc" gives NaN and
    // so 0.
    setBadge: (count) => send(channels.badge, Number(count) || 0),
    notify: (input) => send(channels.notify, input),
    confirmQuit: () => send(channels.confirmQuit),
    holdQuit: () => send(channels.holdQuit),
    rememberRoute: (path) => send(channels.route, String(path)),
  };
  // Defined without flags, the property can be neither reassigned nor deleted. Freezing is
  // shallow, which is why `info` and `update` are frozen separately.
  Object.defineProperty(globalThis, 'velkariDesktop', { value: Object.freeze(bridge) });
}
