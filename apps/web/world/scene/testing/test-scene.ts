import { FreeCamera } from '@babylonjs/core/Cameras/freeCamera.js';
import { Engine } from '@babylonjs/core/Engines/engine.js';
import { NullEngine } from '@babylonjs/core/Engines/nullEngine.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { Logger } from '@babylonjs/core/Misc/logger.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { onTestFinished } from 'vitest';
import { createTestOffice } from '#rules/office/test-office.ts';
import { anEntity, posed } from '#rules/office/testing/fixtures.ts';
import type { Vec3, WorldDocument, WorldEntity } from '#rules/office/world-document.ts';
import { SceneManager } from '#world/scene/office/scene-manager.ts';
import { createOfficeStage } from './office-stage.ts';

/** A WebGL context is slow to get without a graphics card: only tests that load or draw take one. */
type Graphics = 'none' | 'webgl';

/** A tiny scene, seen from above the test office, that ends with the running test. */
export function createTestScene(graphics: Graphics = 'none'): Scene {
  Logger.LogLevels = Logger.WarningLogLevel | Logger.ErrorLogLevel;
  const engine =
    graphics === 'webgl'
      ? new Engine(document.createElement('canvas'), false, { loseContextOnDispose: true })
      : new NullEngine();
  engine.setSize(96, 64);
  const { scene } = new SceneManager(engine);
  new FreeCamera('camera', new Vector3(0, 12, -12), scene).setTarget(Vector3.Zero());
  onTestFinished(() => engine.dispose());
  return scene;
}

export function openTestOffice(fields: Partial<WorldDocument> = {}, graphics?: Graphics) {
  const scene = createTestScene(graphics);
  const world = createTestOffice(fields);
  return { scene, world, ...createOfficeStage(scene, world) };
}

/** A chair that no catalogue knows, unless `fields` say otherwise. */
export function testEntity(id: string, fields: Partial<WorldEntity & Vec3> = {}): WorldEntity {
  const { x = 0, y = 0, z = 0, ...rest } = fields;
  return anEntity(id, {
    entityType: 'seat',
    assetId: 'unlisted',
    transform: posed({ x, y, z }),
    ...rest,
  });
}
