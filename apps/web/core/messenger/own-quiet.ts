import { create } from 'zustand';
import type { NotificationPreferences } from '#contracts/notifications/notification-preferences.ts';
import { zonedParts } from '#contracts/time-zones.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { type QuietSettings, wantsQuiet } from '#rules/communications/quiet-hours.ts';
import { presenceMark } from '#rules/office/presence.ts';

interface OwnQuiet {
  settings: QuietSettings | null;
  /** As colleagues see it: it may have been chosen in the office, or in another tab. */
  isDoNotDisturb: boolean;
  /** By whose clock the quiet hours go, here as in what is pushed to other devices. */
  zone: string | null;
}

/** The person's own choice, as the chat knows it. */
export const useOwnQuiet = create<OwnQuiet>(() => ({
  settings: null,
  isDoNotDisturb: false,
  zone: null,
}));

export const zoneOf = ({ timezone, companyTimezone }: NotificationPreferences) =>
  timezone ?? companyTimezone;

/** Asked before anything chimes or pops up. What came is counted and listed all the same. */
export function isToBeQuiet(): boolean {
  const { settings, isDoNotDisturb, zone } = useOwnQuiet.getState();
  // In the office itself it counts at once.
  const inOffice = useLiveStore.getState().session?.status;
  if (inOffice ? presenceMark(inOffice) === 'busy' : isDoNotDisturb) return true;
  const now = new Date();
  const hour = zone ? zonedParts(now, zone).hour : now.getHours();
  return settings !== null && wantsQuiet(settings, hour);
}
