/*
 * Draws the player's route as a single line mesh, lifted a little above the points it is given.
 * Showing a new route disposes the old line first, so one line exists at most.
 */
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { CreateLines } from '@babylonjs/core/Meshes/Builders/linesBuilder.js';
import type { LinesMesh } from '@babylonjs/core/Meshes/linesMesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { Vec3 } from '#rules/office/world-document.ts';
import { addTags } from '#world/scene/office/mesh-tags.ts';
import { DEFAULT_ACCENT } from '#world/scene/play/unlit-material.ts';

/** Shows on the floor where the player is about to walk. */
export class RouteLine {
  readonly #scene: Scene;
  readonly #colour = Color3.FromHexString(DEFAULT_ACCENT);
  #mesh: LinesMesh | undefined;

  constructor(scene: Scene) {
    this.#scene = scene;
  }

  show(route: readonly Vec3[], liftM: number): void {
    this.clear();
    const points = route.map(({ x, y, z }) => new Vector3(x, y + liftM, z));
    this.#mesh = CreateLines('walking-route', { points }, this.#scene);
    this.#mesh.color = this.#colour;
    // Picking passes through the line, so a click on it reaches what lies behind.
    this.#mesh.isPickable = false;
    addTags(this.#mesh, { shadowless: true });
  }

  /**
   * Changes the one Color3 in place, the same object that show gives to each line.
   */
  setAccent(colour: string): void {
    this.#colour.fromHexString(colour);
  }

  /**
   * Can be called with no line shown, as show does the first time.
   */
  clear(): void {
    this.#mesh?.dispose();
    this.#mesh = undefined;
  }

  dispose(): void {
    this.clear();
  }
}
