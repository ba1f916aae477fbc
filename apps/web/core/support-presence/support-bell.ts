import type { SupportChange } from '#contracts/support/support.ts';
import { playChime, soundSwitch } from '#core/browser/sound-switch.ts';
import { deviceStorage } from '#core/browser/web-storage.ts';
import { presenceKey, usePresenceMap } from './agent-presence.ts';

const LAST_CHIME_KEY = 'velkari.support.bell.last';
const QUIET_AFTER_CHIME_MS = 4000;

const NOTES = [
  { hertz: 1318.5, startsAt: 0 },
  { hertz: 1046.5, startsAt: 0.28 },
];
const PARTIALS = [
  { ratio: 1, peakGain: 0.14 },
  { ratio: 2, peakGain: 0.05 },
  { ratio: 3.01, peakGain: 0.02 },
];
const CHIME = NOTES.flatMap(({ hertz, startsAt }) =>
  PARTIALS.map(({ ratio, peakGain }) => ({
    hertz: hertz * ratio,
    peakGain,
    startsAt,
    silentAfter: 1.1,
    stopsAfter: 1.2,
  })),
);

const bell = soundSwitch('velkari.support.bell');
export const useSupportBell = bell.useIsOn;
export const setSupportBell = bell.set;

/** Whether a customer needs this agent: one of their own, or one whom nobody has taken. */
export function shouldRingSupportBell(event: SupportChange, userId: string): boolean {
  const { conversationId, reason, alert } = event;
  if (!alert || !conversationId || alert.ai || alert.actorId === userId) return false;
  const isMine = alert.assigneeId === userId;
  if (alert.inbound) return isMine || !alert.assigneeId;
  return reason === 'assignment' && (isMine || (!alert.assigneeId && !alert.actorId));
}

/** What the bell does with each alert of the support desk's event stream. */
export function ringForSupportAlert(
  event: SupportChange,
  organizationId: string,
  userId: string,
): void {
  const presence = usePresenceMap.getState()[presenceKey(organizationId, userId)];
  const { conversationId } = event;
  if (!conversationId || presence?.chosenStatus === 'offline') return;
  const isLookingAtIt =
    document.hasFocus() && location.pathname.endsWith(`/support/inbox/${conversationId}`);
  if (shouldRingSupportBell(event, userId) && !isLookingAtIt) playSupportChime(conversationId);
}

/** Every open tab hears of the same alert; the first to ring leaves a note for the others. */
export function playSupportChime(conversationId: string): void {
  if (!bell.isOn()) return;
  const [lastId, lastAt] = deviceStorage.getItem(LAST_CHIME_KEY)?.split('@') ?? [];
  if (lastId === conversationId && Date.now() - Number(lastAt) < QUIET_AFTER_CHIME_MS) return;
  deviceStorage.setItem(LAST_CHIME_KEY, `${conversationId}@${Date.now()}`);
  playChime(CHIME);
}
