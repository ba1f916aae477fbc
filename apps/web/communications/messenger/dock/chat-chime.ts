/*
 * Plays the two-note chime for new messages, through a sound switch that the user can turn off.
 */
import { soundSwitch } from '#core/browser/sound-switch.ts';
import type { Tone } from '#core/browser/tones.ts';

const NOTE = { peakGain: 0.06, peakAfter: 0.02, silentAfter: 0.25, stopsAfter: 0.3 };
/**
 * The second note starts at 0.12, before the first stops at 0.3, so they overlap.
 */
const CHIME: Tone[] = [
  { ...NOTE, hertz: 880 },
  { ...NOTE, hertz: 1320, startsAt: 0.12 },
];

export const messengerSound = soundSwitch('velkari.chat.sound');

export function playUnreadChime(messageId: string): void {
  messengerSound.chimeFor(messageId, CHIME);
}
