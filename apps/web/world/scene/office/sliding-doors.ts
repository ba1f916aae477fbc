/*
 * Moves door leaves along their walls and keeps a collider for each in step with them. Adding a
 * door creates its box and its collider under the same id, and the door record ties them together.
 * Each update decides whether a door should be open, eases its progress towards that, and derives
 * both the leaf's position and the collider's state from the progress. Opening by hand only sets a
 * deadline, which takes effect with the next update.
 */
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { type PlanPoint, planarDistance, toRadians } from '#rules/office/geometry/plane.ts';
import type { CollisionWorld } from '#rules/office/space/collision-world.ts';
import { DOOR_LEAF_DEPTH_M } from '#rules/office/space/wall-layout.ts';
import { easedShare } from '#world/scene/easing.ts';
import type { MaterialLibrary } from '#world/scene/materials.ts';
import { addTags } from './mesh-tags.ts';
import { SharedBoxes } from './shared-boxes.ts';

/** `x` and `z` are the centre of the opening; `rotation` is the wall's, in degrees. */
export interface SlidingDoor extends PlanPoint {
  id: string;
  mesh: AbstractMesh;
  width: number;
  rotation: number;
  floorId: string;
  /** From 0, closed, to 1, fully open. */
  progress: number;
  /** On the monotonic clock. */
  manualUntil: number;
}

export interface DoorUser {
  position: PlanPoint;
  floorId: string;
}

/**
 * Wider than the reach for opening by hand, and measured on the plan from the centre of the
 * opening.
 */
const OPENS_WITHIN_M = 2.8;
const REACH_M = 2.3;
const MANUAL_HOLD_MS = 6000;
const EASING_PER_SECOND = 7;
/**
 * A leaf counts as out of the way before it has stopped, so nobody waits for the slow end of the
 * easing.
 */
const PASSABLE_FROM = 0.8;
const LEAF = { gap: 0.06, height: 2.18, depth: 0.065 };

/** The glass leaves in the walls' openings. */
export class SlidingDoors {
  /** What the live world reports as open, by door id; null outside a live world. */
  sharedState: ReadonlyMap<string, boolean> | null = null;

  readonly #leaves: SharedBoxes;
  readonly #collision: CollisionWorld;
  readonly #doors: SlidingDoor[] = [];

  constructor(scene: Scene, materials: MaterialLibrary, collision: CollisionWorld) {
    this.#leaves = new SharedBoxes(scene, materials);
    this.#collision = collision;
  }

  /** In the order of adding. */
  get doors(): readonly SlidingDoor[] {
    return this.#doors;
  }

  addOriented(
    id: string,
    x: number,
    baseY: number,
    z: number,
    width: number,
    rotation: number,
    floorId: string,
    wallId?: string,
  ): SlidingDoor {
    const size = [width - LEAF.gap, LEAF.height, LEAF.depth] as const;
    // A box is placed by its middle, hence half the height: with a base of 0 the centre is at 1.09
    // and the lower edge on the floor.
    const mesh = this.#leaves.create(id, size, [x, baseY + LEAF.height / 2, z], 'glassTinted');
    mesh.rotation.y = toRadians(rotation);
    // Shared boxes start out pickable; a door that belongs to no wall is taken out of picking
    // here.
    mesh.isPickable = wallId !== undefined;
    addTags(mesh, { wallId });

    const opening = { id, x, z, width, rotation, floorId };
    // The door's id is also the collider's key, by which the update finds it and the clearing
    // removes it.
    this.#collision.add({ ...opening, depth: DOOR_LEAF_DEPTH_M, enabled: true, door: true });
    const door = { ...opening, mesh, progress: 0, manualUntil: 0 };
    this.#doors.push(door);
    return door;
  }

  update(dt: number, people: readonly DoorUser[], reducedMotion: boolean): void {
    const share = reducedMotion ? 1 : easedShare(EASING_PER_SECOND, dt);
    const now = performance.now();
    for (const door of this.#doors) {
      const target = this.#shouldBeOpen(door, people, now) ? 1 : 0;
      // Covers a share of what is left, so the leaf slows down as it arrives. With a share of 0.5
      // an opening door goes 0.5, 0.75, 0.875, and its collider is switched off at the third step.
      // A share of 1 jumps straight to the end.
      door.progress += (target - door.progress) * share;
      const travel = door.progress * door.width;
      const angle = toRadians(door.rotation);
      // The leaf slides along its own x axis, by its full width when open. Babylon's turn about y
      // takes that axis to (cos, -sin), hence the minus for z: at 90 degrees, a door 1.2 wide
      // moves from z to z - 1.2 and keeps its x.
      door.mesh.position.x = door.x + travel * Math.cos(angle);
      door.mesh.position.z = door.z - travel * Math.sin(angle);
      const collider = this.#collision.colliders.get(door.id);
      if (collider) collider.enabled = door.progress < PASSABLE_FROM;
    }
  }

  /** The first door within reach, not the closest. */
  nearest(position: PlanPoint, floorId: string): SlidingDoor | undefined {
    for (const door of this.#doors) {
      if (door.floorId === floorId && planarDistance(door, position) < REACH_M) return door;
    }
    return undefined;
  }

  open(id: string): void {
    const door = this.#doors.find((candidate) => candidate.id === id);
    // Opening again starts the six seconds anew; an unknown id does nothing.
    if (door) door.manualUntil = performance.now() + MANUAL_HOLD_MS;
  }

  clear(): void {
    // Splicing empties the same array that the getter hands out, so whoever holds that list sees
    // it empty too.
    for (const { id } of this.#doors.splice(0)) this.#collision.remove(id);
    this.#leaves.clear();
  }

  dispose(): void {
    this.clear();
  }

  /** The live world can hold a door open, never shut: whoever walks up gets through. */
  #shouldBeOpen(door: SlidingDoor, people: readonly DoorUser[], now: number): boolean {
    // A reported false counts like no report at all: the deadline and the people nearby still
    // decide.
    if (this.sharedState?.get(door.id) || now < door.manualUntil) return true;
    for (const { position, floorId } of people) {
      // The distance ignores height, so the floor is compared too; otherwise somebody a storey
      // above would open the door.
      if (floorId === door.floorId && planarDistance(door, position) < OPENS_WITHIN_M) return true;
    }
    return false;
  }
}
