import { zonedParts } from '#contracts/time-zones.ts';
import { wantsQuiet } from '#rules/communications/quiet-hours.ts';
import { timezoneOf } from '#service/areas/notifications/chosen-channels.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { chatPresenceOf, settingsOf } from './chat-presence.ts';

/**
 * "Do not disturb" counts wherever it was chosen, and quiet hours go by the person's own clock. Asked
 * where something is pushed; the bell keeps its entry.
 */
export function isQuietFor(company: CompanyContext, accountId: string): boolean {
  if (chatPresenceOf(company, accountId) === 'dnd') return true;
  const now = new Date(company.clock.now());
  const { hour } = zonedParts(now, timezoneOf(company, accountId));
  return wantsQuiet(settingsOf(company, accountId), hour);
}
