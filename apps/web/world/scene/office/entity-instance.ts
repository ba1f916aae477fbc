import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { WorldEntity } from '#rules/office/world-document.ts';

/** Metres, before the entity's scale. */
export interface PieceSize {
  width: number;
  depth: number;
}

/** How one placed object appears in the scene. */
export interface EntityVisual {
  /** Named after the entity; everything of it hangs below. */
  root: TransformNode;
  meshes: readonly AbstractMesh[];
  footprint: PieceSize;
  animate?(dt: number): void;
  /** Present where disposing the root is not enough. */
  dispose?(): void;
}

export interface EntityInstance extends EntityVisual {
  definition: WorldEntity;
  /** 0 for the full model, k for the asset's k-th lighter one. */
  lod: number;
}

/** By entity id, in the order of loading. */
export type LoadedEntities = ReadonlyMap<string, EntityInstance>;

export function disposeVisual(visual: EntityVisual): void {
  if (visual.dispose) visual.dispose();
  else visual.root.dispose();
}

export function textProperty(entity: WorldEntity, key: string): string | undefined {
  const value = entity.properties[key];
  return typeof value === 'string' ? value : undefined;
}
