import type { IPointerEvent } from '@babylonjs/core/Events/deviceInputEvents.js';
import { PointerEventTypes, type PointerInfo } from '@babylonjs/core/Events/pointerEvents.js';
import { type HitRegion, hitAt } from '#xr/panels/painter/hit-region.ts';
import type { StandingPanel } from './standing-panel.ts';

/** A pointer that is held down on a panel. Heights are canvas pixels. */
interface Stroke {
  panel: StandingPanel;
  startY: number;
  lastY: number;
  isScrolling: boolean;
}

export interface PointerHost {
  /** Only an open one. */
  panelOf(id: string): StandingPanel | undefined;
  isDragging(): boolean;
  beginDrag(pointerId: number): void;
  endDrag(pointerId: number): void;
  /** For the hand to feel. */
  felt(intensity: number, pointerId: number): void;
  pressedDown(panel: StandingPanel): void;
}

interface PanelPoint {
  panel: StandingPanel;
  x: number;
  y: number;
  region: HitRegion | undefined;
}

const SCROLLS_AFTER_PX = 28;
const SOON_MS = 500;
const TOUCH = 0.1;
const PRESS = 0.35;

/** Turns rays that meet panels into pointing, pressing, scrolling and dragging. */
export class PanelPointers {
  readonly #host: PointerHost;
  readonly #panels = new Map<number, StandingPanel>();
  readonly #strokes = new Map<number, Stroke>();
  #latest: { panel: StandingPanel; region: HitRegion; at: number } | undefined;

  constructor(host: PointerHost) {
    this.#host = host;
  }

  panelUnder(pointerId: number): StandingPanel | undefined {
    return this.#panels.get(pointerId);
  }

  /** Of every event in the scene. */
  handle({ type, event, pickInfo }: PointerInfo): void {
    const { pointerId = 0 } = event as Partial<IPointerEvent>;
    const id: unknown = pickInfo?.pickedMesh?.metadata?.xrPanel;
    const panel = typeof id === 'string' ? this.#host.panelOf(id) : undefined;
    // A dragged panel lags behind its ray, which may be let go beside it.
    const isLetGo = type === PointerEventTypes.POINTERUP;
    this.#enter(pointerId, panel);
    const at = panel && pickInfo?.getTextureCoordinates();
    if (!at) {
      if (isLetGo) this.#host.endDrag(pointerId);
      return;
    }

    const [x, y] = [at.x * panel.view.width, (1 - at.y) * panel.view.height];
    const hit = hitAt(panel.hits, x, y);
    const point = { panel, x, y, region: hit?.disabled ? undefined : hit };
    if (type === PointerEventTypes.POINTERMOVE && this.#scrolls(pointerId, point)) return;
    this.#hover(pointerId, point);
    if (type === PointerEventTypes.POINTERDOWN) this.#press(pointerId, point);
    if (isLetGo) this.#release(pointerId, point);
  }

  forget(panel: StandingPanel): void {
    for (const [pointerId, under] of this.#panels) {
      if (under !== panel) continue;
      this.#panels.delete(pointerId);
      this.#strokes.delete(pointerId);
    }
  }

  /** For a controller that was lost: the engine lets go for it, which must press nothing. */
  drop(pointerId: number): void {
    this.#enter(pointerId, undefined);
  }

  #enter(pointerId: number, panel: StandingPanel | undefined): void {
    const left = this.#panels.get(pointerId);
    if (left === panel) return;
    if (left) {
      left.hoverIds.delete(pointerId);
      left.pressed.delete(pointerId);
      left.refreshHover();
    }
    this.#strokes.delete(pointerId);
    if (panel) this.#panels.set(pointerId, panel);
    else this.#panels.delete(pointerId);
  }

  /** A press that travels is a scroll, and presses nothing any more. */
  #scrolls(pointerId: number, { panel, y }: PanelPoint): boolean {
    const stroke = this.#strokes.get(pointerId);
    if (!stroke || panel.view.maxScroll === 0 || this.#host.isDragging()) return false;
    if (!stroke.isScrolling && Math.abs(y - stroke.startY) > SCROLLS_AFTER_PX) {
      stroke.isScrolling = true;
      panel.pressed.delete(pointerId);
      panel.refreshHover();
    }
    if (stroke.isScrolling) panel.view.scrollBy(stroke.lastY - y);
    stroke.lastY = y;
    return stroke.isScrolling;
  }

  #hover(pointerId: number, { panel, region }: PanelPoint): void {
    if (panel.hoverIds.has(pointerId) && panel.hoverIds.get(pointerId) === region?.id) return;
    panel.hoverIds.set(pointerId, region?.id);
    if (panel.pressed.get(pointerId) !== region?.id) panel.pressed.delete(pointerId);
    if (region?.onPress) this.#host.felt(TOUCH, pointerId);
    panel.refreshHover();
  }

  /** What a press has just brought under the ray, such as the next visitor, nobody has read yet. */
  #isUnread({ panel, x, y, region }: PanelPoint): boolean {
    if (!this.#latest || performance.now() - this.#latest.at > SOON_MS) return false;
    const { region: first, panel: its } = this.#latest;
    return its === panel && first.id !== region?.id && hitAt([first], x, y) !== undefined;
  }

  #press(pointerId: number, point: PanelPoint): void {
    const { panel, y, region } = point;
    this.#strokes.set(pointerId, { panel, startY: y, lastY: y, isScrolling: false });
    panel.pressed.set(pointerId, this.#isUnread(point) ? undefined : region?.id);
    panel.refreshHover();
    this.#host.pressedDown(panel);
    if (region?.drag) this.#host.beginDrag(pointerId);
  }

  #release(pointerId: number, { panel, region }: PanelPoint): void {
    const pressedId = panel.pressed.get(pointerId);
    this.#strokes.delete(pointerId);
    panel.pressed.delete(pointerId);
    panel.refreshHover();
    this.#host.endDrag(pointerId);
    if (!region?.onPress || region.id !== pressedId) return;
    this.#latest = { panel, region, at: performance.now() };
    this.#host.felt(PRESS, pointerId);
    try {
      region.onPress();
    } catch (failure) {
      // Thrown on, it would end the frames of the headset.
      reportError(failure);
    }
  }
}
