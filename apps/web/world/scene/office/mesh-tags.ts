import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import type { Node } from '@babylonjs/core/node.js';

/** What the office writes into `metadata`; picking, the builder and the shadows go by it. */
export interface MeshTags {
  entityId?: string;
  wallId?: string;
  roomId?: string;
  /** On the surface that people walk on, outside rooms. */
  floorId?: string;
  /** Decoration that is no part of the document. */
  prop?: boolean;
  contactShadow?: boolean;
  /** Stays out of the sun's shadow map. */
  shadowless?: boolean;
  avatarModel?: unknown;
}

/** The name of a screen's picture surface ends so, in models and in built furniture alike. */
export const DISPLAY_MESH_SUFFIX = ':display';

/** Materials whose name begins so show an object's own title. */
export const DISPLAY_MATERIAL_PREFIX = 'display:';

/** The node between an entity's root and its model, which brings the model to its size. */
export const ASSET_SPACE_SUFFIX = ':asset-space';

/** The `layerMask` of a mesh that no camera draws but that can be picked. */
export const NOT_DRAWN = 0;

/** Cheap to ask, unlike what the 3D engine examines before it comes to these. */
export function isShown(mesh: AbstractMesh): boolean {
  return mesh.isEnabled() && mesh.layerMask !== NOT_DRAWN && mesh.isVisible;
}

const NO_TAGS: Readonly<MeshTags> = {};

export function tagsOf(node: Node | null | undefined): Readonly<MeshTags> {
  return node?.metadata ?? NO_TAGS;
}

/** Copies share their original's metadata, so it is replaced, never changed. */
export function addTags(node: Node, tags: MeshTags): void {
  node.metadata = { ...tagsOf(node), ...tags };
}

/** For a mesh that shows only through its instances. As a caster it would stretch the shadow map. */
export function hideSource(mesh: AbstractMesh): void {
  mesh.isVisible = false;
  mesh.isPickable = false;
  addTags(mesh, { shadowless: true });
}
