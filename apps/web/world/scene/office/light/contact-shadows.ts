/*
 * Draws a soft dark patch under each piece that stands on its floor. A sync sorts the pieces into
 * round and rectangular ones, turns each into a matrix of 16 numbers, and hands each list to the
 * `SoftPatches` of that shape, which draws one plane once per matrix. The darkness comes from a
 * small falloff texture computed when the patches are made, so a sync deals with places and sizes
 * only.
 */
import type { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import type { RawTexture } from '@babylonjs/core/Materials/Textures/rawTexture.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import { Matrix, Quaternion, Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import type { FloorElevation } from '#rules/office/space/floor-elevation.ts';
import type { EntityType } from '#rules/office/world-document.ts';
import type {
  EntityInstance,
  LoadedEntities,
  PieceSize,
} from '#world/scene/office/entity-instance.ts';
import { addTags } from '#world/scene/office/mesh-tags.ts';
import { falloffTexture, patchMaterial, SoftPatches } from './soft-patches.ts';

type Shape = 'round' | 'rect';

const ALPHA: Record<Shape, number> = { round: 0.78, rect: 0.72 };
const RECT_CORE = 0.55;
const LIFT_M = 0.012;
const STANDS_WITHIN_M = 0.05;
const SHADOWLESS_TYPES: readonly EntityType[] = ['rug', 'employee'];
/**
 * Neither pattern has the `g` flag, so `test` keeps no position between calls and the constants
 * can be reused.
 */
const SHADOWLESS_ASSET = /VK-(WL|AR|FL|EX)-/;
const ROUND_TYPES: readonly EntityType[] = ['plant', 'planter', 'lamp'];
const ROUND_ASSET = /VK-(TB-(005|006|011|013)|LN-003|SE-(00[1-5]|013|020|021))/;
/** A tree's shadow is that of its tub, however wide the crown. */
const TREE = { asset: 'VK-TR-', shadow: { width: 1.1, depth: 1.1 } };

/** Soft patches under furniture that stands on the floor: two draw calls, however many there are. */
export class ContactShadows {
  readonly #patches: Record<Shape, SoftPatches>;

  constructor(scene: Scene) {
    this.#patches = {
      round: createShadowPatches(scene, 'round'),
      rect: createShadowPatches(scene, 'rect'),
    };
  }

  /**
   * Safe to call repeatedly: `show` compares the numbers with those it holds and uploads nothing
   * when they are equal.
   */
  sync(entities: LoadedEntities, floorElevation: FloorElevation): void {
    // These must be new arrays each time, since `show` keeps the one it gets; refilling the same
    // array would compare it with itself and hide every change.
    const transforms: Record<Shape, number[]> = { round: [], rect: [] };
    for (const instance of entities.values()) {
      if (!standsOnFloor(instance, floorElevation)) continue;
      const shape = shapeOf(instance);
      appendTransform(transforms[shape], instance, shadowSize(instance, shape));
    }
    this.#patches.round.show(transforms.round);
    this.#patches.rect.show(transforms.rect);
  }

  setEnabled(on: boolean): void {
    for (const { mesh } of Object.values(this.#patches)) mesh.setEnabled(on);
  }

  /**
   * The second argument takes the material and its texture along. The patches are not made again,
   * so this is final.
   */
  dispose(): void {
    for (const { mesh } of Object.values(this.#patches)) mesh.dispose(false, true);
  }
}

function standsOnFloor(
  { root, definition }: EntityInstance,
  floorElevation: FloorElevation,
): boolean {
  // An asset that the registry lacks yields `undefined`, which is not `false`, and so still gets a
  // shadow. The height has no lower limit: a piece sunk into the floor passes too.
  return (
    root.isEnabled() &&
    !SHADOWLESS_TYPES.includes(definition.entityType) &&
    root.position.y - floorElevation(definition.floorId) <= STANDS_WITHIN_M &&
    assetRegistry.get(definition.assetId)?.placement.floor !== false &&
    !SHADOWLESS_ASSET.test(definition.assetId)
  );
}

function shapeOf({ definition }: EntityInstance): Shape {
  const isRound =
    ROUND_TYPES.includes(definition.entityType) || ROUND_ASSET.test(definition.assetId);
  return isRound ? 'round' : 'rect';
}

/**
 * Patches reach beyond the piece, or it would cover them. A rectangle 1 by 0.5 becomes 1.42 by
 * 0.86; a round piece of that size takes its longer side, 1.25 + 0.2 = 1.45, both ways. A tree's
 * size ignores its scale.
 */
function shadowSize({ root, definition, footprint }: EntityInstance, shape: Shape): PieceSize {
  if (definition.assetId.includes(TREE.asset)) return TREE.shadow;
  const width = footprint.width * root.scaling.x;
  const depth = footprint.depth * root.scaling.z;
  if (shape === 'rect') return { width: width * 1.12 + 0.3, depth: depth * 1.12 + 0.3 };
  const side = Math.max(width, depth) * 1.25 + 0.2;
  return { width: side, depth: side };
}

// Shared by all calls: a sync runs twice a second over every object.
const scaling = new Vector3();
const turn = new Quaternion();
const position = new Vector3();
const transform = new Matrix();

function appendTransform(transforms: number[], { root }: EntityInstance, size: PieceSize): void {
  scaling.set(size.width, 1, size.depth);
  Quaternion.RotationYawPitchRollToRef(root.rotation.y, 0, 0, turn);
  // `copyFrom` returns the shared vector, so the lift is added to that and the piece itself stays
  // where it is.
  position.copyFrom(root.position).y += LIFT_M;
  // Writing from the array's current length appends 16 numbers, and copies them out before the
  // next call overwrites the shared matrix.
  Matrix.ComposeToRef(scaling, turn, position, transform).copyToArray(
    transforms,
    transforms.length,
  );
}

function createShadowPatches(scene: Scene, shape: Shape): SoftPatches {
  const patches = new SoftPatches(`contact-shadows-${shape}`, contactShadowMaterial(scene, shape));
  addTags(patches.mesh, { contactShadow: true });
  return patches;
}

function contactShadowMaterial(scene: Scene, shape: Shape): StandardMaterial {
  const material = patchMaterial(
    `contact-shadow-${shape}`,
    contactShadowTexture(scene, shape),
    scene,
  );
  material.emissiveColor = Color3.FromHexString('#3a2f26');
  material.alpha = ALPHA[shape];
  return material;
}

function contactShadowTexture(scene: Scene, shape: Shape): RawTexture {
  // How far a point lies outside the even core, as a share of the rim: 0.55 gives 0, 0.775 gives
  // 0.5, and the edge gives 1.
  const beyondCore = (value: number) => Math.max(0, Math.abs(value) - RECT_CORE) / (1 - RECT_CORE);
  return falloffTexture(scene, (x, y) => {
    const outwards =
      shape === 'round' ? Math.hypot(x, y) : Math.hypot(beyondCore(x), beyondCore(y));
    // Halfway out, 0.5 ** 1.7 leaves about 0.31. In the corners `outwards` exceeds 1, and without
    // the lower limit a negative base would give NaN.
    return Math.max(0, 1 - outwards) ** 1.7;
  });
}
