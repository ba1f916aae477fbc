import { useState } from 'react';

interface Versioned {
  id: string;
  version: number;
}

/**
 * For records that one changes by single presses. A change doesn't tell the version that it has
 * made, so one that follows before the record was loaded again asks for it.
 */
export function useOwnChanges(fetchNewest: (id: string) => Promise<{ version: number }>) {
  const [changedOver] = useState(() => new Map<string, Promise<number>>());

  return function change(
    shown: Versioned,
    send: (version: number) => Promise<unknown>,
  ): Promise<unknown> {
    const before = changedOver.get(shown.id);
    const sending = (async () => {
      const isBehind = shown.version <= ((await before) ?? -1);
      const { version } = isBehind ? await fetchNewest(shown.id) : shown;
      await send(version);
      return version;
    })();
    changedOver.set(
      shown.id,
      sending.catch(() => before ?? -1),
    );
    return sending;
  };
}
