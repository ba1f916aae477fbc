import { storedTexts } from '#core/browser/stored-texts.ts';
import { deviceStorage } from '#core/browser/web-storage.ts';
import { useMemberSession } from '#world/state/world-contexts.ts';

const MOST_RECENTS = 5;

/** Item ids, newest first. Kept for each person, since several may share a device. */
export function useRecents() {
  const userId = useMemberSession()?.member.me.user.id ?? 'guest';
  const key = `velkari:palette-recents:${userId}`;
  return {
    read: () => storedTexts(key),
    add(id: string) {
      const ids = [...new Set([id, ...storedTexts(key)])].slice(0, MOST_RECENTS);
      deviceStorage.setItem(key, JSON.stringify(ids));
    },
  };
}
