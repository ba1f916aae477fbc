import type {
  AppInfo,
  DesktopEvent,
  DesktopNotification,
  DesktopSessionState,
  DesktopSettings,
  UpdateState,
} from './desktop.ts';

/** The channels between the page and the desktop process. Only `event` leads to the page. */
export const IPC = {
  event: 'vk:event',
  ready: 'vk:ready',
  openExternal: 'vk:open-external',
  openInBrowser: 'vk:open-in-browser',
  googleSignIn: 'vk:google-sign-in',
  googleCancel: 'vk:google-cancel',
  session: 'vk:session',
  signOut: 'vk:sign-out',
  settings: 'vk:settings',
  setSettings: 'vk:set-settings',
  updateState: 'vk:update-state',
  updateCheck: 'vk:update-check',
  updateDownload: 'vk:update-download',
  updateInstall: 'vk:update-install',
  chooseScreen: 'vk:choose-screen',
  meeting: 'vk:meeting',
  badge: 'vk:badge',
  notify: 'vk:notify',
  confirmQuit: 'vk:confirm-quit',
  holdQuit: 'vk:hold-quit',
  openPrivacy: 'vk:open-privacy',
  route: 'vk:route',
} as const;

/** All that the page can ask of the desktop application. A browser has no such object. */
export interface DesktopBridge {
  readonly info: Readonly<AppInfo>;
  /** Gives the function that ends the subscription. */
  on(listener: (event: DesktopEvent) => void): () => void;
  /** Answers the route to open first: a deep link that waited, or the last office. */
  ready(): Promise<{ path: string | null }>;

  openExternal(url: string): Promise<boolean>;
  /** Opens one of the application's own paths in the system's browser, signed in. */
  openInBrowser(path: string): Promise<boolean>;

  /** With an invitation the person ends as a member of its company, not only signed in. */
  googleSignIn(
    intent: 'sign-in' | 'sign-up',
    returnTo: string | null,
    invitation?: { organizationId: string; token: string },
  ): Promise<void>;
  cancelGoogleSignIn(): Promise<void>;
  session(): Promise<DesktopSessionState>;
  signOut(): Promise<void>;

  settings(): Promise<DesktopSettings>;
  setSettings(patch: Partial<DesktopSettings>): Promise<DesktopSettings>;

  readonly update: {
    state(): Promise<UpdateState>;
    check(): Promise<UpdateState>;
    download(): Promise<void>;
    install(): Promise<void>;
  };

  /** A source of null declines the request. */
  chooseScreenSource(requestId: string, sourceId: string | null, audio: boolean): Promise<void>;
  openPrivacySettings(pane: 'screen'): void;

  setMeetingActive(active: boolean): void;
  setBadge(count: number): void;
  notify(input: DesktopNotification): void;
  confirmQuit(): void;
  /** The person is being asked: a quit that was requested waits for their word. */
  holdQuit(): void;
  rememberRoute(path: string): void;
}

declare global {
  var velkariDesktop: DesktopBridge | undefined;
}
