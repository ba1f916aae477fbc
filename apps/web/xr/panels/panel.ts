import { clamp } from '#rules/office/geometry/plane.ts';
import type { PanelPainter } from './painter/panel-painter.ts';
import type { PanelContext } from './panel-context.ts';

const USUAL_DISTANCE_M = 1.45;

/**
 * A flat picture that is drawn whole whenever it is dirty. What can be pressed are the regions that
 * the last drawing recorded. Sizes are canvas pixels, of which 1000 make a metre.
 */
export abstract class XrPanel {
  abstract readonly id: string;
  width = 1100;
  height = 780;
  scroll = 0;
  /** Set by `scrollArea` on every draw. */
  maxScroll = 0;
  /** Asks for a new drawing. */
  dirty = true;
  /** Pointers pass through a panel that is not. */
  interactive = true;
  /** Id of the panel that moves when this one is dragged. */
  dragTarget: string | undefined;
  /** Metres from the eyes at which it is meant to be read. */
  viewDistance = USUAL_DISTANCE_M;
  /** A window's bar carries the close button, so that its header shows none. */
  windowed = false;
  /** Bent around the viewer. */
  curved = true;

  get curveRadius(): number {
    return this.curved ? this.viewDistance : 0;
  }

  /** Texture pixels for each canvas pixel: what is read from nearby needs more of them. */
  get density(): number {
    return Math.max(1, Math.round((1.4 / this.viewDistance) * 20) / 20);
  }

  /** Text of this size looks equally large from every distance. */
  get minText(): number {
    return Math.round((22 * this.viewDistance) / USUAL_DISTANCE_M);
  }

  /** When it opens, or is opened again with an argument. */
  onOpen(_ctx: PanelContext, _argument?: unknown): void {}

  /** When it starts closing. */
  onClose(): void {}

  /** About ten times a second while it is open. */
  tick(_ctx: PanelContext, _elapsedS: number): void {}

  abstract draw(painter: PanelPainter, ctx: PanelContext): void;

  scrollBy(delta: number): void {
    const scroll = clamp(this.scroll + delta, 0, this.maxScroll);
    if (scroll === this.scroll) return;
    this.scroll = scroll;
    this.dirty = true;
  }
}
