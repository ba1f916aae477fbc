import type { MovementState } from '#contracts/office/live.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import { planarDistance } from '#rules/office/geometry/plane.ts';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import type { LocalPlayer } from '#world/scene/play/player/local-player.ts';
import { xrStore } from '#world/state/xr-store.ts';
import type { Hand } from '#xr/session/input/hand-state.ts';
import type { XrControllers } from '#xr/session/input/xr-controllers.ts';
import type { ConnectionWatch } from '#xr/session/notices/connection-watch.ts';
import type { SessionPanels } from '#xr/session/session-panels.ts';
import type { ComfortOverlay } from '#xr/surroundings/comfort-overlay.ts';
import type { Jumps } from './jumps.ts';
import { readSticks } from './sticks.ts';
import type { Teleporting } from './teleporting.ts';
import type { Turning } from './turning.ts';
import { vignetteStrength } from './vignette-strength.ts';
import type { Walking } from './walking.ts';
import type { Placement } from './wearer-placement.ts';

interface Parts {
  access: Pick<XrWorldAccess, 'player' | 'collision' | 'world'>;
  controllers: XrControllers;
  comfort: Pick<ComfortOverlay, 'inside'>;
  connection: Pick<ConnectionWatch, 'holdsUp'>;
  panels: Pick<SessionPanels, 'build' | 'hands'>;
  placement: Placement;
  jumps: Jumps;
  teleporting: Teleporting;
  turning: Turning;
  walking: Walking;
  interact(): void;
}

const MOVED_BY_OTHERS_M = 0.05;
const PUSHED = 0.5;

/** Everything that moves the wearer through the office. It rests whenever the session does. */
export class MovingAbout {
  readonly #parts: Parts;
  #hasMoved = false;
  #isResting = false;
  #wantsToInteract = false;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  /** Every frame in which the wearer is there. */
  update(dt: number, frameSeconds: number, isActive: boolean): void {
    const { access, controllers, panels, placement, teleporting, turning, walking } = this.#parts;
    const player = access.player();
    if (!player || !access.collision() || !access.world() || !placement.proxy) return;
    if (this.#isResting) placement.comeBack();
    this.#followOutsideMoves(player);
    const { moveHand } = xrStore.getState().preferences.comfort;
    const isBuilding = panels.build.update();
    const isTaken = (hand: Hand) => isBuilding || panels.hands.scroll(hand, dt) || !isActive;
    const sticks = readSticks(controllers.hands, moveHand, isTaken);
    if (isActive) this.#interact();
    else this.#explainStanding();
    teleporting.update(sticks, isActive);
    turning.update(sticks.turn.x, frameSeconds, teleporting.isAiming);
    walking.update(dt, sticks.move, isActive);
    if (!placement.isFirstPerson) player.animate(dt, usePreferences.getState().reducedMotion);
    this.#hasMoved = placement.proxy.update(player.position, dt);
    this.#isResting = false;
  }

  /** As by the button A. */
  interact(): void {
    this.#wantsToInteract = true;
  }

  /** The headset is off, or its own menu lies before the office: nothing goes on by itself. */
  rest(): void {
    const { comfort, teleporting, turning, walking } = this.#parts;
    this.#isResting = true;
    this.#wantsToInteract = false;
    comfort.inside = 0;
    teleporting.rest();
    turning.rest();
    walking.rest();
  }

  /** As others see it: after a jump the wearer still runs there. */
  get gait(): MovementState['animation'] {
    if (this.#isResting) return 'idle';
    if (this.#parts.placement.proxy?.transiting) return 'run';
    return this.#hasMoved ? 'walk' : 'idle';
  }

  /** How much of the view's edge to cover. */
  get vignette(): number {
    if (!xrStore.getState().preferences.comfort.vignette) return 0;
    return vignetteStrength(this.#parts.walking.speed, this.#parts.turning.speed);
  }

  /** After a jump the office still sees the wearer on the way, and lets nobody sit down from there. */
  #interact(): void {
    const { controllers, placement } = this.#parts;
    this.#wantsToInteract ||= controllers.commands.includes('interact');
    if (!this.#wantsToInteract || placement.proxy?.transiting) return;
    this.#wantsToInteract = false;
    this.#parts.interact();
  }

  #explainStanding(): void {
    const { controllers, connection } = this.#parts;
    const sticks = Object.values(controllers.hands).map(({ stick }) =>
      Math.hypot(stick.x, stick.y),
    );
    if (Math.max(...sticks) > PUSHED) connection.holdsUp();
  }

  /** Sitting down, a correction by the service, a portal: the room comes along. */
  #followOutsideMoves({ floorId, position }: LocalPlayer): void {
    const { placement, jumps, walking } = this.#parts;
    const { lastFeet, lastFloorId, proxy } = placement;
    const isElsewhere =
      floorId !== lastFloorId ||
      !lastFeet ||
      planarDistance(position, lastFeet) > MOVED_BY_OTHERS_M;
    if (!isElsewhere) return;
    proxy?.reset(position);
    placement.anchorOn(position);
    walking.putBack(position);
    jumps.flash();
  }
}
