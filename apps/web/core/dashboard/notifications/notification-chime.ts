/*
 * Plays a short two-note chime when a polled list brings an unread notification newer than the
 * last one seen. The hook keeps one time mark per scope, compares every new list against it and
 * then moves it on. Whether the sound is on is kept by the exported switch.
 */
import { useEffect, useRef } from 'react';
import type { NotificationRecord } from '#contracts/notifications/notifications.ts';
import { soundSwitch } from '#core/browser/sound-switch.ts';
import type { Tone } from '#core/browser/tones.ts';
import { isToBeQuiet } from '#core/messenger/own-quiet.ts';
import { isUrgentNews } from '#rules/notifications/notification-kinds.ts';

/**
 * The lookahead lets exceptions chime: 'chat_message' matches and stays silent, while
 * 'chat_reminder' does not match and is heard.
 */
const KINDS_WITH_OWN_SIGNAL = /^(support|call|chat)_(?!reminder|thread|urgent_muted)/;

const sound = soundSwitch('velkari.notifications.sound');

export const useNotificationSound = sound.useIsOn;
export const setNotificationSound = sound.set;

/**
 * A base tone plus its octave at a quarter of the gain, 0.035 against 0.14.
 */
const note = (hertz: number, startsAt: number): Tone[] => [
  { hertz, startsAt, peakGain: 0.14, silentAfter: 0.85, stopsAfter: 0.95 },
  { hertz: 2 * hertz, startsAt, peakGain: 0.035, silentAfter: 0.85, stopsAfter: 0.95 },
];
const CHIME = [...note(880, 0), ...note(1318.5, 0.2)];

/** Chimes for what arrives while the page is open; never for what a company's first list holds. */
export function useNotificationChime(
  items: readonly NotificationRecord[] | undefined,
  scope: string,
): void {
  const seen = useRef<{ scope: string; at: string }>(null);

  useEffect(() => {
    if (!items) return;
    const newest = items[0]?.created_at ?? '';
    if (seen.current?.scope !== scope) {
      seen.current = { scope, at: newest };
      return;
    }
    const { at } = seen.current;
    // Who wants quiet hears of what is urgent alone, which the chat does not announce then.
    const isQuiet = isToBeQuiet();
    const isHeard = (kind: string) =>
      isQuiet ? isUrgentNews(kind) : !KINDS_WITH_OWN_SIGNAL.test(kind);
    // One find means one chime, however many arrived together.
    const arrival = items.find(
      (item) => !item.read_at && item.created_at > at && isHeard(item.kind),
    );
    if (arrival) sound.chimeFor(arrival.id, CHIME);
    // Moves on even if nothing was heard, so news skipped during quiet does not chime later.
    if (newest > at) seen.current.at = newest;
  }, [items, scope]);
}
