/*
 * Finds the furniture behind a mesh. The search climbs from the mesh to the nearest node tagged
 * with an entity id, then joins the entity in the document with its loaded instance; if either is
 * lacking, the answer is null.
 */
import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Node } from '@babylonjs/core/node.js';
import { usePreferences } from '#core/preferences/preferences.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { findById, isWallMounted } from '#rules/office/editing/entities.ts';
import type { Vec3, WorldDocument, WorldEntity } from '#rules/office/world-document.ts';
import type { LoadedEntities } from '#world/scene/office/entity-instance.ts';
import { tagsOf } from '#world/scene/office/mesh-tags.ts';

export interface WorldPiece {
  /** The entity's id. */
  id: string;
  assetId: string;
  name: string;
  position: Vec3;
  /** In degrees. */
  rotationY: number;
  floorId: string;
  /** On a wall, which decides where it faces. */
  isHung: boolean;
  root: TransformNode;
}

/** The piece of furniture that a mesh belongs to. */
export function findPiece(
  mesh: Node,
  world: WorldDocument,
  instances: LoadedEntities,
): WorldPiece | null {
  const id = entityIdOf(mesh);
  const entity = id && findById(world.entities, id);
  const root = id && instances.get(id)?.root;
  if (!entity || !root) return null;
  const { assetId, floorId, transform } = entity;
  // A copy, so that writing to the piece's position leaves the document as it is.
  const position = { ...transform.position };
  return {
    id,
    assetId,
    name: nameOf(entity),
    position,
    rotationY: transform.rotation.y,
    floorId,
    isHung: isWallMounted(entity),
    root,
  };
}

function entityIdOf(node: Node | null): string | undefined {
  // A node's own tag wins over that of its parents. Past the topmost node the climb ends with
  // undefined.
  return node ? (tagsOf(node).entityId ?? entityIdOf(node.parent)) : undefined;
}

function nameOf(entity: WorldEntity): string {
  const asset = assetRegistry.get(entity.assetId);
  const isArabic = usePreferences.getState().language === 'ar';
  // In Arabic, an asset without an Arabic name falls back to its usual one, and an entity without
  // a known asset to its own name.
  return (isArabic && asset?.nameAr) || asset?.name || entity.name;
}
