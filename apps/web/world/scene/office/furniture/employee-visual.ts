/*
 * Turns an entity into an animated avatar under a root node that carries the entity's id. The
 * recipe comes from the entity's properties, and the promise resolves only when the avatar is
 * ready. The returned `animate` and `dispose` hold on to that avatar, so the visual's owner has to
 * call `dispose` to free both it and the root.
 */
import { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { CharacterRecipe } from '#rules/avatar/recipe.ts';
import type { WorldEntity } from '#rules/office/world-document.ts';
import { CharacterAssembler } from '#world/avatar/assembler.ts';
import { characterRegistry } from '#world/avatar/registry.ts';
import type { MaterialLibrary } from '#world/scene/materials.ts';
import { type EntityVisual, textProperty } from '#world/scene/office/entity-instance.ts';
import { addTags } from '#world/scene/office/mesh-tags.ts';

const DEFAULT_PRESET = 'business';

/** A host figure that belongs to the office, dressed like anybody else. */
export async function createEmployeeVisual(
  entity: WorldEntity,
  scene: Scene,
  materials: MaterialLibrary,
): Promise<EntityVisual> {
  const avatar = new CharacterAssembler(scene, materials).assemble(entity.id, recipeOf(entity));
  const root = new TransformNode(entity.id, scene);
  avatar.root.parent = root;
  const dispose = () => {
    avatar.dispose();
    root.dispose();
  };
  // Until it is placed it would stand at the world's origin.
  root.setEnabled(false);
  // On failure the caller gets no visual to dispose, so avatar and root are freed here.
  try {
    await avatar.ready;
  } catch (failure) {
    dispose();
    throw failure;
  }
  root.setEnabled(true);
  for (const mesh of avatar.meshes) {
    mesh.isPickable = true;
    addTags(mesh, { entityId: entity.id });
  }
  const action = entity.properties.action === 'sit' ? 'sit' : 'idle';
  return {
    root,
    meshes: avatar.meshes,
    footprint: { width: 0.5, depth: 0.4 },
    // Having `animate` also keeps the figure out of the merged furniture batches.
    animate: (dt) => avatar.update(dt, action),
    dispose,
  };
}

function recipeOf(entity: WorldEntity): CharacterRecipe {
  const { appearance } = entity.properties;
  // A full appearance wins over a named preset.
  const recipe = appearance
    ? characterRegistry.validate(appearance)
    : characterRegistry.preset(textProperty(entity, 'appearancePreset') ?? DEFAULT_PRESET);
  // Spreading into a new object leaves the registry's recipe unchanged.
  return { ...recipe, avatarModel: recipe.avatarModel ?? 'legacy' };
}
