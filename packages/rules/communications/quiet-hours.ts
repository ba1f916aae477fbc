import type { ChatMemberSettings } from '#contracts/communications/chat.ts';

export type QuietSettings = Pick<ChatMemberSettings, 'availability' | 'quietFrom' | 'quietTo'>;

/** Whether the person is to be left in peace at this hour of their own clock. May pass midnight. */
export function wantsQuiet(
  { availability, quietFrom, quietTo }: QuietSettings,
  hour: number,
): boolean {
  if (availability === 'dnd') return true;
  if (quietFrom === null || quietTo === null) return false;
  return (hour - quietFrom + 24) % 24 < (quietTo - quietFrom + 24) % 24;
}
