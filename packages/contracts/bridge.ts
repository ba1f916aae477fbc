import type {
  AppInfo,
  DesktopEvent,
  DesktopNotification,
  DesktopSessionState,
  DesktopSettings,
  UpdateState,
} from './desktop.ts';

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
  rememberRoute(path: string): void;
}

declare global {
  var velkariDesktop: DesktopBridge | undefined;
}
