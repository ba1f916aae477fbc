import { hangOnWall } from '#rules/office/editing/wall-mounts.ts';
import { projectOntoWall, toWorld } from '#rules/office/geometry/footprint.ts';
import type { PlanPoint } from '#rules/office/geometry/plane.ts';
import { numberOr } from '#rules/office/plain-data.ts';
import { STANDARD_WALL, standardDoor } from '#rules/office/space/room-layout.ts';
import type { PlanRect, RoomType, WorldEntity, WorldWall } from '#rules/office/world-document.ts';
import { INWARDS, type Place, type Side } from './compass.ts';
import type { FloorFinish, WallFinish } from './finishes.ts';
import { pieceNamed } from './pieces.ts';
import { Placed, Spot } from './spot.ts';

export type Names = readonly [english: string, arabic: string];

export interface RoomOutline {
  name: Names;
  type: RoomType;
  /** From west to east and from south to north, in metres from the floor's corner. */
  x: readonly [from: number, to: number];
  z: readonly [from: number, to: number];
  finish: FloorFinish;
  /** Solid walls in the south and west are cut down for the view from above: nothing hangs there. */
  walls?: Partial<Record<Side, WallFinish>>;
  /** A door makes it an enclosed room; without one it is an open zone. */
  door?: readonly [side: Side, along: number];
  /** Where somebody sent to the room arrives, when not just inside its door or its south edge. */
  entry?: Place;
  /** By default enclosed rooms show their name, high on the north wall, and open ones do not. */
  showsName?: boolean;
}

const SIDES: readonly Side[] = ['south', 'east', 'north', 'west'];
const DOOR_WIDTH_M = 1.4;
const ENTRY_INSET_M = 1;
/** Between a wall's centre line and the back of what stands before it. */
const BACK_GAP_M = 0.14;

/**
 * A room or an open zone, measured from its south-west corner. `north('Bookcase', 2, 4)` and its
 * three siblings line a side: wall pieces are hung, all others stand with their back to it.
 */
export class RoomPlan extends Spot {
  readonly id: string;
  readonly outline: RoomOutline;
  readonly bounds: PlanRect;
  readonly walls = new Map<Side, WorldWall>();

  constructor(floor: Spot, id: string, outline: RoomOutline) {
    const { x, z } = outline;
    super({ ...floor.site, roomId: id }, floor.at(x[0], z[0]).frame);
    this.id = id;
    this.outline = outline;
    const [width, depth] = [x[1] - x[0], z[1] - z[0]];
    this.bounds = { ...toWorld(this.frame, { x: width / 2, z: depth / 2 }), width, depth };
    for (const side of SIDES) {
      const finish = outline.walls?.[side];
      if (finish) this.walls.set(side, this.#wall(side, finish));
    }
  }

  readonly north = (name: string, ...along: number[]) => this.#line('north', name, along);
  readonly east = (name: string, ...along: number[]) => this.#line('east', name, along);
  readonly south = (name: string, ...along: number[]) => this.#line('south', name, along);
  readonly west = (name: string, ...along: number[]) => this.#line('west', name, along);

  get wantedEntry(): PlanPoint {
    const [side, along] = this.outline.door ?? ['south', this.bounds.width / 2];
    const [x, z] = this.outline.entry ?? this.#inside(side, along, ENTRY_INSET_M);
    return toWorld(this.frame, { x, z });
  }

  #wall(side: Side, finish: WallFinish): WorldWall {
    const { floor } = this.site;
    const { name, door } = this.outline;
    const length = side === 'north' || side === 'south' ? this.bounds.width : this.bounds.depth;
    const pointAt = (along: number) => {
      const [x, z] = this.#inside(side, along, 0);
      return { ...toWorld(this.frame, { x, z }), y: floor.elevation };
    };
    return {
      id: `${this.id}-wall-${side}`,
      floorId: floor.id,
      roomId: this.id,
      name: `${name[0]}, ${side} wall`,
      start: pointAt(0),
      end: pointAt(length),
      thickness: STANDARD_WALL.thickness,
      ...finish,
      doors:
        door?.[0] === side
          ? [{ ...standardDoor(`door-${this.id}`, door[1]), width: DOOR_WIDTH_M }]
          : [],
    };
  }

  #line(side: Side, name: string, distances: number[]): Placed {
    const { dimensions, placement } = pieceNamed(name);
    const entities = distances.flatMap((along) => {
      const [x, z] = this.#inside(side, along, BACK_GAP_M + dimensions.depth / 2);
      return this.put(name, x, z, INWARDS[side]).entities;
    });
    if (placement.wall) for (const entity of entities) this.#hang(entity, side);
    return new Placed(this.site, entities);
  }

  #hang(entity: WorldEntity, side: Side): void {
    const wall = this.walls.get(side);
    if (!wall) throw new Error(`${this.id} has no ${side} wall for ${entity.name}`);
    const hit = { wall, ...projectOntoWall(entity.transform.position, wall) };
    hangOnWall(entity, hit, numberOr(entity.properties.mountHeight, 0));
  }

  #inside(side: Side, along: number, inset: number): Place {
    const places: Record<Side, Place> = {
      south: [along, inset],
      north: [along, this.bounds.depth - inset],
      west: [inset, along],
      east: [this.bounds.width - inset, along],
    };
    return places[side];
  }
}
