import type { EventEmitter } from 'node:events';
import type {
  PowerNotice,
  ScreenSource,
  UpdateChannel,
  WindowNotice,
} from '#contracts/desktop/desktop.ts';

/** All that the shell knows of its platform. It decides; a runtime only reports and carries out. */
export interface Runtime {
  app: Application;
  system: OperatingSystem;
  pages: PageHost;
  cipher: Cipher;
  serviceFetch: ServiceFetch;
  createUpdater(): Updater;
}

/** A notice of something that is about to happen, and does unless a listener objects. */
export interface Refusable {
  preventDefault(): void;
}

export interface ApplicationInfo {
  version: string;
  platform: string;
  osRelease: string;
  arch: string;
  hostName: string;
  packaged: boolean;
  /** Holds the folders `renderer` and `resources`. */
  directory: string;
  args: readonly string[];
  env: Readonly<Record<string, string | undefined>>;
}

export interface ApplicationEvents {
  'second-start': [args: readonly string[]];
  'open-url': [url: string];
  activate: [];
  'before-quit': [notice: Refusable];
  'will-quit': [];
  'all-windows-closed': [];
  'contents-created': [contents: PageContents];
}

export interface Identity {
  id: string;
  name: string;
  /** Gets the rights of a secure origin. */
  pageScheme: string;
  userData: string | undefined;
  throttlesInBackground: boolean;
}

export interface Application {
  readonly info: ApplicationInfo;
  readonly events: EventEmitter<ApplicationEvents>;
  /** Must come first, before anything is awaited. */
  prepare(identity: Identity): void;
  userData(): string;
  /** False when another instance runs; that one has then been given this start's arguments. */
  claimSingleInstance(): Promise<boolean>;
  claimScheme(scheme: string): void;
  /** The system, the pages and the cipher can be used only after this. */
  whenReady(): Promise<void>;
  /** Raises "before-quit", closes the windows and raises "will-quit". */
  quit(): void;
}

export interface Rectangle {
  x: number;
  y: number;
  width: number;
  height: number;
}

export interface Display {
  id: number;
  isPrimary: boolean;
  workArea: Rectangle;
}

export type MenuRole =
  | 'about'
  | 'hide'
  | 'hideOthers'
  | 'unhide'
  | 'undo'
  | 'redo'
  | 'cut'
  | 'copy'
  | 'paste'
  | 'selectAll'
  | 'togglefullscreen'
  | 'resetZoom'
  | 'zoomIn'
  | 'zoomOut'
  | 'toggleDevTools'
  | 'window'
  | 'minimize'
  | 'zoom'
  | 'close';

export interface MenuItem {
  type?: 'separator';
  label?: string;
  role?: MenuRole;
  accelerator?: string;
  click?: () => void;
  submenu?: MenuItem[];
}

export interface TrayOptions {
  iconFile: string;
  tooltip: string;
  menu: MenuItem[];
  onClick(): void;
}

export interface SystemNotification {
  title: string;
  body: string;
  silent: boolean;
  onClick?: () => void;
}

export type MediaDevice = 'microphone' | 'camera';
export type CaptureSource = Omit<ScreenSource, 'kind'>;

export interface SystemEvents {
  power: [state: PowerNotice];
  'displays-changed': [];
}

export interface OperatingSystem {
  readonly events: EventEmitter<SystemEvents>;
  preferredLanguages(): string[];
  prefersDarkColours(): boolean;
  displays(): Display[];
  setLoginItem(opens: boolean, args: string[]): void;
  /** macOS starts login items without their arguments, and tells this instead. */
  wasOpenedAtLogin(): boolean;
  /** Gives the function that lets the display sleep again. */
  keepDisplayAwake(): () => void;
  openExternal(url: string): Promise<void>;
  setMenu(menu: MenuItem[]): void;
  createTray(options: TrayOptions): void;
  setBadgeCount(count: number): void;
  canNotify(): boolean;
  notify(notification: SystemNotification): void;
  bounceDockIcon(): void;
  mediaConsent(device: MediaDevice): 'granted' | 'refused' | 'undecided';
  askMediaConsent(device: MediaDevice): Promise<boolean>;
  captureSources(thumbnail: { width: number; height: number }): Promise<CaptureSource[]>;
}

export interface Cipher {
  isAvailable(): Promise<boolean>;
  encrypt(text: string): Promise<Buffer>;
  decrypt(bytes: Buffer): Promise<string>;
}

export interface ServiceRequest {
  method: string;
  headers: Headers;
  body?: string | Buffer<ArrayBuffer> | ReadableStream<Uint8Array>;
  redirect: 'follow' | 'manual';
  signal?: AbortSignal;
}

