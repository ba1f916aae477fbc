import { useLiveStore } from '#core/live/live-store.ts';
import { type PlanPoint, planarDistance } from '#rules/office/geometry/plane.ts';
import { floorElevationIn } from '#rules/office/space/floor-elevation.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import { xrStore } from '#world/state/xr-store.ts';
import { RouteProxy } from '#xr/rules/route-proxy.ts';
import { shiftRig } from '#xr/session/rig/rig-pose.ts';
import type { XrRig } from '#xr/session/rig/xr-rig.ts';
import { eyeHeightOffset, thirdPersonEye } from './eye-height-rules.ts';

interface Parts {
  rig: XrRig;
  access: Pick<XrWorldAccess, 'player' | 'world' | 'collision'>;
  wearer: Wearer;
}

/** What is known of the person under the headset, from one session to the next. */
export interface Wearer {
  /** Above the real floor, in metres. */
  headHeight: number;
  /** What they were typing, by what it is for. */
  unfinishedTexts: Map<string, string>;
}

const USUAL_SEAT_M = 0.46;
const LEAST_HEAD_HEIGHT_M = 0.5;
const THIRD_PERSON_EYE_M = 1.6;
const STEP_ASIDE_M = 0.6;

/** Keeps the wearer's room and their figure in the office at one place. */
export class Placement {
  /** Where this mode last put the figure: anywhere else, somebody else has moved it. */
  lastFeet: Vec3 | undefined;
  lastFloorId: string | undefined;
  /** Of the figure in the third-person view, which does not turn with the head. */
  avatarYaw = 0;
  /** In metres a second. */
  readonly velocity: PlanPoint = { x: 0, z: 0 };
  /** What others see of the wearer. */
  proxy: RouteProxy | undefined;

  readonly #parts: Parts;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  get isFirstPerson(): boolean {
    return xrStore.getState().preferences.comfort.view === 'first';
  }

  /** How far the real floor is above the figure's feet. */
  eyeOffset(): number {
    const { rig, access, wearer } = this.#parts;
    const { stance } = xrStore.getState().preferences.comfort;
    const seatHeight = access.player()?.seated
      ? (useLiveStore.getState().session?.seatHeight ?? USUAL_SEAT_M)
      : null;
    return eyeHeightOffset(stance, rig.floorLevel, wearer.headHeight, seatHeight);
  }

  groundAt(point: PlanPoint, floorId: string): number {
    const { access } = this.#parts;
    const world = access.world();
    const elevation = world ? floorElevationIn(world)(floorId) : 0;
    return elevation + (access.collision()?.heightAt(point, floorId) ?? 0);
  }

  /** Where the third-person view is steady behind the figure. */
  behind(feet: Vec3): Vec3 {
    const { rig, wearer } = this.#parts;
    const eye = thirdPersonEye(feet, rig.rig.yaw, THIRD_PERSON_EYE_M);
    return { ...eye, y: eye.y - wearer.headHeight };
  }

  anchorOn(feet: Vec3): void {
    const { rig } = this.#parts;
    if (this.isFirstPerson) {
      rig.set(shiftRig(rig.rig, rig.head(), feet, feet.y + this.eyeOffset()));
    } else {
      rig.set({ position: this.behind(feet), yaw: rig.rig.yaw });
    }
    this.remember(feet);
    this.velocity.x = 0;
    this.velocity.z = 0;
  }

  remember({ x, y, z }: Vec3): void {
    this.lastFeet = { x, y, z };
    this.lastFloorId = this.#parts.access.player()?.floorId;
  }

  /** Only a floor-level space knows how tall somebody stands. */
  measureWearer(): void {
    const { rig, wearer } = this.#parts;
    const { y } = rig.headLocal();
    if (rig.floorLevel && y > LEAST_HEAD_HEIGHT_M) wearer.headHeight = y;
  }

  /** For the first time: the wearer looks where their figure does. */
  placeAtPlayer(): void {
    const { rig, access } = this.#parts;
    const player = access.player();
    if (!player) return;
    this.measureWearer();
    const headTurn = rig.headYaw() - rig.rig.yaw;
    rig.set({ position: rig.rig.position, yaw: player.rotation - headTurn });
    this.proxy = new RouteProxy(player.position);
    this.avatarYaw = player.rotation;
    this.anchorOn(player.position);
  }

  viewChanged(): void {
    const player = this.#parts.access.player();
    if (!player) return;
    this.avatarYaw = player.rotation;
    this.anchorOn(player.position);
  }

  recentre(): void {
    const { rig, access } = this.#parts;
    this.measureWearer();
    if (!this.isFirstPerson) rig.set({ position: rig.rig.position, yaw: rig.headYaw() });
    const player = access.player();
    if (player) this.anchorOn(player.position);
  }

  /** Who took the headset off may put it on again elsewhere in the room, behind a wall of the office. */
  comeBack(): void {
    const { rig, access } = this.#parts;
    const player = access.player();
    const isAside = player && planarDistance(rig.head(), player.position) > STEP_ASIDE_M;
    if (this.isFirstPerson && isAside) this.anchorOn(player.position);
  }
}
