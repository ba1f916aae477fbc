import { type IDBPDatabase, openDB } from 'idb';

export interface KeyValueStore {
  get(key: string): Promise<unknown>;
  /** In ascending order. */
  keys(prefix?: string): Promise<string[]>;
  /** All or nothing. The value `undefined` deletes its key. */
  write(entries: Readonly<Record<string, unknown>>): Promise<void>;
}

const TABLE = 'entries';

/** A connection is never closed, so all who ask for one name share it. */
const stores = new Map<string, KeyValueStore>();

/** A store in the browser's IndexedDB, opened at its first use. */
export function openKeyValueStore(name = 'velkari'): KeyValueStore {
  const store = stores.get(name) ?? createStore(name);
  stores.set(name, store);
  return store;
}

function createStore(name: string): KeyValueStore {
  let opening: Promise<IDBPDatabase> | null = null;
  const forget = () => {
    opening = null;
  };

  function database(): Promise<IDBPDatabase> {
    opening ??= openDB(name, 1, {
      upgrade: (created) => created.createObjectStore(TABLE),
      terminated: forget,
    }).catch((failure) => {
      forget();
      throw failure;
    });
    return opening;
  }

  return {
    get: async (key) => (await database()).get(TABLE, key),
    async keys(prefix = '') {
      const range = IDBKeyRange.bound(prefix, `${prefix}\uffff`);
      return (await (await database()).getAllKeys(TABLE, range)).map(String);
    },
    async write(entries) {
      // A value that cannot be stored throws in the middle of the batch, which would then commit
      // its first half. Copying beforehand throws before anything is written.
      const batch = Object.entries(structuredClone(entries));
      const { store, done } = (await database()).transaction(TABLE, 'readwrite');
      const writes = batch.map(([key, value]) =>
        value === undefined ? store.delete(key) : store.put(value, key),
      );
      await Promise.all([...writes, done]);
    },
  };
}
