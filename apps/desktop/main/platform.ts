/*
 * Holds the app's fixed names and the small decisions that depend on the operating system or its
 * settings. The functions keep no state and work from the runtime, system or application info they
 * are given.
 */
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import type { ApplicationInfo, OperatingSystem, Runtime } from '#desktop/runtime/runtime.ts';

export const PRODUCT_NAME = 'Velkari';
export const APPLICATION_ID = 'example.velkari.desktop';
export const HIDDEN_ARG = '--hidden';
export const UNSIGNED_MAC_MARKER = 'unsigned-mac.json';

export type Label = readonly [english: string, arabic: string];

export function inSystemLanguage(system: OperatingSystem, [english, arabic]: Label): string {
  // One Arabic tag anywhere in the list is enough, whatever its rank: `en-US, ar-EG` yields the
  // Arabic label.
  const isArabic = system.preferredLanguages().some((tag) => tag.toLowerCase().startsWith('ar'));
  return isArabic ? arabic : english;
}

export function resourceFile({ directory }: ApplicationInfo, name: string): string {
  return join(directory, 'resources', name);
}

export function applyLoginItem({ app, system }: Runtime, opens: boolean): void {
  if (app.info.platform !== 'linux') system.setLoginItem(opens, opens ? [HIDDEN_ARG] : []);
}

/** Without a code signature macOS installs no update and may show no notification. */
export function isUnsignedMacBuild({ platform, directory }: ApplicationInfo): boolean {
  return platform === 'darwin' && existsSync(join(directory, UNSIGNED_MAC_MARKER));
}

/** macOS can from 14.2 on, whose kernel is 23.2. */
export function systemAudioShareSupported(platform: string, release: string): boolean {
  if (platform !== 'darwin') return platform === 'win32';
  // `23.1.0` gives 23 and 1 and fails; `24.0.0` passes by its major number alone. A missing part
  // counts as 0.
  const [major = 0, minor = 0] = release.split('.').map(Number);
  return major > 23 || (major === 23 && minor >= 2);
}
