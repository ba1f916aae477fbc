import type { WorldDocument } from '#rules/office/world-document.ts';

export type FloorElevation = (floorId: string) => number;

/** Follows later changes of the document; an unknown floor lies at 0. */
export function floorElevationIn(world: WorldDocument): FloorElevation {
  return (floorId) => world.floors.find(({ id }) => id === floorId)?.elevation ?? 0;
}
