/*
 * Draws the grid for placing things as a single line system, slightly above the floor. Each area
 * of the floor gets its own lines, cut to its edges, but all are counted from the corner of the
 * floor's bounds.
 */
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { CreateLineSystem } from '@babylonjs/core/Meshes/Builders/linesBuilder.js';
import type { LinesMesh } from '@babylonjs/core/Meshes/linesMesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { floorAreas } from '#rules/office/geometry/floor-geometry.ts';
import { edgesOf } from '#rules/office/geometry/plane.ts';
import type { WorldFloor } from '#rules/office/world-document.ts';

const GRID_NAME = 'builder-grid';
const LIFT_M = 0.075;
const EDGE_TOLERANCE_M = 0.01;
const STEP_TOLERANCE = 1e-6;

export function buildGrid(scene: Scene, floor: WorldFloor, step: number): LinesMesh {
  const origin = edgesOf(floor.bounds);
  const point = (x: number, z: number) => new Vector3(x, floor.elevation + LIFT_M, z);
  const lines = floorAreas(floor)
    .map(edgesOf)
    .flatMap(({ x0, x1, z0, z1 }) => [
      ...stepsBetween(x0, x1, origin.x0, step).map((x) => [point(x, z0), point(x, z1)]),
      ...stepsBetween(z0, z1, origin.z0, step).map((z) => [point(x0, z), point(x1, z)]),
    ]);
  // Unblended, the lines would write their alpha into the canvas, and the page would show through.
  const grid = CreateLineSystem(GRID_NAME, { lines, useVertexAlpha: true }, scene);
  grid.color = new Color3(0.22, 0.42, 0.36);
  grid.alpha = 0.28;
  grid.isPickable = false;
  return grid;
}

/** Counted from one origin for all areas of a floor, so that their lines meet. */
function stepsBetween(min: number, max: number, origin: number, step: number): number[] {
  // With an origin of -5 and a step of 0.5, an area from -2.2 to 1 has steps 6 to 12, so lines
  // from -2 to 1. The tolerances keep a line that rounding has put just outside an edge. The step
  // must be above zero.
  const first = Math.ceil((min - origin) / step - STEP_TOLERANCE);
  const last = Math.floor((max + EDGE_TOLERANCE_M - origin) / step);
  // An area that lies between two lines gives a length of 0 and so no lines.
  return Array.from({ length: last - first + 1 }, (_, index) => origin + (first + index) * step);
}
