import type { PanelManager } from '#xr/panels/manager/panel-manager.ts';
import type { Hand } from '#xr/session/input/hand-state.ts';
import type { XrControllers } from '#xr/session/input/xr-controllers.ts';

interface Parts {
  controllers: Pick<XrControllers, 'hands' | 'pointerOf'>;
  panels: Pick<PanelManager, 'beginDrag' | 'endDrag' | 'scroll'>;
}

const HANDS = ['left', 'right'] as const;
const SCROLLS_FROM = 0.25;
const PIXELS_PER_SECOND = 1100;

/** What hands do to panels beside pressing them: carrying by the grip and scrolling by the stick. */
export class PanelHands {
  readonly #parts: Parts;
  /** A controller that disappears takes its pointer along, but must still let go. */
  readonly #carrying = new Map<Hand, number>();

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  /** Every frame. */
  carry(): void {
    const { controllers, panels } = this.#parts;
    for (const hand of HANDS) {
      const { pressed, released } = controllers.hands[hand];
      const pointer = controllers.pointerOf(hand);
      if (pressed.grab && pointer !== undefined && panels.beginDrag(pointer)) {
        this.#carrying.set(hand, pointer);
      }
      const carrying = this.#carrying.get(hand);
      if (!released.grab || carrying === undefined) continue;
      panels.endDrag(carrying);
      this.#carrying.delete(hand);
    }
  }

  /** True when the panel takes the stick, which then neither walks nor turns. */
  scroll(hand: Hand, dt: number): boolean {
    const { controllers, panels } = this.#parts;
    const pointer = controllers.pointerOf(hand);
    const { y } = controllers.hands[hand].stick;
    if (pointer === undefined || Math.abs(y) <= SCROLLS_FROM) return false;
    return panels.scroll(pointer, y * PIXELS_PER_SECOND * dt);
  }
}
