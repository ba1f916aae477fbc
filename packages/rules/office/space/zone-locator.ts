import { type PlanPoint, pointInRect } from '#rules/office/geometry/plane.ts';
import type { PlanRect, WorldDocument } from '#rules/office/world-document.ts';

export interface Whereabouts {
  roomId: string | null;
  zoneId: string | null;
}

/** The first room or zone that contains the point: a shared edge belongs to the earlier one. */
export function findAreaAt<Area extends { floorId: string; bounds: PlanRect }>(
  areas: readonly Area[],
  point: PlanPoint,
  floorId: string,
): Area | undefined {
  return areas.find((area) => area.floorId === floorId && pointInRect(point, area.bounds));
}

/** Reads the document anew at every call: its owner keeps it up to date in place. */
export class ZoneLocator {
  readonly #world: WorldDocument;

  constructor(world: WorldDocument) {
    this.#world = world;
  }

  locate(position: PlanPoint, floorId: string): Whereabouts {
    return {
      roomId: findAreaAt(this.#world.rooms, position, floorId)?.id ?? null,
      zoneId: findAreaAt(this.#world.zones, position, floorId)?.id ?? null,
    };
  }
}
