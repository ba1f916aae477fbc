import type {
  FloorShape,
  PlanRect,
  WorldEntity,
  WorldFloor,
} from '#rules/office/world-document.ts';
import { CEILING_HEIGHT_M } from './finishes.ts';
import { type RoomOutline, RoomPlan } from './room-plan.ts';
import { Spot } from './spot.ts';

export interface FloorOutline {
  name: string;
  size: readonly [width: number, depth: number];
  /** What is missing of the south-west corner, the one nearest to the camera. */
  cutOut?: readonly [width: number, depth: number];
  edge?: FloorShape['edge'];
}

export const BUILDING_ID = 'house';
const STOREY_HEIGHT_M = 4;
/**
 * The slab goes on all around: the builder edits no room or wall that touches the floor's edge.
 * By a whole step of the grid, whose lines and walking routes are counted from the slab's corner.
 */
const LEDGE_M = 0.5;

/** One storey, measured from its south-west corner. What is put on it directly is in no room. */
export class FloorPlan extends Spot {
  readonly rooms: RoomPlan[] = [];

  constructor(id: string, level: number, outline: FloorOutline, entities: WorldEntity[]) {
    const [width, depth] = outline.size;
    // Whole metres keep plans on the builder's grid, and the office around the world's origin.
    const corner = { x: -Math.round(width / 2), z: -Math.round(depth / 2), rotation: 0 };
    const slabFrom = (x: number, z: number, toZ = depth + LEDGE_M): PlanRect => ({
      x: corner.x + (x + width) / 2,
      z: corner.z + (z - LEDGE_M + toZ) / 2,
      width: width - x + 2 * LEDGE_M,
      depth: toZ - z + LEDGE_M,
    });
    const bounds = slabFrom(0, 0);
    const { cutOut } = outline;
    const areas = cutOut
      ? [slabFrom(cutOut[0], 0, cutOut[1] - LEDGE_M), slabFrom(0, cutOut[1])]
      : [bounds];
    const floor: WorldFloor = {
      id,
      buildingId: BUILDING_ID,
      name: outline.name,
      level,
      height: CEILING_HEIGHT_M,
      elevation: level * STOREY_HEIGHT_M,
      bounds,
      shape: { areas, edge: outline.edge ?? 'stone' },
    };
    super({ floor, entities }, corner);
  }

  room(id: string, outline: RoomOutline): RoomPlan {
    const room = new RoomPlan(this, id, outline);
    this.rooms.push(room);
    return room;
  }
}