/** `Response` throws when it is given a body with one of these statuses. */
export const WITHOUT_BODY = [204, 205, 304];

/** No cookies and no cache. Bodies arrive decompressed, their headers as they were sent. */
export type ServiceFetch = (url: string, request: ServiceRequest) => Promise<Response>;

export interface ContentsEvents {
  'will-navigate': [notice: Refusable, url: string];
  'will-redirect': [notice: Refusable, url: string];
  /** The window itself is never opened. */
  'new-window': [url: string];
  gone: [reason: string, exitCode: number];
}

export interface PageContents {
  readonly events: EventEmitter<ContentsEvents>;
  load(url: string): void;
  reload(): void;
  send(channel: string, value: unknown): void;
}

export interface WindowOptions {
  bounds: Partial<Rectangle> & Pick<Rectangle, 'width' | 'height'>;
  minimumSize: Pick<Rectangle, 'width' | 'height'>;
  fullscreen: boolean;
  title: string;
  backgroundColour: string;
  iconFile: string;
  showsMenuBar: boolean;
  hasDevTools: boolean;
  throttlesInBackground: boolean;
  /** The bridge script finds it among the arguments of the page's process. */
  pageArgument: string;
}

export interface WindowState {
  bounds: Rectangle;
  /** The bounds while neither maximised, minimised nor in full screen. */
  normalBounds: Rectangle;
  isVisible: boolean;
  isFocused: boolean;
  isMinimized: boolean;
  isMaximized: boolean;
  isFullscreen: boolean;
}

export interface WindowEvents {
  'ready-to-show': [];
  notice: [state: WindowNotice];
  /** Moved, resized, maximised or in and out of full screen. */
  reshaped: [];
  /** An element of the page, such as a video, took the screen or gave it back. */
  'page-fullscreen': [isOn: boolean];
  close: [notice: Refusable];
  closed: [];
}

export interface RuntimeWindow {
  readonly events: EventEmitter<WindowEvents>;
  readonly contents: PageContents;
  state(): WindowState;
  show(): void;
  hide(): void;
  focus(): void;
  restore(): void;
  maximize(): void;
  enterFullscreen(): void;
  center(): void;
  /** The small picture on the taskbar button of Windows; null removes it. */
  setOverlayIcon(file: string | null, description: string): void;
}

export interface Sender {
  contents: PageContents | null;
  isMainFrame: boolean;
  frameUrl: string | null;
}

export type ChannelHandler = (sender: Sender, args: unknown[]) => unknown;

export interface PermissionRequest {
  permission: string;
  requestingUrl: string;
  pageUrl: string;
  mediaTypes: readonly string[];
}

export interface SessionRules {
  request(request: PermissionRequest): Promise<boolean>;
  check(permission: string, origin: string): boolean;
  downloadEnded(state: string, fileName: string): void;
}

export interface CaptureRequest {
  /** The page in which the asking frame lies. */
  contents: PageContents | null;
  wantsAudio: boolean;
  /** Null refuses. */
  answer(grant: { source: CaptureSource; withAudio: boolean } | null): void;
}

/** The pages' persistent storage partition. Pages are sandboxed and never get at devices. */
export interface PageHost {
  serve(handler: (request: Request) => Promise<Response>): void;
  guard(rules: SessionRules): void;
  onCaptureRequest(handler: (request: CaptureRequest) => void): void;
  onRequest(channel: string, handler: ChannelHandler): void;
  onMessage(channel: string, handler: ChannelHandler): void;
  /** The window is hidden and empty at first. */
  createWindow(options: WindowOptions): RuntimeWindow;
}

export interface Release {
  version: string;
  releaseNotes?: string | { note?: string | null }[] | null;
  files: { size?: number }[];
}

export interface UpdaterEvents {
  checking: [];
  'up-to-date': [];
  offered: [release: Release];
  progress: [progress: { percent: number; transferred: number; total: number }];
  downloaded: [release: Release];
  failed: [failure: Error & { code?: string }];
}

interface UpdaterOptions {
  feed: string;
  publicKey: string;
  isDevelopment: boolean;
  log(level: 'info' | 'warn' | 'error', message: string): void;
}

/** `check` and `download` never reject: their failures come as the event "failed". */
export interface Updater {
  readonly events: EventEmitter<UpdaterEvents>;
  configure(options: UpdaterOptions): void;
  setChannel(channel: UpdateChannel): void;
  check(): Promise<void>;
  download(): Promise<void>;
  quitAndInstall(): void;
}
