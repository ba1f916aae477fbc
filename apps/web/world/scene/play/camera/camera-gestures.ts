import { type PagePoint, releasePointer } from '#world/scene/play/pointer.ts';

export interface CameraControls {
  /** Whether a press with this button belongs to the camera. */
  claims(button: number): boolean;
  /** By the pointer's movement, in pixels. */
  drag(across: number, down: number, button: number): void;
  zoom(wheelDelta: number): void;
}

interface Drag {
  pointerId: number;
  button: number;
  at: PagePoint;
  travelledPx: number;
}

/** A press that travels less is a click. */
const DRAG_FROM_PX = 5;

/** Reads drags and the wheel off the canvas. */
export class CameraGestures {
  readonly #canvas: HTMLCanvasElement;
  readonly #controls: CameraControls;
  readonly #lifetime = new AbortController();
  #drag: Drag | undefined;

  constructor(canvas: HTMLCanvasElement, controls: CameraControls) {
    this.#canvas = canvas;
    this.#controls = controls;
    const { signal } = this.#lifetime;
    canvas.addEventListener('pointerdown', (event) => this.#press(event), { signal });
    canvas.addEventListener('pointermove', (event) => this.#move(event), { signal });
    canvas.addEventListener('pointerup', () => this.endDrag(), { signal });
    canvas.addEventListener('pointercancel', () => this.endDrag(), { signal });
    canvas.addEventListener('wheel', (event) => this.#wheel(event), { signal, passive: false });
    canvas.addEventListener('contextmenu', (event) => event.preventDefault(), { signal });
  }

  endDrag(): void {
    if (this.#drag) releasePointer(this.#canvas, this.#drag.pointerId);
    this.#drag = undefined;
  }

  dispose(): void {
    this.endDrag();
    this.#lifetime.abort();
  }

  #press({ pointerId, button, clientX, clientY }: PointerEvent): void {
    if (!this.#controls.claims(button)) return;
    this.#drag = { pointerId, button, at: { clientX, clientY }, travelledPx: 0 };
    this.#canvas.setPointerCapture(pointerId);
  }

  /** Not by `movementX`, which browsers give in different pixels, and some not for a finger. */
  #move({ pointerId, clientX, clientY }: PointerEvent): void {
    const drag = this.#drag;
    if (drag?.pointerId !== pointerId) return;
    const across = clientX - drag.at.clientX;
    const down = clientY - drag.at.clientY;
    drag.at = { clientX, clientY };
    drag.travelledPx += Math.hypot(across, down);
    if (drag.travelledPx >= DRAG_FROM_PX) this.#controls.drag(across, down, drag.button);
  }

  #wheel(event: WheelEvent): void {
    event.preventDefault();
    this.#controls.zoom(event.deltaY);
  }
}
