/*
 * Stands in for the desktop process in tests: it answers bridge calls with fixed values, records
 * most of them, and lets a test send events to the page. Calls and listeners live inside each
 * fake, so two fakes share nothing. The imports are types only and leave nothing behind at run
 * time, which the function needs to work as text.
 */
import type { DesktopBridge } from '#contracts/desktop/bridge.ts';
import type { DesktopEvent, UpdateState } from '#contracts/desktop/desktop.ts';

export interface FakeDesktopOptions {
  update?: UpdateState;
  startPath?: string;
  platform?: string;
}

/** A desktop process that only notes what it is asked. Self-contained: it is sent into pages as text. */
export function fakeDesktop(options: FakeDesktopOptions = {}) {
  const { update = { status: 'disabled', reason: 'development' }, startPath = null } = options;
  const listeners = new Set<(event: DesktopEvent) => void>();
  const calls: unknown[][] = [];

  // Makes an operation that records its name and arguments, then resolves to the fixed answer.
  // After setBadge(3) the list holds ['setBadge', 3], and callsOf('setBadge') gives [[3]].
  function noted<Answer = void>(name: string, answer?: Answer) {
    return async (...given: unknown[]) => {
      calls.push([name, ...given]);
      return answer as Answer;
    };
  }

  const bridge: DesktopBridge = {
    info: {
      version: '1.0.0',
      platform: options.platform ?? 'linux',
      arch: 'x64',
      channel: 'stable',
      target: 'test',
      remoteOrigin: 'https://app.velkari.example',
      packaged: false,
      systemAudioShare: false,
      renderer: 'webgl',
    },
    // Listeners form a set, so one function added twice is still called once per event.
    on(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    ready: noted('ready', { path: startPath }),
    openExternal: noted('openExternal', true),
    openInBrowser: noted('openInBrowser', true),
    googleSignIn: noted('googleSignIn'),
    cancelGoogleSignIn: noted('cancelGoogleSignIn'),
    session: noted('session', { signedIn: true, expiresIn: null }),
    signOut: noted('signOut'),
    settings: noted('settings'),
    setSettings: noted('setSettings'),
    update: {
      // Not recorded, and it keeps giving the initial state even after an emitted event.
      state: async () => update,
      check: noted('check', update),
      download: noted('download'),
      install: noted('install'),
    },
    chooseScreenSource: noted('chooseScreenSource'),
    openPrivacySettings: noted('openPrivacySettings'),
    setMeetingActive: noted('setMeetingActive'),
    setBadge: noted('setBadge'),
    notify: noted('notify'),
    confirmQuit: noted('confirmQuit'),
    holdQuit: noted('holdQuit'),
    rememberRoute: noted('rememberRoute'),
  };

  return {
    bridge,
    emit(event: DesktopEvent) {
      // Runs the listeners synchronously, in the order they were added.
      for (const listener of listeners) listener(event);
    },
    /** The arguments of each call of that operation. */
    callsOf: (name: string) =>
      calls.filter((call) => call[0] === name).map((call) => call.slice(1)),
  };
}
