/*
 * Looks up rooms and entities by id in the world that the UI store holds, so callers can keep ids
 * instead of objects.
 */
import type { WorldEntity, WorldRoom } from '#rules/office/world-document.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';

type Id = string | null | undefined;

const MEETING_ROOM_TYPES: readonly WorldRoom['type'][] = ['meeting', 'training', 'focus'];

export function useRoom(roomId: Id): WorldRoom | undefined {
  // Undefined while the store has no world, and for an id that no room has.
  return worldUiStore(({ world }) => world)?.rooms.find(({ id }) => id === roomId);
}

export function useCurrentRoom(): WorldRoom | undefined {
  return useRoom(worldUiStore(({ location }) => location.roomId));
}

export function useEntity(entityId: Id): WorldEntity | undefined {
  const world = worldUiStore((ui) => ui.world);
  // A missing or empty id skips the search.
  return entityId ? world?.entities.find(({ id }) => id === entityId) : undefined;
}

export function isMeetingRoom({ type }: WorldRoom): boolean {
  return MEETING_ROOM_TYPES.includes(type);
}
