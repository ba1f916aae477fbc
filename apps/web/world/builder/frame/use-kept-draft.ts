import { useEffect } from 'react';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import { notifyFailure } from '#world/engine/notices.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';

const RESTS_MS = 500;

/** Puts the draft on the device whenever the hand rests, so that a closed tab loses no edit. */
export function useKeptDraft(): void {
  const engine = useWorldClient();

  useEffect(() => {
    // The studio has a backup of its own.
    if (builderToolStore.getState().studio) return;
    const building = new AbortController();
    let keptRevision = builderToolStore.getState().revision;
    let timer: ReturnType<typeof setTimeout> | undefined;

    function isBehind(): boolean {
      const { dirty, revision } = builderToolStore.getState();
      return dirty && revision !== keptRevision;
    }

    async function keep(): Promise<void> {
      const { revision, busy } = builderToolStore.getState();
      // A publication under way writes the draft too; its end starts the timer again.
      if (busy || !isBehind()) return;
      await engine.keepDraft();
      keptRevision = revision;
    }

    const unsubscribe = builderToolStore.subscribe(({ busy }, before) => {
      if (busy || !before.busy) return;
      clearTimeout(timer);
      timer = setTimeout(() => keep().catch(notifyFailure), RESTS_MS);
    });
    const askFirst = (leaving: Event) => isBehind() && leaving.preventDefault();
    window.addEventListener('beforeunload', askFirst, { signal: building.signal });
    // Comes before "popstate", at which the router takes the builder away.
    window.navigation?.addEventListener('navigate', leaveField, { signal: building.signal });

    return () => {
      unsubscribe();
      clearTimeout(timer);
      building.abort();
    };
  }, [engine]);
}

/** What is typed counts from then on. */
function leaveField(): void {
  if (document.activeElement instanceof HTMLInputElement) document.activeElement.blur();
}
