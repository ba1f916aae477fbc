/*
 * Plays the operating system in memory, so that nothing on the machine is touched. Orders such as
 * menus, badges and notifications end up in fields that can be read afterwards, while questions
 * are answered from fields that can be set beforehand. LocalWindow stores the displays it finds
 * here, raises 'displays-changed' on `events`, and reads the displays back to centre itself.
 */
import { EventEmitter } from 'node:events';
import type {
  CaptureSource,
  Display,
  MediaDevice,
  MenuItem,
  OperatingSystem,
  SystemEvents,
  SystemNotification,
  TrayOptions,
} from '#desktop/runtime/runtime.ts';

type Consent = ReturnType<OperatingSystem['mediaConsent']>;

/** Writes down what an operating system would be asked to do, and answers from plain fields. */
export class RecordingSystem implements OperatingSystem {
  readonly events = new EventEmitter<SystemEvents>();

  languages = [Intl.DateTimeFormat().resolvedOptions().locale];
  connectedDisplays: Display[] = [];
  consent: Record<MediaDevice, Consent> = { microphone: 'granted', camera: 'granted' };
  sources: CaptureSource[] = [
    { id: 'screen:0', name: 'Entire screen', thumbnail: '', appIcon: null, displayId: null },
  ];

  readonly opened: string[] = [];
  readonly notifications: SystemNotification[] = [];
  readonly consentPrompts: MediaDevice[] = [];
  loginItem: { opens: boolean; args: string[] } | null = null;
  menu: MenuItem[] = [];
  tray: TrayOptions | null = null;
  badgeCount = 0;
  displayBlockers = 0;
  dockBounces = 0;

  /**
   * The answers that have a field read it at the call, so a replaced array counts from the next
   * call on.
   */
  preferredLanguages = () => this.languages;
  prefersDarkColours = () => false;
  displays = () => this.connectedDisplays;
  wasOpenedAtLogin = () => false;
  canNotify = () => true;
  mediaConsent = (device: MediaDevice) => this.consent[device];
  captureSources = async () => this.sources;

  setLoginItem(opens: boolean, args: string[]): void {
    this.loginItem = { opens, args };
  }

  keepDisplayAwake(): () => void {
    this.displayBlockers++;
    // Gives back one hold, so it is to be called once: two holds and one release leave
    // `displayBlockers` at 1.
    return () => this.displayBlockers--;
  }

  async openExternal(url: string): Promise<void> {
    this.opened.push(url);
  }

  setMenu(menu: MenuItem[]): void {
    this.menu = menu;
  }

  createTray(options: TrayOptions): void {
    this.tray = options;
  }

  setBadgeCount(count: number): void {
    this.badgeCount = count;
  }

  notify(notification: SystemNotification): void {
    this.notifications.push(notification);
  }

  bounceDockIcon(): void {
    this.dockBounces++;
  }

  async askMediaConsent(device: MediaDevice): Promise<boolean> {
    // The answer is yes whatever `consent` says, and `consent` stays as it was.
    this.consentPrompts.push(device);
    return true;
  }
}
