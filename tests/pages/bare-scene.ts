// The 3D engine without any of our code: lit boxes that cast shadows. The baseline of the office.
import '@babylonjs/core/Lights/Shadows/shadowGeneratorSceneComponent.js';
import { FreeCamera } from '@babylonjs/core/Cameras/freeCamera.js';
import { Engine } from '@babylonjs/core/Engines/engine.js';
import { DirectionalLight } from '@babylonjs/core/Lights/directionalLight.js';
import { ShadowGenerator } from '@babylonjs/core/Lights/Shadows/shadowGenerator.js';
import { PBRMaterial } from '@babylonjs/core/Materials/PBR/pbrMaterial.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { CreateBox } from '@babylonjs/core/Meshes/Builders/boxBuilder.js';
import { Scene } from '@babylonjs/core/scene.js';

const BOXES = { rows: 10, columns: 20 };

/**
 * Builds the whole scene at once but draws nothing until start is called, so a caller can reach
 * into the scene first. Each call adds its own canvas and engine, which close takes away again.
 */
export function openBareScene() {
  const canvas = document.body.appendChild(document.createElement('canvas'));
  canvas.style.cssText = 'position: fixed; inset: 0; width: 100vw; height: 100vh';
  const engine = new Engine(canvas, true, { stencil: true });
  const scene = new Scene(engine);
  new FreeCamera('camera', new Vector3(0, 30, -20), scene).setTarget(Vector3.Zero());
  const shadows = new ShadowGenerator(2048, new DirectionalLight('sun', new Vector3(1, -2, 1)));
  const shadowMap = shadows.getShadowMap();
  // Redraws the shadow map on every second frame only.
  if (shadowMap) shadowMap.refreshRate = 2;

  // One material is shared by all 200 boxes.
  const material = new PBRMaterial('paint', scene);
  for (let index = 0; index < BOXES.rows * BOXES.columns; index++) {
    const box = CreateBox('box', { size: 0.6 }, scene);
    // Fills rows of twenty, one unit apart: box 45 lands at x = 5 - 10 = -5 and z = 2 - 5 = -3.
    box.position.set((index % BOXES.columns) - 10, 0, Math.floor(index / BOXES.columns) - 5);
    box.material = material;
    box.receiveShadows = true;
    shadows.addShadowCaster(box);
  }
  return {
    scene,
    async start() {
      await scene.whenReadyAsync();
      engine.runRenderLoop(() => scene.render());
    },
    close() {
      // Disposing of the engine also ends its render loop and its scene, so the canvas is removed
      // last.
      engine.dispose();
      canvas.remove();
    },
  };
}
