import { playChime, soundSwitch } from '#core/browser/sound-switch.ts';
import type { Tone } from '#core/browser/tones.ts';
import { deviceStorage } from '#core/browser/web-storage.ts';

const LAST_CHIME_KEY = 'velkari.chat.sound.last';
const NOTE = { peakGain: 0.06, peakAfter: 0.02, silentAfter: 0.25, stopsAfter: 0.3 };
const CHIME: Tone[] = [
  { ...NOTE, hertz: 880 },
  { ...NOTE, hertz: 1320, startsAt: 0.12 },
];

export const messengerSound = soundSwitch('velkari.chat.sound');

/** Every tab hears of a message: the first one chimes for all. */
export function playUnreadChime(messageId: string): void {
  if (!messengerSound.isOn() || deviceStorage.getItem(LAST_CHIME_KEY) === messageId) return;
  deviceStorage.setItem(LAST_CHIME_KEY, messageId);
  void playChime(CHIME);
}
