import type { XrTextKey } from '#xr/rules/xr-texts.ts';
import type { Hand } from '#xr/session/input/hand-state.ts';
import type { XrControllers } from '#xr/session/input/xr-controllers.ts';
import type { Jumps } from './jumps.ts';
import type { Sticks } from './sticks.ts';
import type { TeleportAim } from './teleport/teleport-aim.ts';

interface Parts {
  controllers: Pick<XrControllers, 'hands' | 'rayOf' | 'pulse'>;
  teleport: Pick<TeleportAim, 'aim' | 'hide' | 'result'>;
  jumps: Pick<Jumps, 'jumpTo' | 'isPending'>;
  notify(key: XrTextKey): void;
}

const AIMS_BELOW = -0.7;

/** Pushing the stick forward aims; letting it go jumps. */
export class Teleporting {
  readonly #parts: Parts;
  #hand: Hand | undefined;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  get isAiming(): boolean {
    return this.#hand !== undefined;
  }

  update({ turnHand, turn }: Sticks, isActive: boolean): void {
    const { controllers, teleport, jumps } = this.#parts;
    const ray = controllers.rayOf(turnHand);
    if (isActive && turn.y < AIMS_BELOW && ray && !jumps.isPending) {
      this.#hand = turnHand;
      teleport.aim(ray.origin, ray.direction);
    } else if (this.#hand) {
      this.#finish(this.#hand, isActive);
    }
  }

  /** A stick that comes back while nobody looks makes no jump. */
  rest(): void {
    this.#hand = undefined;
    this.#parts.teleport.hide();
  }

  /** A stick may also read as let go when a panel takes it or its controller is lost: no jump. */
  #finish(hand: Hand, isActive: boolean): void {
    const { controllers, teleport, jumps, notify } = this.#parts;
    const { result } = teleport;
    const { connected, stick } = controllers.hands[hand];
    const wasLetGo = isActive && connected && stick.y >= AIMS_BELOW;
    this.#hand = undefined;
    teleport.hide();
    if (!wasLetGo || !result) return;
    if (!result.ok) {
      notify('teleportBlocked');
      return;
    }
    jumps.jumpTo(result.target, result.path);
    controllers.pulse(hand, 0.5, 40);
  }
}
