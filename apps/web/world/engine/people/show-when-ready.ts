/*
 * Hangs a visual on its parent at once but enables it only after its own loading and the warm-up
 * of its materials; a failure in either is logged and leaves it disabled.
 */
import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import { logger } from '#core/kit/logger.ts';
import type { CharacterVisual } from '#world/avatar/character-visual.ts';
import { warmUpMaterials } from '#world/scene/play/streaming/shader-warm-up.ts';

/** Hidden until its shaders are compiled, so that nobody's arrival stalls a frame. */
export async function showWhenReady(visual: CharacterVisual, parent: TransformNode): Promise<void> {
  visual.root.parent = parent;
  visual.root.setEnabled(false);
  try {
    await visual.ready;
    // The parent may be disposed during either wait, so it is asked again after each.
    if (!parent.isDisposed()) await warmUpMaterials(visual.meshes);
    if (!parent.isDisposed()) visual.root.setEnabled(true);
  } catch (failure) {
    if (!parent.isDisposed()) logger.warn(`The avatar of ${parent.name} stays hidden`, failure);
  }
}
