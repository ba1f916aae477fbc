/*
 * Passes an unread count and notification requests on to the operating system, after bringing
 * their values within limits.
 */
import { sanitizeRoute } from '#contracts/desktop/deep-link.ts';
import { isRecord } from '#desktop/main/files.ts';
import { textUpTo } from '#desktop/main/page/channels.ts';
import { isUnsignedMacBuild, resourceFile } from '#desktop/main/platform.ts';
import type { Runtime } from '#desktop/runtime/runtime.ts';
import type { MainWindow } from './main-window.ts';

const MAX_BADGE = 9999;
const MAX_TITLE_LENGTH = 200;
const MAX_BODY_LENGTH = 500;

export function setBadge({ app, system }: Runtime, window: MainWindow, count: number): void {
  // 3.9 becomes 3, -1 becomes 0 and 10,000 becomes 9999; infinity, NaN and anything that is not a
  // number count as 0, which on Windows removes the overlay.
  const shown = Number.isFinite(count) ? Math.min(Math.max(Math.floor(count), 0), MAX_BADGE) : 0;
  if (app.info.platform !== 'win32') system.setBadgeCount(shown);
  else if (shown === 0) window.current?.setOverlayIcon(null, '');
  else window.current?.setOverlayIcon(resourceFile(app.info, 'badge.png'), `${shown} unread`);
}

export function notify({ app, system }: Runtime, window: MainWindow, input: unknown): void {
  if (!isRecord(input) || !system.canNotify()) return;
  // A title that is missing or too long stops the notification, while an overlong body is merely
  // left empty.
  const title = textUpTo(input.title, MAX_TITLE_LENGTH);
  if (!title) return;
  const path = sanitizeRoute(input.path);
  system.notify({
    title,
    body: textUpTo(input.body, MAX_BODY_LENGTH) ?? '',
    silent: input.silent === true,
    onClick() {
      // The window comes first, because emit drops its event when there is none.
      window.show();
      if (path) window.emit({ type: 'navigate', path });
    },
  });
  if (isUnsignedMacBuild(app.info) && !window.current?.state().isFocused) system.bounceDockIcon();
}
