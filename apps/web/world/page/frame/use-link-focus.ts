import { useEffect, useRef } from 'react';
import { useLiveStore } from '#core/live/live-store.ts';
import type { WorldEngine } from '#world/engine/world-engine.ts';
import type { WorldFocus } from '#world/state/world-contexts.ts';

const CHECK_EVERY_MS = 500;
const MOST_CHECKS = 21;

type Engine = Pick<WorldEngine, 'navigateToRoom' | 'goTo'>;

/** Takes the member to the room or person that their link names: once, not at every reconnection. */
export function useLinkFocus(engine: Engine | null, focus: WorldFocus | undefined): void {
  const isConnected = useLiveStore(({ connection }) => connection === 'connected');
  const spent = useRef<WorldFocus>(undefined);

  useEffect(() => {
    if (!engine || !focus || !isConnected || spent.current === focus) return;
    let checks = 0;
    const timer = setInterval(() => {
      checks++;
      if (reach(focus, engine)) spent.current = focus;
      if (spent.current === focus || checks === MOST_CHECKS) clearInterval(timer);
    }, CHECK_EVERY_MS);
    return () => clearInterval(timer);
  }, [engine, focus, isConnected]);
}

/** False while the person is not in the office. */
function reach({ roomId, personUserId }: WorldFocus, engine: Engine): boolean {
  if (roomId) {
    engine.navigateToRoom(roomId);
    return true;
  }
  const players = Object.values(useLiveStore.getState().players);
  const person = players.find(({ actorId }) => actorId === personUserId);
  if (person) engine.goTo(person.position, person.floorId);
  return person !== undefined;
}
