import {
  type PlanPoint,
  planarDistance,
  snapRightAngle,
  toRadians,
} from '#rules/office/geometry/plane.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import type { WorldPiece } from '#world/engine/views/world-piece.ts';
import type { Hand } from '#xr/session/input/hand-state.ts';
import { snapToStep } from './floor-aim.ts';

const TURNS_FROM = 0.75;
const REARMS_BELOW = 0.3;
const SMALLEST_MOVE_M = 0.01;

/** A piece that follows a hand over the floor. The document learns of it only when it is let go. */
export class CarriedPiece {
  readonly hand: Hand;
  readonly #piece: WorldPiece;
  readonly #grip: PlanPoint;
  position: Vec3;
  rotationY: number;
  #isArmed = true;
  #hasLeft = false;

  /** `grip` is where the hand points on the floor, if anywhere. */
  constructor(piece: WorldPiece, hand: Hand, grip: Vec3 | undefined) {
    const { position, rotationY } = piece;
    this.hand = hand;
    this.#piece = piece;
    this.#grip = grip ?? position;
    this.position = position;
    this.rotationY = rotationY;
  }

  get id(): string {
    return this.#piece.id;
  }

  get hasMoved(): boolean {
    const { position, rotationY } = this.#piece;
    const distance = planarDistance(this.position, position);
    return distance >= SMALLEST_MOVE_M || this.rotationY !== rotationY;
  }

  moveTo(grip: Vec3, step: number): void {
    // Only picked up, a piece that stands off the grid must not jump onto it.
    this.#hasLeft ||= planarDistance(grip, this.#grip) >= step / 2;
    if (!this.#hasLeft) return;
    const { x, y, z } = this.#piece.position;
    const wanted = { x: x + grip.x - this.#grip.x, y, z: z + grip.z - this.#grip.z };
    // Walls stand on the grid: a hung piece would vanish in its own.
    this.position = snapToStep(wanted, this.#piece.isHung ? 0 : step);
    this.#show();
  }

  /** One push of the stick is one quarter turn. Tells whether it turned. */
  turn(stickX: number): boolean {
    if (Math.abs(stickX) < REARMS_BELOW) this.#isArmed = true;
    if (this.#piece.isHung || !this.#isArmed || Math.abs(stickX) <= TURNS_FROM) return false;
    this.#isArmed = false;
    this.rotationY = snapRightAngle(this.rotationY + 90 * Math.sign(stickX));
    this.#show();
    return true;
  }

  putBack(): void {
    this.position = this.#piece.position;
    this.rotationY = this.#piece.rotationY;
    this.#show();
  }

  #show(): void {
    const { root } = this.#piece;
    const { x, y, z } = this.position;
    root.position.set(x, y, z);
    root.rotation.y = toRadians(this.rotationY);
  }
}
