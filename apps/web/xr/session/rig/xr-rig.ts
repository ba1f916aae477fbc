import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { WebXRCamera } from '@babylonjs/core/XR/webXRCamera.js';
import type { WebXRSessionManager } from '@babylonjs/core/XR/webXRSessionManager.js';
import type { Vec3 } from '#rules/office/world-document.ts';
import type { HeadPose } from '#xr/panels/wearer.ts';
import {
  fromRig,
  type RigPose,
  rigOffsetTransform,
  rigToWorld,
  worldToRig,
  wrapAngle,
} from './rig-pose.ts';

type Sessions = Pick<WebXRSessionManager, 'session' | 'referenceSpace' | 'baseReferenceSpace'>;
type View = Pick<WebXRCamera, 'position' | 'rotationQuaternion'>;

const ASSUMED_HEAD: Vec3 = { x: 0, y: 1.65, z: 0 };
/** Looking straight up or down, a head has no heading. */
const LEAST_LEVEL_LOOK = 1e-8;
const AHEAD = new Vector3(0, 0, 1);

/**
 * Places the wearer's real room in the office. The runtime is told, so that the 3D engine's camera,
 * controllers and hands come out in office coordinates.
 */
export class XrRig {
  rig: RigPose = { position: { x: 0, y: 0, z: 0 }, yaw: 0 };
  /** Whether the tracking origin lies on the real floor, else where the head was at first. */
  floorLevel = true;
  referenceSpaceType: 'local-floor' | 'local' = 'local-floor';

  readonly #sessions: Sessions;
  readonly #camera: View;
  readonly #look = new Vector3();
  #base: XRReferenceSpace | undefined;
  #appliedKey = '';
  #local = ASSUMED_HEAD;
  #localYaw = 0;

  constructor(sessions: Sessions, camera: View) {
    this.#sessions = sessions;
    this.#camera = camera;
  }

  /** Rejects when the runtime refuses both kinds of space. */
  async init(): Promise<void> {
    const { session } = this.#sessions;
    try {
      this.#base = await session.requestReferenceSpace('local-floor');
    } catch {
      // A runtime that does not know the floor has at least this one.
      this.#base = await session.requestReferenceSpace('local');
      this.floorLevel = false;
      this.referenceSpaceType = 'local';
    }
    this.#sessions.baseReferenceSpace = this.#base;
    this.#base.addEventListener('reset', this.#renew);
    this.#renew();
  }

  set({ position: { x, y, z }, yaw }: RigPose): void {
    this.rig = { position: { x, y, z }, yaw };
    this.apply();
  }

  /** A pose that rounds to the last one makes no new space: easing would ask for one every frame. */
  apply(): void {
    if (!this.#base) return;
    const { position, yaw } = this.rig;
    const { x, y, z } = position;
    const key = [...[x, y, z].map((metres) => metres.toFixed(4)), yaw.toFixed(5)].join();
    if (key === this.#appliedKey) return;
    this.#appliedKey = key;
    const offset = rigOffsetTransform(this.rig);
    this.#sessions.referenceSpace = this.#base.getOffsetReferenceSpace(
      new XRRigidTransform({ ...offset.position, w: 1 }, offset.orientation),
    );
  }

  /** Once a frame, before the rig is moved. */
  sample(): void {
    const { position, rotationQuaternion } = this.#camera;
    this.#local = worldToRig(this.rig, position);
    const { x, z } = AHEAD.rotateByQuaternionToRef(rotationQuaternion, this.#look);
    if (x * x + z * z > LEAST_LEVEL_LOOK) this.#localYaw = Math.atan2(x, z) - this.rig.yaw;
  }

  /** True also right after a move of the rig, which the 3D engine's camera follows a frame later. */
  head(): Vec3 {
    return fromRig(this.rig, this.#local);
  }

  headLocal(): Vec3 {
    return { ...this.#local };
  }

  headYaw(): number {
    return wrapAngle(this.rig.yaw + this.#localYaw);
  }

  headForward(): Vec3 {
    const yaw = this.headYaw();
    return { x: Math.sin(yaw), y: 0, z: Math.cos(yaw) };
  }

  headPose(): HeadPose {
    return { position: this.head(), forward: this.headForward() };
  }

  toWorld(tracked: Vec3): Vec3 {
    return rigToWorld(this.rig, tracked);
  }

  dispose(): void {
    this.#base?.removeEventListener('reset', this.#renew);
    this.#base = undefined;
  }

  /** The wearer recentred by the system's own button: the same pose on the new origin. */
  readonly #renew = (): void => {
    this.#appliedKey = '';
    this.apply();
  };
}
