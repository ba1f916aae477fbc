import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { CollisionWorld } from '#rules/office/space/collision-world.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import { easedShare } from '#world/scene/easing.ts';

export type CameraObstacles = Pick<CollisionWorld, 'cameraDistance'>;

const FULL_LENGTH_M = 4.4;
/** Above the feet; any higher and the camera would look over the walls. */
const HIGHEST_M = 2.7;
const BACK_OUT_PER_SECOND = 4;

/** What holds the third-person camera behind the player's head, and in front of every wall. */
export class FollowArm {
  readonly #obstacles: CameraObstacles;
  readonly #head = new Vector3();
  readonly #direction = new Vector3();
  readonly #sightLine = new Vector3();
  #floorId = '';
  #length = FULL_LENGTH_M;

  constructor(obstacles: CameraObstacles) {
    this.#obstacles = obstacles;
  }

  attach(feet: Vec3, floorId: string, eyeHeight: number, yaw: number, pitch: number): void {
    const height = Math.min(HIGHEST_M, eyeHeight + FULL_LENGTH_M * Math.sin(pitch));
    this.#floorId = floorId;
    this.#head.set(feet.x, feet.y + eyeHeight, feet.z);
    this.#direction.set(Math.sin(yaw), (height - eyeHeight) / FULL_LENGTH_M, Math.cos(yaw));
  }

  /** Pulls in at once and backs out slowly. Writes the arm's end into `end`. */
  extend(dt: number, instant: boolean, end: Vector3): void {
    const free = this.#freeLength(this.#direction, FULL_LENGTH_M);
    const share = instant ? 1 : easedShare(BACK_OUT_PER_SECOND, dt);
    this.#length = Math.min(free, this.#length + (free - this.#length) * share);
    this.#direction.scaleToRef(this.#length, end).addInPlace(this.#head);
  }

  /** The eased camera trails the arm's end, and would cut through a wall on its way there. */
  keepInSight(position: Vector3): void {
    const distance = position.subtractToRef(this.#head, this.#sightLine).length();
    const free = this.#freeLength(this.#sightLine.normalize(), distance);
    if (free < distance) this.#sightLine.scaleToRef(free, position).addInPlace(this.#head);
  }

  #freeLength(direction: Vector3, most: number): number {
    return this.#obstacles.cameraDistance(this.#head, direction, most, this.#floorId);
  }
}
