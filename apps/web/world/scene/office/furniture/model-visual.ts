/*
 * Turns a loaded model into the visual of one entity: a root named after the entity, below it a
 * node that fits the asset to the wanted footprint, and below that the copied nodes. Copies are
 * instances of the model's meshes where possible, and `needsOwnMesh` picks those that must be
 * meshes in their own right because their material depends on the entity. That choice and
 * `replacementMaterial` have to agree, since a material set on an instance's source shows on every
 * other copy too. The root's position is not set here.
 */
import type { Material } from '@babylonjs/core/Materials/material.js';
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import { InstancedMesh } from '@babylonjs/core/Meshes/instancedMesh.js';
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Node } from '@babylonjs/core/node.js';
import type { CatalogAsset } from '#rules/office/catalogue/asset-pack.ts';
import { numberOr } from '#rules/office/plain-data.ts';
import type { EntityType, WorldEntity } from '#rules/office/world-document.ts';
import { DASHBOARD_MATERIAL, type MaterialLibrary } from '#world/scene/materials.ts';
import {
  type EntityVisual,
  type PieceSize,
  textProperty,
} from '#world/scene/office/entity-instance.ts';
import {
  ASSET_SPACE_SUFFIX,
  addTags,
  DISPLAY_MATERIAL_PREFIX,
  DISPLAY_MESH_SUFFIX,
} from '#world/scene/office/mesh-tags.ts';
import type { Model } from './model-containers.ts';
import { PackModel } from './pack-model.ts';
import { titleMaterial } from './title-material.ts';

const TYPES_WITH_OWN_PICTURE: readonly EntityType[] = ['screen', 'whiteboard', 'desk'];
/**
 * Tested from the start of the material name: `fabricCream` can be tinted, `darkfabric` cannot.
 */
const TINTABLE_MATERIAL = /^(fabric|rug|carpet)/;
const GREENERY_ASSET = /VK-(PL|TR|GR)-\d/;
const DEFAULT_SUBTITLE = 'Ideas. People. Progress.';
const THICKEST_RUG_M = 0.005;
/** Keeps a rug from flickering in the floor it lies on. */
const RUG_LIFT_M = 0.003;

/** One entity's copy of a loaded model. */
export function createModelVisual(
  entity: WorldEntity,
  asset: CatalogAsset,
  model: Model,
  materials: MaterialLibrary,
): EntityVisual {
  const footprint = {
    width: numberOr(entity.properties.width, asset.dimensions.width),
    depth: numberOr(entity.properties.depth, asset.dimensions.depth),
  };
  const root = new TransformNode(entity.id, model.scene);
  const assetSpace = createAssetSpace(root, asset, footprint);
  // Comes before the meshes are collected, because `getChildMeshes` finds only what already hangs
  // below the root.
  for (const node of copyModel(entity, model)) node.parent = assetSpace;

  const meshes = root.getChildMeshes().filter((mesh) => mesh.getTotalVertices() > 0);
  const isGreenery = GREENERY_ASSET.test(asset.id);
  // A lit lamp with a shadow beside it looks switched off.
  const shadowless = isGreenery || entity.entityType === 'lamp';
  for (const mesh of meshes) {
    addTags(mesh, { entityId: entity.id, shadowless });
    mesh.isVisible = true;
    mesh.isPickable = true;
    const drawn = drawnMeshOf(mesh);
    // For an instance this lands on the shared source. It follows from the asset and not from the
    // entity, so copies of one asset agree on it.
    drawn.receiveShadows = !isGreenery;
    drawn.material = replacementMaterial(entity, mesh, materials) ?? drawn.material;
  }
  return { root, meshes, footprint };
}

function copyModel(entity: WorldEntity, model: Model): Node[] {
  // Told per source mesh, so one model can mix instances and meshes of its own.
  const isOwn = (node: Node) => node instanceof Mesh && needsOwnMesh(entity, node);
  if (model instanceof PackModel) return model.copy(entity.id, isOwn);
  const nameCopy = (name: string) => `${entity.id}:${name}`;
  // The `false` keeps the materials uncloned: copies refer to the container's own until
  // `replacementMaterial` offers another.
  return model.instantiateModelsToScene(nameCopy, false, { doNotInstantiate: isOwn }).rootNodes;
}

/** An instance has no material of its own: what is set on its source holds for all of them. */
export function drawnMeshOf(mesh: AbstractMesh): AbstractMesh {
  return mesh instanceof InstancedMesh ? mesh.sourceMesh : mesh;
}

/**
 * Only what differs from entity to entity costs a draw call of its own: a floor of desks shares
 * tops and legs, and each desk has just its picture to itself.
 */
function needsOwnMesh(entity: WorldEntity, source: Mesh): boolean {
  const isTinted = textProperty(entity, 'color') !== undefined;
  if (!isTinted && !TYPES_WITH_OWN_PICTURE.includes(entity.entityType)) return false;
  const materialName = source.material?.name ?? '';
  // The colon in front stands for the one that copies get between entity id and name, so a source
  // is judged by the ending its copy will have.
  return (
    (isTinted && TINTABLE_MATERIAL.test(materialName)) ||
    materialName === DASHBOARD_MATERIAL ||
    materialName.startsWith(DISPLAY_MATERIAL_PREFIX) ||
    `:${source.name}`.endsWith(DISPLAY_MESH_SUFFIX)
  );
}

function createAssetSpace(
  root: TransformNode,
  asset: CatalogAsset,
  size: PieceSize,
): TransformNode {
  const { width, height, depth } = asset.dimensions;
  const space = new TransformNode(root.name + ASSET_SPACE_SUFFIX, root.getScene());
  space.parent = root;
  // An asset 1.6 wide and 0.8 deep, wanted at 2.4 by 0.8, is stretched by 1.5, 1 and 1;
  // `defaultScale` then multiplies all three. Height ignores the wanted size.
  space.scaling.set(size.width / width, 1, size.depth / depth).scaleInPlace(asset.defaultScale);
  if (asset.placement.floor && height <= THICKEST_RUG_M) space.position.y = RUG_LIFT_M;
  return space;
}

function replacementMaterial(
  entity: WorldEntity,
  mesh: AbstractMesh,
  materials: MaterialLibrary,
): Material | undefined {
  const name = mesh.material?.name ?? '';
  if (name === DASHBOARD_MATERIAL) return materials.dashboard();
  // The order matters. The dashboard is the same for everyone and may go on a shared source, so it
  // is settled above; tint and title belong to one entity and must not reach an instance's source.
  if (mesh instanceof InstancedMesh) return undefined;
  const tint = textProperty(entity, 'color');
  if (tint !== undefined && TINTABLE_MATERIAL.test(name)) return materials.get(tint);
  if (!name.startsWith(DISPLAY_MATERIAL_PREFIX)) return undefined;
  const title = textProperty(entity, 'title') ?? entity.name;
  return titleMaterial(materials, title, textProperty(entity, 'subtitle') ?? DEFAULT_SUBTITLE);
}
