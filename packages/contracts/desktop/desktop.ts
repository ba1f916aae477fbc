export const DESKTOP_SCHEME = 'velkari';
export const DESKTOP_APP_ORIGIN = 'app://velkari';
export const DESKTOP_CLIENT_HEADER = 'x-velkari-client';
export const DESKTOP_CLIENT_VALUE = 'desktop';
/** The level of the service's API that this build speaks. */
export const DESKTOP_API_COMPATIBILITY = 1;

export type UpdateChannel = 'stable' | 'beta';

export interface DesktopSettings {
  closeBehavior: 'quit' | 'background';
  launchAtLogin: boolean;
  autoDownloadUpdates: boolean;
  updateChannel: UpdateChannel;
  graphics: 'auto' | 'low' | 'medium' | 'high' | 'ultra';
  backgroundRendering: 'throttle' | 'pause';
  renderer: 'webgl';
}

export const DEFAULT_DESKTOP_SETTINGS: Readonly<DesktopSettings> = {
  closeBehavior: 'background',
  launchAtLogin: false,
  autoDownloadUpdates: true,
  updateChannel: 'stable',
  graphics: 'auto',
  backgroundRendering: 'throttle',
  renderer: 'webgl',
};

/** Field by field: one bad value costs only itself. */
export function sanitizeDesktopSettings(value: unknown): DesktopSettings {
  const given: Record<string, unknown> = typeof value === 'object' ? { ...value } : {};
  const oneOf = <Key extends keyof DesktopSettings>(key: Key, allowed: DesktopSettings[Key][]) =>
    allowed.find((choice) => choice === given[key]) ?? DEFAULT_DESKTOP_SETTINGS[key];
  return {
    closeBehavior: oneOf('closeBehavior', ['quit', 'background']),
    launchAtLogin: oneOf('launchAtLogin', [true, false]),
    autoDownloadUpdates: oneOf('autoDownloadUpdates', [true, false]),
    updateChannel: oneOf('updateChannel', ['stable', 'beta']),
    graphics: oneOf('graphics', ['auto', 'low', 'medium', 'high', 'ultra']),
    backgroundRendering: oneOf('backgroundRendering', ['throttle', 'pause']),
    renderer: 'webgl',
  };
}

/** Fixed when the window is made: a changed update channel shows only in the next one. */
export interface AppInfo {
  version: string;
  /** "darwin", "win32" or "linux". */
  platform: string;
  arch: string;
  channel: UpdateChannel;
  target: 'production' | 'test';
  remoteOrigin: string;
  packaged: boolean;
  systemAudioShare: boolean;
  renderer: DesktopSettings['renderer'];
}

export interface DesktopSessionState {
  signedIn: boolean;
  /** Whole seconds left of the access token; null while none is held. */
  expiresIn: number | null;
}

export interface OfferedUpdate {
  version: string;
  notes: string | null;
  mandatory: boolean;
}

interface DownloadProgress {
  percent: number;
  transferred: number;
  total: number | null;
}

export type UpdateState =
  | { status: 'idle' }
  | { status: 'disabled'; reason: 'policy' | 'development' | 'unsigned' }
  | { status: 'checking' }
  | { status: 'none'; checkedAt: string }
  | ({ status: 'available' } & OfferedUpdate & DownloadProgress)
  | ({ status: 'downloading' } & OfferedUpdate & DownloadProgress)
  | ({ status: 'ready' } & OfferedUpdate)
  | { status: 'error'; message: string; retryable: true };

export interface ScreenSource {
  id: string;
  name: string;
  kind: 'screen' | 'window';
  /** An image data URL, or empty when the system has no picture. */
  thumbnail: string;
  appIcon: string | null;
  displayId: string | null;
}

/** Stands for the request id when the system would not list its screens and windows. */
export const SCREEN_SHARE_DENIED = 'denied';

export interface ScreenShareRequest {
  requestId: string;
  sources: ScreenSource[];
  /** Whether the system's sound can be shared too. */
  audio: boolean;
}

export interface DesktopNotification {
  title: string;
  body?: string;
  path?: string | null;
  silent?: boolean;
}

export type WindowNotice = 'minimized' | 'restored' | 'hidden' | 'shown' | 'focus' | 'blur';
export type PowerNotice = 'suspend' | 'resume' | 'lock' | 'unlock';

export type DesktopEvent =
  | { type: 'navigate'; path: string }
  | { type: 'session'; state: DesktopSessionState }
  | { type: 'update'; state: UpdateState }
  | { type: 'update-required'; reason: null }
  | { type: 'open-settings' }
  | ({ type: 'screen-share-request' } & ScreenShareRequest)
  | { type: 'quit-requested'; inMeeting: boolean }
  | { type: 'google-sign-in'; status: 'waiting' | 'done' }
  | { type: 'google-sign-in'; status: 'cancelled' | 'failed'; message: string }
  | { type: 'window'; state: WindowNotice }
  | { type: 'power'; state: PowerNotice };
