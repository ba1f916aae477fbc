/*
 * Keeps the latest emoji on the device, newest first: reading yields an empty list for anything
 * but an array and skips non-strings, and both ways drop repeats and stop at 16.
 */
import { deviceStorage } from '#core/browser/web-storage.ts';

const STORAGE_KEY = 'velkari.emoji.recent';
const MOST_RECENT = 16;

export function readRecentEmoji(): string[] {
  const stored = deviceStorage.getJson(STORAGE_KEY);
  if (!Array.isArray(stored)) return [];
  return shortlist(stored.filter((one) => typeof one === 'string' && one !== ''));
}

export function rememberEmoji(emoji: string, recent: readonly string[]): string[] {
  const next = shortlist([emoji, ...recent]);
  deviceStorage.setItem(STORAGE_KEY, JSON.stringify(next));
  return next;
}

function shortlist(emoji: readonly string[]): string[] {
  return [...new Set(emoji)].slice(0, MOST_RECENT);
}
