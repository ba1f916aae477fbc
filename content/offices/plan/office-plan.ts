import type { SpawnPoint, WorldEntity, WorldPortal } from '#rules/office/world-document.ts';
import type { FloorFinish } from './finishes.ts';
import { type FloorOutline, FloorPlan } from './floor-plan.ts';
import type { Placed, Spot } from './spot.ts';

export interface OfficeLook {
  /** Of the floor between the rooms. */
  finish: FloorFinish;
  backdrop: string;
}

export const ENTRANCE_ID = 'entrance';
/** The way the camera looks, so that people arrive with the office before them. */
const NORTH_EAST = 45;

/** An office while it is being drawn up. */
export class OfficePlan {
  readonly look: OfficeLook;
  readonly floors: FloorPlan[] = [];
  readonly entities: WorldEntity[] = [];
  readonly spawnPoints: SpawnPoint[] = [];
  readonly portals: WorldPortal[] = [];

  constructor(look: OfficeLook) {
    this.look = look;
  }

  /** Each is added on top of the last. */
  floor(id: string, outline: FloorOutline): FloorPlan {
    const floor = new FloorPlan(id, this.floors.length, outline, this.entities);
    this.floors.push(floor);
    return floor;
  }

  entrance(spot: Spot): void {
    this.arrival(ENTRANCE_ID, spot, NORTH_EAST);
  }

  arrival(id: string, { site, frame }: Spot, heading: number): void {
    this.spawnPoints.push({
      id,
      floorId: site.floor.id,
      roomId: site.roomId,
      position: { x: frame.x, y: site.floor.elevation, z: frame.z },
      rotation: heading,
    });
  }

  /** Whoever uses the piece is taken to that arrival. */
  portal({ entities }: Placed, name: string, targetSpawnId: string): void {
    for (const entity of entities) {
      Object.assign(entity, { name, entityType: 'portal', interactions: ['portal'] });
      this.portals.push({ id: `portal-${entity.id}`, entityId: entity.id, targetSpawnId });
    }
  }
}
