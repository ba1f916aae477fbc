import { pointOnFloor } from '#rules/office/geometry/floor-geometry.ts';
import {
  clamp,
  type PlanPoint,
  planarDistance,
  pointInRect,
} from '#rules/office/geometry/plane.ts';
import { isWayClear } from '#rules/office/space/clear-way.ts';
import { CollisionWorld } from '#rules/office/space/collision-world.ts';
import { setEntityColliders } from '#rules/office/space/entity-colliders.ts';
import { floorElevationIn } from '#rules/office/space/floor-elevation.ts';
import { findStandingSpot } from '#rules/office/space/standing-spot.ts';
import { builtWalls, doorFootprint, wallColliders } from '#rules/office/space/wall-layout.ts';
import { findAreaAt } from '#rules/office/space/zone-locator.ts';
import type {
  Vec3,
  WorldDocument,
  WorldEntity,
  WorldFloor,
  WorldRoom,
} from '#rules/office/world-document.ts';

export interface Place {
  position: Vec3;
  floorId: string;
}

const PERSONAL_SPACE_M = 0.7;

/** What the live rules ask about one published version of an office. */
export class OfficeLayout {
  readonly document: WorldDocument;
  readonly #walls = new CollisionWorld();
  readonly #furniture = new CollisionWorld();
  readonly #doors = new Map<string, PlanPoint & { floorId: string }>();

  constructor(document: WorldDocument) {
    this.document = document;
    for (const wall of builtWalls(document)) {
      for (const collider of wallColliders(wall)) this.#walls.add(collider);
      for (const door of wall.doors) {
        this.#doors.set(door.id, { ...doorFootprint(wall, door), floorId: wall.floorId });
      }
    }
    const elevationOf = floorElevationIn(document);
    for (const entity of document.entities) {
      setEntityColliders(this.#furniture, entity, elevationOf(entity.floorId));
    }
  }

  findDoor(id: string): (PlanPoint & { floorId: string }) | undefined {
    return this.#doors.get(id);
  }

  findEntity(id: string | undefined): WorldEntity | undefined {
    return this.document.entities.find((entity) => entity.id === id && entity.visible);
  }

  /** The one room that a place is said to be in, as the page names it too. */
  roomIdAt({ position, floorId }: Place): string | null {
    return findAreaAt(this.document.rooms, position, floorId)?.id ?? null;
  }

  /** Rooms can lie inside each other, and each keeps its own rules. */
  roomsAt(place: Place): WorldRoom[] {
    return this.document.rooms.filter((room) => isInside(place, room));
  }

  /** The same place, neither under its floor nor above the ceiling. */
  grounded({ position, floorId }: Place): Place {
    const { elevation = 0, height = 0 } = this.#findFloor(floorId) ?? {};
    const y = clamp(position.y, elevation, elevation + height);
    return { position: { ...position, y }, floorId };
  }

  /** Whether one could walk straight there, furniture aside. */
  isWayClear({ position: from, floorId }: Place, to: PlanPoint): boolean {
    const floor = this.#findFloor(floorId);
    return floor !== undefined && isWayClear(this.#walls, floor, from, to);
  }

  /** Whether a whole body fits here. */
  canStandAt({ position, floorId }: Place): boolean {
    const floor = this.#findFloor(floorId);
    if (!floor || !pointOnFloor(floor, position)) return false;
    return this.#walls.isFree(position, floorId) && this.#furniture.isFree(position, floorId);
  }

  /**
   * The nearest spot that is clear of furniture and of `people`: on the same side of every wall,
   * and not through the door of a room, which might be full or private.
   */
  findFreeSpot(near: Place, people: readonly Place[]): Place | undefined {
    const { floorId } = near;
    const floor = this.#findFloor(floorId);
    const isTaken = (spot: Vec3) =>
      people.some(
        (person) =>
          person.floorId === floorId && planarDistance(person.position, spot) < PERSONAL_SPACE_M,
      );
    const guarded = this.document.rooms.filter(
      (room) => (room.enclosed || !room.permissions.public) && !isInside(near, room),
    );
    const isFree = (position: Vec3) =>
      !isTaken(position) &&
      !guarded.some((room) => isInside({ position, floorId }, room)) &&
      this.canStandAt({ position, floorId }) &&
      this.isWayClear(near, position);
    const position = floor && findStandingSpot(floor, near.position, isFree);
    return position && { position, floorId };
  }

  #findFloor(floorId: string): WorldFloor | undefined {
    return this.document.floors.find(({ id }) => id === floorId);
  }
}

export function isInside({ position, floorId }: Place, room: WorldRoom): boolean {
  return room.floorId === floorId && pointInRect(position, room.bounds);
}
