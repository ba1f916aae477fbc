/*
 * Turns a double click on the canvas into a walk. Four pointer listeners feed presses and releases
 * to one DoubleClicks; when a release completes a pair, the clicked spot becomes a target at the
 * player's own height and goes to the walk callback. Another button, a cancelled pointer, a mouse
 * leaving the canvas, the builder or an open modal breaks the pair off.
 */
import type { Scene } from '@babylonjs/core/scene.js';
import type { Vec3 } from '#rules/office/world-document.ts';
import { tagsOf } from '#world/scene/office/mesh-tags.ts';
import { FloorPicker } from '#world/scene/play/floor-picker.ts';
import { PRIMARY_BUTTON } from '#world/scene/play/pointer.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { DoubleClicks } from './double-clicks.ts';

export class DoubleClickWalk {
  readonly #picker: FloorPicker;
  readonly #player: { readonly position: Vec3 };
  readonly #walk: (target: Vec3) => void;
  readonly #clicks = new DoubleClicks();
  readonly #lifetime = new AbortController();

  constructor(
    scene: Scene,
    canvas: HTMLCanvasElement,
    player: { readonly position: Vec3 },
    walk: (target: Vec3) => void,
  ) {
    this.#picker = new FloorPicker(scene, canvas);
    this.#player = player;
    this.#walk = walk;
    // One signal ties the four listeners together, so the single abort in dispose removes them
    // all.
    const { signal } = this.#lifetime;
    canvas.addEventListener('pointerdown', (event) => this.#pressed(event), { signal });
    canvas.addEventListener('pointerup', (event) => this.#released(event), { signal });
    canvas.addEventListener('pointercancel', () => this.#clicks.forget(), { signal });
    canvas.addEventListener('pointerleave', (event) => this.#left(event), { signal });
  }

  dispose(): void {
    this.#lifetime.abort();
  }

  #pressed(event: PointerEvent): void {
    if (event.button === PRIMARY_BUTTON) this.#clicks.press(event);
    else this.#clicks.forget();
  }

  /** A finger leaves at each tap. */
  #left({ pointerType }: PointerEvent): void {
    if (pointerType !== 'touch') this.#clicks.forget();
  }

  #released(event: PointerEvent): void {
    const { builder, modal } = worldUiStore.getState();
    // Forgetting drops the press as well, so the release on the next line answers false and no
    // walk starts, even on a second click.
    if (builder || modal || event.button !== PRIMARY_BUTTON) this.#clicks.forget();
    const target = this.#clicks.release(event) && this.#targetAt(event);
    if (target) this.#walk(target);
  }

  /** None on the focused object: its first click has used it. */
  #targetAt({ clientX, clientY }: PointerEvent): Vec3 | null {
    const { y } = this.#player.position;
    const { pickedMesh, pickedPoint } = this.#picker.pick(clientX, clientY);
    const { entityId } = tagsOf(pickedMesh);
    if (entityId === worldUiStore.getState().interactionId) return null;
    // A hit on an object keeps its x and z but takes the player's y: a click 0.7 m up on a table
    // aims at the player's level.
    if (entityId && pickedPoint) return { x: pickedPoint.x, y, z: pickedPoint.z };
    return this.#picker.toFloor(clientX, clientY, y);
  }
}
