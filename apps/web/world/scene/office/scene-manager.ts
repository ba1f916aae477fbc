import type { AbstractEngine } from '@babylonjs/core/Engines/abstractEngine.js';
import { Color3, Color4 } from '@babylonjs/core/Maths/math.color.js';
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import { Scene } from '@babylonjs/core/scene.js';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { isShown } from './mesh-tags.ts';

/** Owns the engine's one scene, which outlives the offices that are loaded into it. */
export class SceneManager {
  readonly scene: Scene;

  constructor(engine: AbstractEngine, world?: WorldDocument) {
    this.scene = new Scene(engine);
    this.scene.clearColor = new Color4(0.04, 0.05, 0.08, 1);
    this.scene.skipPointerMovePicking = true;
    considerOnlyShownMeshes(this.scene);
    if (world) this.applyWorld(world);
  }

  applyWorld(world: WorldDocument): void {
    this.scene.clearColor = Color3.FromHexString(world.environment.background).toColor4(1);
  }

  dispose(): void {
    this.scene.dispose();
  }
}

/**
 * The 3D engine examines each mesh at length before it asks whether it is shown at all, and most
 * are not: the sources of instances, merged furniture, the clothes behind a stand-in.
 */
function considerOnlyShownMeshes(scene: Scene): void {
  const shown = { data: [] as AbstractMesh[], length: 0 };
  scene.getActiveMeshCandidates = () => {
    shown.length = 0;
    for (const mesh of scene.meshes) {
      if (isShown(mesh) && mesh.subMeshes?.length) shown.data[shown.length++] = mesh;
    }
    shown.data.length = shown.length;
    return shown;
  };
}
