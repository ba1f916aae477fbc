/*
 * Imitates a mouse by dispatching synthetic pointer events straight at one canvas. Each gesture is
 * made of moves, presses and releases, and the position of the last move is kept and sent with
 * every later event, so a release happens wherever the pointer last went.
 */
import type { PagePoint } from '#world/scene/play/pointer.ts';

const NO_BUTTON = -1;
const DRAG_STEPS = 6;

/** A mouse over one canvas. Unlike the browser's own, it needs neither frames nor the focus. */
export class Mouse {
  readonly #canvas: HTMLCanvasElement;
  #at: PagePoint = { clientX: 0, clientY: 0 };

  constructor(canvas: HTMLCanvasElement) {
    this.#canvas = canvas;
  }

  moveTo(to: PagePoint): void {
    this.#at = to;
    this.#send('pointermove', { button: NO_BUTTON });
  }

  press(at: PagePoint, button = 0): void {
    this.moveTo(at);
    this.#send('pointerdown', { button });
  }

  slideTo(to: PagePoint): void {
    // The start is kept aside because moveTo overwrites the position at each step. A slide from x
    // 0 to x 60 sends 10, 20, 30 and so on, ending exactly on 60.
    const from = this.#at;
    for (let step = 1; step <= DRAG_STEPS; step++) {
      this.moveTo({
        clientX: from.clientX + ((to.clientX - from.clientX) * step) / DRAG_STEPS,
        clientY: from.clientY + ((to.clientY - from.clientY) * step) / DRAG_STEPS,
      });
    }
  }

  release(button = 0): void {
    this.#send('pointerup', { button });
  }

  click(at: PagePoint): void {
    this.press(at);
    this.release();
  }

  drag(from: PagePoint, to: PagePoint, button = 0): void {
    this.press(from, button);
    this.slideTo(to);
    this.release(button);
  }

  #send(type: string, init: PointerEventInit): void {
    const mouse = { pointerId: 1, pointerType: 'mouse', bubbles: true, cancelable: true };
    this.#canvas.dispatchEvent(new PointerEvent(type, { ...mouse, ...this.#at, ...init }));
  }
}
