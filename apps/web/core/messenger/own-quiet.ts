import { create } from 'zustand';
import type { NotificationPreferences } from '#contracts/notifications/notification-preferences.ts';
import { zonedParts } from '#contracts/time-zones.ts';
import { type QuietSettings, wantsQuiet } from '#rules/communications/quiet-hours.ts';

interface OwnQuiet {
  settings: QuietSettings | null;
  /** By whose clock the quiet hours go, here as in what is pushed to other devices. */
  zone: string | null;
}

/** The person's own choice, as the chat knows it. */
export const useOwnQuiet = create<OwnQuiet>(() => ({ settings: null, zone: null }));

export const zoneOf = ({ timezone, companyTimezone }: NotificationPreferences) =>
  timezone ?? companyTimezone;

/** Asked before anything chimes or pops up. What came is counted and listed all the same. */
export function isToBeQuiet(): boolean {
  const { settings, zone } = useOwnQuiet.getState();
  const now = new Date();
  const hour = zone ? zonedParts(now, zone).hour : now.getHours();
  return settings !== null && wantsQuiet(settings, hour);
}
