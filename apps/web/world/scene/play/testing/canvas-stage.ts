import { Engine } from '@babylonjs/core/Engines/engine.js';
import { Matrix, Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { Logger } from '@babylonjs/core/Misc/logger.js';
import { onTestFinished } from 'vitest';
import { DEFAULT_PREFERENCES } from '#core/preferences/preferences.ts';
import { createTestOffice, TEST_OFFICE } from '#rules/office/test-office.ts';
import { SceneManager } from '#world/scene/office/scene-manager.ts';
import { WorkplaceCamera } from '#world/scene/play/camera/workplace-camera.ts';
import type { PagePoint } from '#world/scene/play/pointer.ts';
import { createOfficeStage } from '#world/scene/testing/office-stage.ts';
import { Mouse } from './mouse.ts';

/** Off the page's corner, so that page and canvas coordinates differ. */
const PLACE = { left: 30, top: 20, width: 800, height: 600 };

/** The test office on a canvas in the page, with camera and mouse. Nothing is drawn. */
export function openCanvasStage() {
  Logger.LogLevels = Logger.WarningLogLevel | Logger.ErrorLogLevel;
  const canvas = document.body.appendChild(document.createElement('canvas'));
  canvas.style.position = 'fixed';
  for (const [side, pixels] of Object.entries(PLACE)) canvas.style.setProperty(side, `${pixels}px`);
  const engine = new Engine(canvas, false, { loseContextOnDispose: true });
  engine.setHardwareScalingLevel(2);
  const { scene } = new SceneManager(engine);
  const world = createTestOffice();
  const stage = createOfficeStage(scene, world);
  const camera = new WorkplaceCamera(scene, canvas, DEFAULT_PREFERENCES, stage.collision);
  onTestFinished(() => {
    camera.dispose();
    stage.dispose();
    engine.dispose();
    canvas.remove();
  });

  /** What a frame would bring up to date, for a player who stands in the middle of the floor. */
  function settle(): void {
    camera.update(10, { x: 0, y: 0, z: 0 }, TEST_OFFICE.floorId);
    scene.updateTransformMatrix(true);
    for (const mesh of scene.meshes) mesh.computeWorldMatrix(true);
  }

  function pixelOf(x: number, z: number, y = 0): PagePoint {
    const viewport = camera.camera.viewport.toGlobal(PLACE.width, PLACE.height);
    const view = scene.getTransformMatrix();
    const pixel = Vector3.Project(new Vector3(x, y, z), Matrix.Identity(), view, viewport);
    return { clientX: pixel.x + PLACE.left, clientY: pixel.y + PLACE.top };
  }

  settle();
  const mouse = new Mouse(canvas);
  return { ...stage, engine, scene, canvas, world, camera, mouse, settle, pixelOf };
}
