/*
 * Offers the desktop's services through Electron, from displays and the tray to notifications,
 * media consent and screen capture. Settings and displays are read anew at each call, so callers
 * see the present state. The only state kept is the set that holds trays and notifications alive.
 * Power and display changes flow the other way, through one emitter that begins to listen once the
 * app is ready.
 */
import { EventEmitter } from 'node:events';
import {
  app,
  desktopCapturer,
  Menu,
  type NativeImage,
  Notification,
  nativeImage,
  nativeTheme,
  powerMonitor,
  powerSaveBlocker,
  type Size,
  screen,
  shell,
  systemPreferences,
  Tray,
} from 'electron';
import type { CaptureSource, OperatingSystem, SystemEvents } from '#desktop/runtime/runtime.ts';

const TRAY_ICON = { width: 16, height: 16, quality: 'best' } as const;

export function electronSystem(): OperatingSystem {
  // What the garbage collector takes vanishes from the screen, or no longer hears clicks.
  const onScreen = new Set<Tray | Notification>();
  return {
    events: systemEvents(),
    preferredLanguages: () => app.getPreferredSystemLanguages(),
    prefersDarkColours: () => nativeTheme.shouldUseDarkColors,
    displays() {
      const primaryId = screen.getPrimaryDisplay().id;
      const displays = screen.getAllDisplays();
      // `workArea` leaves out the taskbar, dock and menu bar, so a window placed within it stays
      // uncovered.
      return displays.map(({ id, workArea }) => ({ id, workArea, isPrimary: id === primaryId }));
    },
    setLoginItem: (openAtLogin, args) => app.setLoginItemSettings({ openAtLogin, args }),
    // Electron can tell this on macOS only.
    wasOpenedAtLogin: () =>
      process.platform === 'darwin' && app.getLoginItemSettings().wasOpenedAtLogin,
    // Each call starts a blocker of its own, and the display may sleep again only when every
    // returned function has been called.
    keepDisplayAwake() {
      const blocker = powerSaveBlocker.start('prevent-display-sleep');
      return () => powerSaveBlocker.stop(blocker);
    },
    openExternal: (url) => shell.openExternal(url, { activate: true }),
    setMenu: (menu) => Menu.setApplicationMenu(Menu.buildFromTemplate(menu)),
    createTray({ iconFile, tooltip, menu, onClick }) {
      const icon = nativeImage.createFromPath(iconFile);
      // A file that cannot be read gives an empty image, which has nothing to resize and is passed
      // on as it is.
      const tray = new Tray(icon.isEmpty() ? icon : icon.resize(TRAY_ICON));
      tray.setToolTip(tooltip);
      tray.setContextMenu(Menu.buildFromTemplate(menu));
      // `on` returns the tray itself. It is not taken out again, so it stays for the life of the
      // process.
      onScreen.add(tray.on('click', onClick));
    },
    setBadgeCount: (count) => app.setBadgeCount(count),
    canNotify: () => Notification.isSupported(),
    notify({ onClick, ...content }) {
      const notification = new Notification(content);
      // A click, a close or a failure ends the need to hold the notification; when two of them
      // come, the second finds nothing to delete.
      const forget = () => onScreen.delete(notification);
      onScreen.add(notification.on('click', forget).on('close', forget).on('failed', forget));
      if (onClick) notification.on('click', onClick);
      notification.show();
    },
    bounceDockIcon: () => app.dock?.bounce('informational'),
    mediaConsent(device) {
      const status = systemPreferences.getMediaAccessStatus(device);
      if (status === 'granted') return status;
      // A policy that forbids the device counts as a refusal, since asking would not help.
      // "not-determined" and "unknown" become "undecided".
      return status === 'denied' || status === 'restricted' ? 'refused' : 'undecided';
    },
    askMediaConsent: (device) => systemPreferences.askForMediaAccess(device),
    captureSources,
  };
}

function systemEvents(): EventEmitter<SystemEvents> {
  const events = new EventEmitter<SystemEvents>();
  // The runtime is created before the app is ready, and `screen` cannot be used until then.
  void app.whenReady().then(() => {
    powerMonitor.on('suspend', () => events.emit('power', 'suspend'));
    powerMonitor.on('resume', () => events.emit('power', 'resume'));
    powerMonitor.on('lock-screen', () => events.emit('power', 'lock'));
    powerMonitor.on('unlock-screen', () => events.emit('power', 'unlock'));
    screen.on('display-removed', () => events.emit('displays-changed'));
    screen.on('display-metrics-changed', () => events.emit('displays-changed'));
  });
  return events;
}

async function captureSources(thumbnailSize: Size): Promise<CaptureSource[]> {
  const sources = await desktopCapturer.getSources({
    types: ['screen', 'window'],
    thumbnailSize,
    fetchWindowIcons: true,
  });
  // Icons and display ids are missing for some sources; null stands for both an absent and an
  // empty one.
  return sources.map(({ id, name, thumbnail, appIcon, display_id: displayId }) => ({
    id,
    name,
    thumbnail: thumbnail.isEmpty() ? '' : shrunkTo(thumbnailSize, thumbnail).toDataURL(),
    appIcon: appIcon && !appIcon.isEmpty() ? appIcon.toDataURL() : null,
    displayId: displayId || null,
  }));
}

/** On a dense display a thumbnail comes larger than it was asked for. */
function shrunkTo(limit: Size, picture: NativeImage): NativeImage {
  const { width, height } = picture.getSize();
  const scale = Math.min(limit.width / width, limit.height / height);
  // For a limit of 320 × 180, a picture of 640 × 480 has the scale min(0.5, 0.375), so it gets the
  // width 240 and, as `resize` keeps the proportions, the height 180. Smaller pictures are not
  // enlarged. Empty ones must be kept out beforehand, as they would divide by zero.
  return scale < 1 ? picture.resize({ width: Math.floor(width * scale) }) : picture;
}
