import { type KeyValueStore, openKeyValueStore } from '#core/browser/key-value-store.ts';
import { useSessionStore } from '#core/session/session-store.ts';

/**
 * Whoever signs in next on this device finds none of the offices and looks of the one before.
 * Opened at its first use: in a headset the office's engine is there before its wearer signs in.
 */
export function openOwnStore(): KeyValueStore {
  let opened: KeyValueStore | undefined;
  const store = () => (opened ??= openKeyValueStore(ownName()));
  return {
    get: (key) => store().get(key),
    keys: (prefix) => store().keys(prefix),
    write: (entries) => store().write(entries),
  };
}

function ownName(): string | undefined {
  const userId = useSessionStore.getState().me?.user.id;
  return userId && `velkari/${userId}`;
}
