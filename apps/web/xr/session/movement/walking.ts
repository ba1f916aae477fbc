import { clamp, type PlanPoint, planarDistance } from '#rules/office/geometry/plane.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import { easedShare, shortestTurn } from '#world/scene/easing.ts';
import type { LocalPlayer } from '#world/scene/play/player/local-player.ts';
import { xrStore } from '#world/state/xr-store.ts';
import type { XrRig } from '#xr/session/rig/xr-rig.ts';
import type { ComfortOverlay } from '#xr/surroundings/comfort-overlay.ts';
import type { Stick } from './sticks.ts';
import { accelerateToward, stickMoveVelocity } from './walking-rules.ts';
import type { Placement } from './wearer-placement.ts';

interface Parts {
  rig: XrRig;
  access: Pick<XrWorldAccess, 'player' | 'collision'>;
  comfort: Pick<ComfortOverlay, 'inside'>;
  placement: Placement;
}

interface Outcome {
  feet: Vec3;
  hasMoved: boolean;
}

const STANDING_STILL: PlanPoint = { x: 0, z: 0 };
const LEAST_MOVE_M = { first: 0.002, third: 0.0005 };
/** How far before a wall the view begins to darken, and over which way until it is black. */
const HEAD_IN_WALL_M = { before: 0.11, over: 0.25 };
const PER_SECOND = { height: 10, turn: 12, thirdPerson: 5 };
/** A head that near above the feet touches no wall that keeps the body away. */
const UPRIGHT_M = 0.2;
const LEAST_CLIMB_M = 0.0001;
const SAME_PLACE_M = 0.3;

/** By stick and on the wearer's own feet; neither leads through a wall. */
export class Walking {
  /** Of the last frame, in metres a second. */
  speed = 0;
  readonly #parts: Parts;
  /** Since the stick was pushed. */
  #putBackTo: Vec3 | undefined;
  #isHeldBack = false;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  update(dt: number, stick: Stick, isActive: boolean): void {
    const { access, rig, comfort, placement } = this.#parts;
    const player = access.player();
    if (!player) return;
    const step = this.#stepOf(dt, stick, isActive, player);
    const isStepping = step.x !== 0 || step.z !== 0;

    comfort.inside = 0;
    const isFirstPerson = placement.isFirstPerson;
    const { feet, hasMoved } = isFirstPerson
      ? this.#moveWithRoom(player, step)
      : this.#moveFigure(player, step, dt);
    if (!player.seated) feet.y = placement.groundAt(feet, player.floorId);
    this.speed = Math.hypot(step.x, step.z) / Math.max(dt, 0.001);

