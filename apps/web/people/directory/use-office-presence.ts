import { use } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { useLiveStore } from '#core/live/live-store.ts';
import { WorldClientContext } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';

/** Null outside the office. */
export function useOfficePresence() {
  const engine = use(WorldClientContext);
  // Only who is here, so that nothing is drawn again when they move.
  const here = useLiveStore(
    useShallow(({ players }) => Object.values(players).map(({ actorId }) => actorId)),
  );
  if (!engine) return null;
  return {
    isHere: (userId: string) => here.includes(userId),
    goTo(userId: string) {
      const player = Object.values(useLiveStore.getState().players).find(
        ({ actorId }) => actorId === userId,
      );
      if (!player) return;
      engine.goTo(player.position, player.floorId);
      // The sheet would hide the arrival, and whom one has come to see.
      worldUiStore.getState().setModal(null);
    },
  };
}
