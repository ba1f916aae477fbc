import { storedTexts } from '#core/browser/stored-texts.ts';
import { deviceStorage } from '#core/browser/web-storage.ts';

const STORAGE_KEY = 'velkari:palette-recents';
const MOST_RECENTS = 5;

/** Item ids, newest first. */
export function readRecents(): string[] {
  return storedTexts(STORAGE_KEY);
}

export function addRecent(id: string): void {
  const ids = [...new Set([id, ...readRecents()])].slice(0, MOST_RECENTS);
  deviceStorage.setItem(STORAGE_KEY, JSON.stringify(ids));
}
