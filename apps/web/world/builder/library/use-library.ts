/*
 * Reads the saved worlds and stored versions from the engine when the library opens, then lets
 * callers run an action and reads both lists again after it. The first read and the later actions
 * go through the same useAction runner, so they share its error and busy flag, and the key of the
 * run tells the two apart.
 */
import { useEffect, useRef, useState } from 'react';
import { useAction } from '#core/async/use-action.ts';
import type { StoredVersion } from '#world/engine/building/world-library.ts';
import type { WorldEngine } from '#world/engine/world-engine.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import type { SavedWorldSummary } from '#world/storage/saved-worlds.ts';
import { failureText } from '#world/vocabulary/failure-text.ts';
import { translateRefusal } from '#world/vocabulary/refusals.ts';

export type Library = ReturnType<typeof useLibrary>;

interface Stored {
  worlds: SavedWorldSummary[];
  versions: StoredVersion[];
}

/**
 * Marks the first read, so that busy stays false while it runs and loading covers it instead.
 */
const OPENING = 'opening';

/**
 * What the device holds, and the one action at a time that changes it. No `useResource`: what the
 * device refuses is no lost connection.
 */
export function useLibrary() {
  const engine = useWorldClient();
  const [stored, setStored] = useState<Stored | null>(null);
  const isActing = useRef(false);
  const { run, busy, busyKey, error } = useAction({
    describe: (failure, language) => ({
      message: translateRefusal(language, failureText(failure)),
    }),
  });

  useEffect(() => {
    void run(() => listStored(engine), { key: OPENING, onDone: setStored });
  }, [engine, run]);

  async function act(action: (engine: WorldEngine) => Promise<void>): Promise<void> {
    // A ref and not the busy state, which changes only with a render: a second click before that
    // would still see false there, but finds true here.
    if (isActing.current) return;
    isActing.current = true;
    // The read is chained to the action, so a refused action skips it and the lists stay as they
    // were.
    await run(() => action(engine).then(() => listStored(engine)), { onDone: setStored });
    isActing.current = false;
  }

  return {
    worlds: stored?.worlds ?? [],
    versions: stored?.versions ?? [],
    loading: !stored && !error,
    busy: busy && busyKey !== OPENING,
    error,
    act,
  };
}

async function listStored(engine: WorldEngine): Promise<Stored> {
  const [worlds, versions] = await Promise.all([engine.listWorlds(), engine.listVersions()]);
  return { worlds, versions };
}
