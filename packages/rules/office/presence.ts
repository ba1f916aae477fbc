import type { PresenceStatus } from '#contracts/office/live.ts';

type Words = readonly [english: string, arabic: string];

export interface Presence {
  /** What one chooses for it at the top of the office, and the mark that it has everywhere. */
  choice: 'available' | 'busy' | 'away';
  inOffice: Words;
  amongPeople: Words;
}

/** All that a status of the live office means. A new one is a line here, and nothing more. */
export const PRESENCE: Record<PresenceStatus, Presence> = {
  online: {
    choice: 'available',
    inOffice: ['Online', 'على اتصال'],
    amongPeople: ['Available', 'على اتصال'],
  },
  away: {
    choice: 'away',
    inOffice: ['Away', 'غياب مؤقت'],
    amongPeople: ['Away', 'غياب مؤقت'],
  },
  busy: {
    choice: 'busy',
    inOffice: ['Busy', 'انشغال'],
    amongPeople: ['Busy', 'انشغال'],
  },
  do_not_disturb: {
    choice: 'busy',
    inOffice: ['Do not disturb', 'عدم الإزعاج'],
    amongPeople: ['Do not disturb', 'عدم الإزعاج'],
  },
};

type PresenceWords = { [Status in PresenceStatus as `presence_${Status}`]: Words };

/** For the table of texts of a page. */
export function presenceWords(place: 'inOffice' | 'amongPeople'): PresenceWords {
  const words = Object.entries(PRESENCE).map(([status, presence]) => [
    `presence_${status}`,
    presence[place],
  ]);
  return Object.fromEntries(words);
}

/** Whoever has a status that is new to us is there, too. */
export function knownPresence(status: string): PresenceStatus {
  return isKnown(status) ? status : 'online';
}

/** For `data-status`. People have others besides, such as "meeting". */
export function presenceMark(status: string): string {
  return isKnown(status) ? PRESENCE[status].choice : status;
}

function isKnown(status: string): status is PresenceStatus {
  return Object.hasOwn(PRESENCE, status);
}
