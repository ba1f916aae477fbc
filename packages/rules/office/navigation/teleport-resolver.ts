/*
 * Resolves spawn points, rooms and plain points to a standing spot and hands that to the callback
 * it was given. The two lookups by id feed `teleportToPosition`, which has `resolvePosition` do
 * the checking and applies the result last. The world is read on each call, so edits to the
 * document count at once.
 */
import { pointOnFloor } from '#rules/office/geometry/floor-geometry.ts';
import type { PlanPoint } from '#rules/office/geometry/plane.ts';
import { findStandingSpot, STANDING_MARGIN_M } from '#rules/office/space/standing-spot.ts';
import type { Vec3, WorldDocument } from '#rules/office/world-document.ts';

type FreeTest = (point: Vec3, floorId: string) => boolean;
type Teleport = (position: Vec3, floorId: string, rotationDegrees: number) => void;

/** Turns a wished place into one where somebody can stand, or throws a sentence that says why not. */
export class TeleportResolver {
  readonly #world: WorldDocument;
  readonly #isFree: FreeTest;
  readonly #apply: Teleport;

  constructor(world: WorldDocument, isFree: FreeTest, apply: Teleport) {
    this.#world = world;
    this.#isFree = isFree;
    this.#apply = apply;
  }

  teleportToSpawnPoint(spawnId: string): void {
    const spawn = this.#world.spawnPoints.find(({ id }) => id === spawnId);
    if (!spawn) throw new Error(`Spawn point "${spawnId}" was not found.`);
    this.teleportToPosition(spawn.position, spawn.floorId, spawn.rotation);
  }

  /**
   * Passes no rotation, so whoever enters a room this way is turned to 0 degrees.
   */
  teleportToRoom(roomId: string): void {
    const room = this.#world.rooms.find(({ id }) => id === roomId);
    if (!room) throw new Error(`Room "${roomId}" was not found.`);
    this.teleportToPosition(room.entry, room.floorId);
  }

  teleportToPosition(point: PlanPoint, floorId: string, rotationDegrees = 0): void {
    // The spot is resolved while the arguments are evaluated, so a throw leaves the callback
    // uncalled and nobody half moved.
    this.#apply(this.resolvePosition(point, floorId), floorId, rotationDegrees);
  }

  /**
   * Can be called alone to learn the spot without moving anybody. The checks run from floor to
   * margin to obstacles, and the first that fails decides the error; an unknown floor gives a
   * plain `Error` without a `code`.
   */
  resolvePosition(point: PlanPoint, floorId: string): Vec3 {
    const floor = this.#world.floors.find(({ id }) => id === floorId);
    if (!floor) throw new Error('Unknown floor.');
    if (!pointOnFloor(floor, point, STANDING_MARGIN_M)) {
      throw new DestinationError('destinationOffFloor', 'Destination is outside the floor.');
    }
    // The search knows only points, so the floor is bound here for the free test.
    const spot = findStandingSpot(floor, point, (candidate) => this.#isFree(candidate, floorId));
    if (!spot) {
      throw new DestinationError(
        'destinationObstructed',
        'This destination is obstructed. Move nearby furniture first.',
      );
    }
    return spot;
  }
}

/** Anybody can run into these two, so the interface words them by `code`. */
export class DestinationError extends Error {
  override readonly name = 'DestinationError';
  readonly code: 'destinationOffFloor' | 'destinationObstructed';

  /**
   * Takes its type from the field, so a new code has to be added in one place only.
   */
  constructor(code: DestinationError['code'], message: string) {
    super(message);
    this.code = code;
  }
}
