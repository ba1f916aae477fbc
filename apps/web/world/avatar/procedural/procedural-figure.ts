/*
 * Builds a character out of simple shapes on a skeleton, shows it at once, and swaps in loaded
 * models slot by slot as they arrive. Everything hangs under one root node, whose disposal takes
 * the meshes and the skeleton with it. Each update asks for a pose and eases the bones towards it
 * from rotations that the figure remembers. Shapes and models share the one skeleton, so a model
 * that arrives late takes part in the current pose.
 */
import type { Bone } from '@babylonjs/core/Bones/bone.js';
import type { Skeleton } from '@babylonjs/core/Bones/skeleton.js';
import { BoundingInfo } from '@babylonjs/core/Culling/boundingInfo.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { logger } from '#core/kit/logger.ts';
import type { CharacterPart, CharacterRecipe } from '#rules/avatar/recipe.ts';
import type { AvatarAction, CharacterVisual } from '#world/avatar/character-visual.ts';
import { characterRegistry } from '#world/avatar/registry.ts';
import { easedShare } from '#world/scene/easing.ts';
import type { MaterialLibrary } from '#world/scene/materials.ts';
import { attachCharacterPart } from './part-binding.ts';
import { poseAt } from './pose.ts';
import { figureOf } from './shape.ts';
import { createShapeMeshes } from './shape-meshes.ts';
import { type BoneName, createSkeleton } from './skeleton.ts';

/** Wide enough for every pose, so that the bounds never have to follow the bones. */
const BOUNDS = { min: new Vector3(-1, -0.7, -1), max: new Vector3(1, 2.3, 1) };
/**
 * Passed to `easedShare` with the time step, to get the share of the way the bones go in one
 * update.
 */
const FOLLOW_RATE = 12;
/**
 * Bones that a pose does not mention turn back to this.
 */
const STRAIGHT = [0, 0, 0] as const;

/** The figure of older recipes: simple shapes on fifteen bones, posed by formulas. */
export class ProceduralFigure implements CharacterVisual {
  readonly root: TransformNode;
  readonly meshes: Mesh[];
  readonly skeleton: Skeleton;
  readonly ready: Promise<void>;
  /**
   * The current rotation of each bone, kept between updates as the starting point of the next
   * step.
   */
  readonly #joints: { bone: Bone; rotation: Vector3 }[];
  #seconds = 0;

  constructor(scene: Scene, materials: MaterialLibrary, name: string, recipe: CharacterRecipe) {
    const figure = figureOf(recipe);
    this.root = new TransformNode(`${name}:character`, scene);
    // The scale sits on the root alone, so skeleton and shapes are built in the figure's unscaled
    // measures.
    this.root.scaling.setAll(figure.scale);
    this.skeleton = createSkeleton(name, figure, scene);
    // The root also goes with its parent.
    this.root.onDisposeObservable.addOnce(() => this.skeleton.dispose());
    this.meshes = createShapeMeshes(figure, this.skeleton, materials);
    for (const mesh of this.meshes) this.#hang(mesh);
    this.#joints = this.skeleton.bones.map((bone) => ({ bone, rotation: Vector3.Zero() }));
    // Gives the figure a standing pose before its first frame. The joints must exist by now.
    this.update(1, 'idle');
    // Comes after the shapes are made, since a model that has loaded looks through `meshes` for
    // those it replaces.
    this.ready = this.#wearModels(recipe);
    // The shapes serve without waiting, so nobody has to look at `ready`; failures are logged.
    void Promise.allSettled([this.ready]);
  }

  update(dt: number, action: AvatarAction, instant = false): void {
    this.#seconds += dt;
    // An instant pose is taken at second 0, so it is the same however long the figure has lived.
    const { rotations, lift } = poseAt(action, instant ? 0 : this.#seconds);
    const share = instant ? 1 : easedShare(FOLLOW_RATE, dt);
    // The lift is set outright; only the rotations are eased.
    this.root.position.y = lift;
    for (const { bone, rotation } of this.#joints) {
      const [x, y, z] = rotations[bone.name as BoneName] ?? STRAIGHT;
      // Mixes the old rotation with the wanted one: from 0.2 towards 1 with a share of 0.25 gives
      // 0.2 × 0.75 + 1 × 0.25 = 0.4. A share of 1 drops the old rotation entirely.
      rotation.scaleInPlace(1 - share).addInPlaceFromFloats(x * share, y * share, z * share);
      // Assigned on each update because the setter is what carries the values into the bone's
      // matrix; changing the vector alone would not move the bone.
      bone.rotation = rotation;
    }
  }

  dispose(): void {
    // The root may already have gone with its parent, and a second call does nothing.
    if (!this.root.isDisposed()) this.root.dispose();
  }

  #hang(mesh: Mesh): void {
    mesh.parent = this.root;
    mesh.skeleton = this.skeleton;
    mesh.isPickable = false;
    mesh.receiveShadows = true;
    mesh.setBoundingInfo(new BoundingInfo(BOUNDS.min, BOUNDS.max));
  }

  async #wearModels(recipe: CharacterRecipe): Promise<void> {
    // Ids that the registry does not know are passed over.
    const parts = Object.values(recipe.parts).flatMap((id) => characterRegistry.get(id) ?? []);
    // Rejects with the first failure, while the other parts go on loading and are still worn.
    await Promise.all(parts.map((part) => this.#wearModel(part)));
  }

  async #wearModel(part: CharacterPart): Promise<void> {
    try {
      const worn = await attachCharacterPart(this.root.getScene(), part, this.root, this.skeleton);
      // Nothing was attached, so the shapes of the slot stay visible.
      if (worn.length === 0) return;
      // Has to run before the new meshes are added: they carry the same slot and would be hidden
      // along with the shapes. The shapes are only disabled, and go when the root is disposed.
      for (const mesh of this.meshes) {
        if (mesh.metadata.characterSlot === part.slot) mesh.setEnabled(false);
      }
      this.meshes.push(...worn);
    } catch (failure) {
      logger.warn(`Character part could not load: ${part.id}`, failure);
      // Thrown on so that `ready` rejects; the shapes of this slot are still shown.
      throw failure;
    }
  }
}
