/*
 * Moves one light across a panel, from region to region, as pointers come and go. Calls to set
 * choose the target and the colour, and update, meant for every frame, fades the light, lets the
 * current shape follow the target and rewrites vertices when that shape has changed. Fill and ring
 * are separate layers that share one shape.
 */
import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import { clamp } from '#rules/office/geometry/plane.ts';
import { PANEL_DURATIONS } from '#xr/panels/motion.ts';
import type { HitRegion } from '#xr/panels/painter/hit-region.ts';
import type { XrPanel } from '#xr/panels/panel.ts';
import { panelColours } from '#xr/panels/theme.ts';
import { HoverLayer } from './hover-layer.ts';
import {
  FILL_INDICES,
  FILL_VERTICES,
  grown,
  type HoverShape,
  RING_INDICES,
  RING_VERTICES,
  shapeOf,
  writeFill,
  writeRing,
} from './hover-outline.ts';

/**
 * A frame of 1/72 s covers about 17 percent of what is left of the way.
 */
const FOLLOWS_IN_S = 0.08;
/**
 * Steps in proportion to the distance would never quite arrive, so the rest is taken at once.
 */
const CLOSE_ENOUGH_PX = 0.25;
const PRESSED_INSET_PX = 2;
const RING_PX = 3;
const FAINTEST = 0.01;
const FIELDS = ['x', 'y', 'w', 'h', 'radius'] as const;

/**
 * The light on the region under a pointer. It floats in front of the panel, so that pointing at
 * things never has the canvas painted again.
 */
export class PanelHover {
  readonly #panel: XrPanel;
  readonly #fill: HoverLayer;
  readonly #ring: HoverLayer;
  /**
   * What is shown at present, in canvas pixels; it trails behind the target.
   */
  readonly #now: HoverShape = { x: 0, y: 0, w: 0, h: 0, radius: 0 };
  #target: { shape: HoverShape; tone: HitRegion['tone']; isDown: boolean } | undefined;
  #isVisible = false;
  #alpha = 0;
  /**
   * False as soon as the vertices no longer match the current shape or the pressed state.
   */
  #isShaped = false;

  constructor(root: TransformNode, panel: XrPanel) {
    this.#panel = panel;
    this.#fill = new HoverLayer('hover', panel.id, root, {
      inFrontM: 0.0015,
      vertices: FILL_VERTICES,
      indices: FILL_INDICES,
    });
    this.#ring = new HoverLayer('hover-ring', panel.id, root, {
      inFrontM: 0.002,
      vertices: RING_VERTICES,
      indices: RING_INDICES,
    });
  }

  /** The light takes this place in the order of drawing, and its ring the next. */
  set alphaIndex(index: number) {
    this.#fill.alphaIndex = index;
    this.#ring.alphaIndex = index + 1;
  }

  /** Without a region, or on one without a tone, the light goes out where it is. */
  set(region: HitRegion | undefined, isDown: boolean): void {
    // A light that is going out, or has barely come on, does not glide over from its old place: it
    // starts at the new one.
    const wasVisible = this.#isVisible && this.#alpha >= 0.05;
    this.#isVisible = region !== undefined && region.tone !== 'none';
    // The old target stays, so that the light fades with its last shape and colour.
    if (!region || !this.#isVisible) return;
    // Pressing changes the inset but not the region, so no field would differ and #moveBy would
    // not ask for a new shape.
    this.#isShaped &&= this.#target?.isDown === isDown;
    this.#target = { shape: shapeOf(region), tone: region.tone, isDown };
    if (!wasVisible) this.#moveBy(1);
    this.colour();
  }

  /** Again after a change of the theme. */
  colour(): void {
    this.#fill.colour(this.#fillColour());
    this.#ring.colour(panelColours.focusRing);
  }

  /** Without motion it is at once where it belongs. */
  update(dt: number, hasMotion: boolean): void {
    const fade = hasMotion ? Math.min(1, dt / PANEL_DURATIONS.small) : 1;
    this.#alpha = clamp(this.#alpha + (this.#isVisible ? fade : -fade), 0, 1);
    // Cuts off the last faint rest, so that the layers are disabled and the work below is skipped.
    const visibility = this.#alpha > FAINTEST ? this.#alpha : 0;
    // A primary region has a ring while it is pointed at, and loses it while held down.
    const hasRing = this.#target?.tone === 'primary' && !this.#target.isDown;
    this.#fill.show(visibility);
    this.#ring.show(hasRing ? visibility : 0);
    if (visibility === 0) return;
    this.#moveBy(hasMotion ? Math.min(1, dt / FOLLOWS_IN_S) : 1);
    if (!this.#isShaped) this.#shape();
  }

  /**
   * Goes out without a fade. With the alpha at 0, the next region gets the light at once in its
   * place.
   */
  hide(): void {
    this.#isVisible = false;
    this.#alpha = 0;
    this.#fill.show(0);
    this.#ring.show(0);
  }

  dispose(): void {
    this.#fill.dispose();
    this.#ring.dispose();
  }

  #moveBy(share: number): void {
    if (!this.#target) return;
    for (const field of FIELDS) {
      const difference = this.#target.shape[field] - this.#now[field];
      if (difference === 0) continue;
      const isNear = Math.abs(difference) <= CLOSE_ENOUGH_PX;
      // From 100 to 200 with a share of 0.25, the first step ends at 125 and the second at 143.75.
      this.#now[field] += isNear ? difference : difference * share;
      this.#isShaped = false;
    }
  }

  #shape(): void {
    // Held down, a light of 60 by 100 shrinks to 56 by 96 around the same middle.
    const shape = grown(this.#now, this.#target?.isDown ? -PRESSED_INSET_PX : 0);
    this.#fill.reshape((positions) => writeFill(positions, this.#panel, shape));
    this.#ring.reshape((positions) => writeRing(positions, this.#panel, shape, RING_PX));
    this.#isShaped = true;
  }

  #fillColour(): string {
    const { tone, isDown = false } = this.#target ?? {};
    const { dangerSoft, dangerDown, surfaceHover, surfaceDown } = panelColours;
    if (tone === 'danger') return isDown ? dangerDown : dangerSoft;
    if (tone === 'primary') return isDown ? 'rgba(0, 0, 0, 0.22)' : 'rgba(255, 255, 255, 0.08)';
    // Regions of any other tone, and a light that has had no target yet, get the plain surface
    // colours.
    return isDown ? surfaceDown : surfaceHover;
  }
}
