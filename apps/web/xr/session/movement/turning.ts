import { xrStore } from '#world/state/xr-store.ts';
import { turnRigAbout } from '#xr/session/rig/rig-pose.ts';
import type { XrRig } from '#xr/session/rig/xr-rig.ts';
import { SmoothTurner, SnapTurner } from './turning-rules.ts';

/** Turns the office around the wearer's head. */
export class Turning {
  readonly #rig: XrRig;
  readonly #snap = new SnapTurner();
  readonly #smooth = new SmoothTurner();

  constructor(rig: XrRig) {
    this.#rig = rig;
  }

  /** In radians a second, as far as it could make somebody sick. */
  get speed(): number {
    return Math.abs(this.#smooth.rate);
  }

  /** Nobody turns while they aim a jump with the same stick. */
  update(stickX: number, frameSeconds: number, isAiming: boolean): void {
    const angle = this.#angle(stickX, frameSeconds, isAiming);
    if (angle !== 0) this.#rig.set(turnRigAbout(this.#rig.rig, this.#rig.head(), angle));
  }

  rest(): void {
    this.#smooth.reset();
  }

  #angle(stickX: number, frameSeconds: number, isAiming: boolean): number {
    const { turnMode, snapAngle, smoothTurnSpeed } = xrStore.getState().preferences.comfort;
    if (turnMode === 'smooth') {
      return this.#smooth.update(isAiming ? 0 : stickX, smoothTurnSpeed, frameSeconds);
    }
    this.#smooth.reset();
    return isAiming ? 0 : this.#snap.update(stickX, snapAngle);
  }
}
