/*
 * Keeps a single box in the scene and moves, stretches, turns and tints it for each ghost, rather
 * than building a new one. `show` also publishes whether the ghost can be built, and why not, in
 * `builderToolStore`. `hide` switches off the box alone and leaves the last verdict in the store.
 */
import type { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import { CreateBox } from '@babylonjs/core/Meshes/Builders/boxBuilder.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { toRadians } from '#rules/office/geometry/plane.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import { unlitMaterial } from '#world/scene/play/unlit-material.ts';
import type { Ghost } from './ghosts.ts';

const REFUSED = Color3.FromHexString('#e45b55');
const ERASING = Color3.FromHexString('#e8a33d');
const ALLOWED = Color3.FromHexString('#3bba83');
const OPACITY = 0.3;

/** The translucent box under the pointer. Its verdict goes to the builder's panels as well. */
export class PlacementPreview {
  readonly #box: Mesh;
  readonly #material: StandardMaterial;

  constructor(scene: Scene) {
    this.#material = unlitMaterial('placement-feedback', scene);
    this.#material.alpha = OPACITY;
    // With sides of 1, the scaling set in `show` is the size in metres.
    this.#box = CreateBox('placement-preview', { size: 1 }, scene);
    this.#box.material = this.#material;
    // Otherwise a pick at the pointer could hit this box instead of the office behind it.
    this.#box.isPickable = false;
    this.hide();
  }

  show({ centre, size, yaw, refusal = '' }: Ghost): void {
    const { tool, floorMode, placementValid, placementReason } = builderToolStore.getState();
    const accepted = tool === 'floor' && floorMode === 'erase' ? ERASING : ALLOWED;
    // A refusal outranks the tool's colour, even while erasing.
    this.#material.emissiveColor = refusal ? REFUSED : accepted;
    this.#box.position.set(centre.x, centre.y, centre.z);
    this.#box.scaling.set(size.x, size.y, size.z);
    this.#box.rotation.y = toRadians(yaw);
    this.#box.setEnabled(true);
    // Ghosts follow one another quickly during a move, so the store's listeners are woken only
    // when the verdict has changed.
    if (placementReason === refusal && placementValid === !refusal) return;
    builderToolStore.setState({ placementValid: !refusal, placementReason: refusal });
  }

  hide(): void {
    this.#box.setEnabled(false);
  }

  dispose(): void {
    this.#box.dispose();
    this.#material.dispose();
  }
}