    if (isFirstPerson) this.#followGround(feet, dt);
    else this.#followFigure(feet, dt);
    if (player.seated) return;
    const yaw = isFirstPerson ? rig.headYaw() : placement.avatarYaw;
    player.setPose(feet, yaw, hasMoved || isStepping);
    placement.remember(feet);
  }

  /**
   * Somebody else has moved the figure. When that is to the same place again, as at the door of a
   * full room, the stick leads nowhere until it is let go: each time the view is darkened.
   */
  putBack({ x, y, z }: Vec3): void {
    const former = this.#putBackTo;
    this.#isHeldBack = former !== undefined && planarDistance(former, { x, z }) < SAME_PLACE_M;
    this.#putBackTo = { x, y, z };
  }

  rest(): void {
    this.speed = 0;
    Object.assign(this.#parts.placement.velocity, STANDING_STILL);
  }

  /** The way of this frame, in metres. */
  #stepOf(dt: number, stick: Stick, isActive: boolean, player: LocalPlayer): PlanPoint {
    const { rig, placement } = this.#parts;
    const { smoothLocomotion, moveSpeed } = xrStore.getState().preferences.comfort;
    const mayWalk = isActive && (smoothLocomotion || !placement.isFirstPerson);
    const pushed = mayWalk
      ? stickMoveVelocity(stick.x, stick.y, rig.headYaw(), moveSpeed, dt)
      : STANDING_STILL;
    if (pushed.x === 0 && pushed.z === 0) {
      this.#putBackTo = undefined;
      this.#isHeldBack = false;
    }
    const wanted = this.#isHeldBack ? STANDING_STILL : pushed;
    const { velocity } = placement;
    if (player.seated) {
      if (wanted.x !== 0 || wanted.z !== 0) player.stand();
      Object.assign(velocity, STANDING_STILL);
      return STANDING_STILL;
    }
    if (dt <= 0) return wanted;
    accelerateToward(velocity, { x: wanted.x / dt, z: wanted.z / dt }, dt);
    return { x: velocity.x * dt, z: velocity.z * dt };
  }

  /** The stick moves room and figure together; then the figure follows the wearer's own steps. */
  #moveWithRoom(player: LocalPlayer, step: PlanPoint): Outcome {
    const { rig, comfort } = this.#parts;
    const start = player.position;
    const carried = this.#collide(player, start, step);
    const { position, yaw } = rig.rig;
    const x = position.x + carried.x - start.x;
    const z = position.z + carried.z - start.z;
    rig.set({ position: { x, y: position.y, z }, yaw });
    if (player.seated) return { feet: { ...start }, hasMoved: false };

    const head = rig.head();
    const feet = this.#collide(player, carried, { x: head.x - carried.x, z: head.z - carried.z });
    comfort.inside = this.#depthInWall(player, feet, head);
    return { feet, hasMoved: planarDistance(start, feet) > LEAST_MOVE_M.first };
  }

  /** From 0 to 1. Over a desk or a chair one may lean as far as one likes. */
  #depthInWall({ floorId }: LocalPlayer, feet: Vec3, head: Vec3): number {
    const distance = planarDistance(head, feet);
    const collision = this.#parts.access.collision();
    if (!collision || distance < UPRIGHT_M) return 0;
    const direction = { x: (head.x - feet.x) / distance, y: 0, z: (head.z - feet.z) / distance };
    // Over all furniture: only walls have no top.
    const start = { ...feet, y: Infinity };
    const { before, over } = HEAD_IN_WALL_M;
    const open = collision.cameraDistance(start, direction, distance, floorId, before);
    return clamp((distance - open) / over, 0, 1);
  }

  #moveFigure(player: LocalPlayer, step: PlanPoint, dt: number): Outcome {
    const { placement } = this.#parts;
    const start = player.position;
    const feet = this.#collide(player, start, step);
    const hasMoved = planarDistance(start, feet) > LEAST_MOVE_M.third;
    if (hasMoved) {
      const heading = Math.atan2(feet.x - start.x, feet.z - start.z);
      const turn = shortestTurn(placement.avatarYaw, heading);
      placement.avatarYaw += turn * Math.min(1, dt * PER_SECOND.turn);
    }
    return { feet, hasMoved };
  }

  #collide({ floorId }: LocalPlayer, from: Vec3, step: PlanPoint): Vec3 {
    const isResting = step.x === 0 && step.z === 0;
    return (!isResting && this.#parts.access.collision()?.move(from, step, floorId)) || { ...from };
  }

  /** Steps and ramps lift the room gently. */
  #followGround(feet: Vec3, dt: number): void {
    const { rig, placement } = this.#parts;
    const { position, yaw } = rig.rig;
    const missing = feet.y + placement.eyeOffset() - position.y;
    const climb = missing * Math.min(1, dt * PER_SECOND.height);
    if (Math.abs(climb) < LEAST_CLIMB_M) return;
    rig.set({ position: { ...position, y: position.y + climb }, yaw });
  }

  #followFigure(feet: Vec3, dt: number): void {
    const { rig, placement } = this.#parts;
    const { position, yaw } = rig.rig;
    const goal = placement.behind(feet);
    const share = easedShare(PER_SECOND.thirdPerson, dt);
    const ease = (axis: 'x' | 'y' | 'z') => position[axis] + (goal[axis] - position[axis]) * share;
    rig.set({ position: { x: ease('x'), y: ease('y'), z: ease('z') }, yaw });
  }
}
