// The office's scene systems without the engine around them, for stills and for counting.
import { Camera } from '@babylonjs/core/Cameras/camera.js';
import { FreeCamera } from '@babylonjs/core/Cameras/freeCamera.js';
import { Engine } from '@babylonjs/core/Engines/engine.js';
import { SceneInstrumentation } from '@babylonjs/core/Instrumentation/sceneInstrumentation.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Language } from '#contracts/language.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import type { Triple } from '#world/scene/office/parts.ts';
import { SceneManager } from '#world/scene/office/scene-manager.ts';
import { createOfficeStage, type OfficeStage } from '#world/scene/testing/office-stage.ts';

/** From `eye`, or from the south-west without perspective, showing `half` metres up and down. */
export type View = ({ eye: Triple } | { half: number }) & {
  target: Triple;
  backdrop?: string;
  language?: Language;
  lighting?: WorldDocument['lighting'];
};

export interface Still {
  pngBase64: string;
  drawCalls: { colour: number; shadow: number };
}

declare global {
  interface Window {
    officeScene: { open(world: WorldDocument): Promise<void>; shoot(view: View): Promise<Still> };
  }
}

/**
 * Equal shares of x and z make the view diagonal, about 35 metres from the target. Without
 * perspective this distance does not change the scale; it just has to stay within the camera's
 * near and far limits.
 */
const OVERVIEW_OFFSET = new Vector3(-15.8, 27, -15.8);

const canvas = document.body.appendChild(document.createElement('canvas'));
canvas.style.cssText = 'width: 100vw; height: 100vh';
const engine = new Engine(canvas, true);
const manager = new SceneManager(engine);
const { scene } = manager;
const camera = new FreeCamera('still', Vector3.Zero(), scene);
const counters = new SceneInstrumentation(scene);
let shown: { world: WorldDocument; office: OfficeStage } | undefined;

async function open(world: WorldDocument): Promise<void> {
  // Every office is built into the same scene, so the earlier one has to go first or both would be
  // drawn.
  shown?.office.dispose();
  const office = createOfficeStage(scene, world);
  shown = { world, office };
  manager.applyWorld(world);
  office.geometry.build(world);
  office.lighting.configure('high', true, []);
  office.lighting.imageProcessing(true);
  // Furniture and surroundings load side by side, and warming waits for both. A caller has to
  // await `open` before `shoot`, because `shown` is set long before this.
  await Promise.all([office.furnish(), office.lighting.loadEnvironment()]);
  await office.lighting.warm();
}

async function shoot(view: View): Promise<Still> {
  if (!shown) throw new Error('No office is open');
  const { geometry, background, lighting } = shown.office;
  aim(view);
  // The geometry is built again only when `setLanguage` returns true, which spares the work for
  // pictures that need no change.
  if (geometry.setLanguage(view.language ?? 'en')) geometry.rebuild(shown.world);
  geometry.setCutaway('half' in view);
  geometry.setCeilingsVisible(false);
  background.setImmersive('eye' in view);
  background.apply(view.backdrop);
  // Lighting from the view holds for this picture; the next one without it goes back to the
  // document's own.
  lighting.apply(view.lighting ?? shown.world.lighting);
  // Comes after all the changes above, so that whatever they have brought is ready before the
  // calls are counted.
  await scene.whenReadyAsync(true);
  // Every second frame draws the shadow map as well.
  const calls = [drawFrame(), drawFrame()];
  // Works whichever of the two frames has the shadow: 210 and 130, in either order, give colour
  // 130 and shadow 80.
  const colour = Math.min(...calls);
  // Read with no wait after the last frame, because the browser may clear a WebGL canvas once it
  // has shown it, and the picture would be blank.
  const pngBase64 = canvas.toDataURL().replace(/^.*,/, '');
  return { pngBase64, drawCalls: { colour, shadow: Math.max(...calls) - colour } };
}

function aim(view: View): void {
  const target = new Vector3(...view.target);
  camera.minZ = 0.1;
  camera.maxZ = 200;
  camera.fov = 0.86;
  if ('eye' in view) {
    camera.mode = Camera.PERSPECTIVE_CAMERA;
    camera.position.set(...view.eye);
  } else {
    camera.mode = Camera.ORTHOGRAPHIC_CAMERA;
    camera.position = target.add(OVERVIEW_OFFSET);
    camera.orthoTop = view.half;
    camera.orthoBottom = -view.half;
    // The width follows the canvas, so nothing is stretched: a half of 10 at an aspect of 1.6
    // reaches 16 metres to either side.
    camera.orthoRight = view.half * engine.getAspectRatio(camera);
    camera.orthoLeft = -camera.orthoRight;
  }
  // Comes after the position, because the direction is worked out from where the camera stands at
  // the call.
  camera.setTarget(target);
}

/**
 * No render loop runs here, so frames are drawn by hand and the counter read afterwards belongs to
 * exactly this one.
 */
function drawFrame(): number {
  engine.beginFrame();
  scene.render();
  engine.endFrame();
  return counters.drawCallsCounter.current;
}

window.officeScene = { open, shoot };
