import type { AbstractEngine } from '@babylonjs/core/Engines/abstractEngine.js';
import { Color3, Color4 } from '@babylonjs/core/Maths/math.color.js';
import { Scene } from '@babylonjs/core/scene.js';
import type { WorldDocument } from '#world/model/world-document.ts';

/** Owns the engine's one scene, which outlives the offices that are loaded into it. */
export class SceneManager {
  readonly scene: Scene;

  constructor(engine: AbstractEngine, world?: WorldDocument) {
    this.scene = new Scene(engine);
    this.scene.clearColor = new Color4(0.04, 0.05, 0.08, 1);
    this.scene.skipPointerMovePicking = true;
    if (world) this.applyWorld(world);
  }

  applyWorld(world: WorldDocument): void {
    this.scene.clearColor = Color3.FromHexString(world.environment.background).toColor4(1);
  }

  dispose(): void {
    this.scene.dispose();
  }
}
