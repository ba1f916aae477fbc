/*
 * Converts points in the office, given in metres, to pixels on the page. An instance holds the
 * view matrix and the canvas rectangle it was given, so it has to be made anew when either
 * changes. Both public methods share one projection and differ only in the box that the label must
 * stay within.
 */
import type { Matrix } from '@babylonjs/core/Maths/math.vector.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Vec3 } from '#rules/office/world-document.ts';
import type { PagePoint } from '#world/state/anchor-store.ts';
import { type AnchorBox, insideAnchorBox, peopleAnchorBox } from '#world/state/name-tags.ts';

const INSET_PX = { side: 40, top: 33, bottom: 42 };
const LIFT_PX = 12;

/**
 * Scratch space shared by all instances. Each projection overwrites it, so its values must be used
 * before the next one.
 */
const clipped = new Vector3();

/** Where points of the office appear on the page, for one frame. Null where no label fits. */
export class PageProjection {
  readonly #viewProjection: Matrix;
  readonly #canvas: DOMRect;
  readonly #generalBox: AnchorBox;
  readonly #peopleBox: AnchorBox;

  constructor(viewProjection: Matrix, canvas: DOMRect, isRightToLeft: boolean) {
    const { width, height } = canvas;
    const { side, top, bottom } = INSET_PX;
    this.#viewProjection = viewProjection;
    this.#canvas = canvas;
    // Measured from the corner of the canvas, not of the page: 800 by 600 pixels leave 40 to 760
    // across and 33 to 558 down.
    this.#generalBox = { left: side, right: width - side, top, bottom: height - bottom };
    this.#peopleBox = peopleAnchorBox(width, height, isRightToLeft);
  }

  above(point: Vec3, liftM: number): PagePoint | null {
    return this.#project(point, liftM, this.#generalBox);
  }

  /** Name tags also keep clear of the heads-up display. */
  abovePerson(feet: Vec3, liftM: number): PagePoint | null {
    return this.#project(feet, liftM, this.#peopleBox);
  }

  #project({ x, y, z }: Vec3, liftM: number, box: AnchorBox): PagePoint | null {
    const { left, top, width, height } = this.#canvas;
    Vector3.TransformCoordinatesFromFloatsToRef(x, y + liftM, z, this.#viewProjection, clipped);
    // The projection yields -1 to 1 with y pointing up, while pixels count downwards. The middle
    // of an 800 by 600 canvas becomes 400, 288 after the lift.
    const onCanvas = {
      x: ((1 + clipped.x) / 2) * width,
      y: ((1 - clipped.y) / 2) * height - LIFT_PX,
    };
    // Points behind the eye end up with a depth beyond 1. Written as a negation, the test also
    // turns away NaN.
    if (!(Math.abs(clipped.z) < 1) || !insideAnchorBox(onCanvas, box)) return null;
    return { x: Math.round(onCanvas.x) + left, y: Math.round(onCanvas.y) + top };
  }
}
