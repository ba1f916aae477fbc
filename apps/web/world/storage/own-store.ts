import { type KeyValueStore, openKeyValueStore } from '#core/browser/key-value-store.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { TEMPLATE_PREFIX } from './office-keys.ts';

/** All offices and looks lie under it, other areas' records do not. */
const PREFIX = 'kari:';

/**
 * Whoever signs in next on this device finds none of the offices and looks of the one before.
 * Opened at its first use: in a headset the office's engine is there before its wearer signs in.
 */
export function openOwnStore(): KeyValueStore {
  let opened: Promise<KeyValueStore> | undefined;
  function store(): Promise<KeyValueStore> {
    opened ??= openForAccount().catch((failure: unknown) => {
      opened = undefined;
      throw failure;
    });
    return opened;
  }

  return {
    get: async (key) => (await store()).get(key),
    keys: async (prefix) => (await store()).keys(prefix),
    write: async (entries) => (await store()).write(entries),
  };
}

async function openForAccount(): Promise<KeyValueStore> {
  const nobodys = openKeyValueStore();
  const userId = useSessionStore.getState().me?.user.id;
  if (!userId) return nobodys;
  const own = openKeyValueStore(`velkari/${userId}`);
  await takeAlong(nobodys, own);
  return own;
}

/** What somebody built before they had an account is theirs once they sign in. */
async function takeAlong(nobodys: KeyValueStore, own: KeyValueStore): Promise<void> {
  const stored = await nobodys.keys(PREFIX);
  const keys = stored.filter((key) => !key.startsWith(TEMPLATE_PREFIX));
  if (keys.length === 0) return;
  const known = new Set(await own.keys(PREFIX));
  const fresh = keys.filter((key) => !known.has(key));
  const values = await Promise.all(fresh.map((key) => nobodys.get(key)));
  await own.write(Object.fromEntries(fresh.map((key, index) => [key, values[index]])));
  await nobodys.write(Object.fromEntries(keys.map((key) => [key, undefined])));
}
