/*
 * Finds a floor by its id, or takes the first; without any floors it throws.
 */
import type { WorldDocument, WorldFloor } from '#rules/office/world-document.ts';

export function floorOrFirst({ floors }: WorldDocument, floorId?: string): WorldFloor {
  const floor = floors.find(({ id }) => id === floorId) ?? floors[0];
  if (!floor) throw new Error('Unknown floor');
  return floor;
}
