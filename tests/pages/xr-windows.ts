// Headset windows as the wearer sees them, one button under a pointer. In the address: "theme".
import '@babylonjs/core/Culling/ray.js';
import { FreeCamera } from '@babylonjs/core/Cameras/freeCamera.js';
import { Ray } from '@babylonjs/core/Culling/ray.js';
import { Engine } from '@babylonjs/core/Engines/engine.js';
import { Color4 } from '@babylonjs/core/Maths/math.color.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { Scene } from '@babylonjs/core/scene.js';
import { xrStore } from '#world/state/xr-store.ts';
import { PanelManager } from '#xr/panels/manager/panel-manager.ts';
import { loadXrFonts } from '#xr/panels/panel-fonts.ts';
import { testPanelContext } from '#xr/panels/testing/on-canvas.ts';
import { WIDGET_PANELS } from '#xr/panels/testing/widget-panels.ts';
import { WindowManager } from '#xr/panels/windows/window-manager.ts';

/**
 * The windows are placed from this head and seen from EYES, so the two positions must stay the
 * same.
 */
const HEAD = { position: { x: 0, y: 1.6, z: 0 }, forward: { x: 0, y: 0, z: 1 } };
const EYES = new Vector3(0, 1.6, 0);
const FRAME_S = 1 / 30;

const theme = new URLSearchParams(location.search).get('theme') === 'day' ? 'day' : 'night';
xrStore.getState().setPreferences({ theme });
await loadXrFonts();

const context = testPanelContext();
const canvas = document.body.appendChild(document.createElement('canvas'));
canvas.style.cssText = 'display:block;width:100vw;height:100vh';
const engine = new Engine(canvas, true);
engine.resize();
const scene = new Scene(engine);
scene.clearColor = Color4.FromHexString('#8a948fff');
const camera = new FreeCamera('eyes', EYES, scene);
// Looks a little down and 0.35 to one side, mirrored for a language that runs from right to left.
camera.setTarget(new Vector3(context.rtl ? -0.35 : 0.35, 1.4, 1));
camera.fov = 1.15;
camera.minZ = 0.05;

const panels = new PanelManager(scene, context, () => undefined);
for (const panel of WIDGET_PANELS) panels.register(panel);
const windows = new WindowManager(
  panels,
  () => context.rtl,
  () => context.t('people'),
);
windows.open('list', HEAD);
windows.open('widgets', HEAD);

/**
 * Time moves in fixed steps rather than by the clock, so 12 frames are 0.4 seconds to the panels
 * however slowly the machine draws.
 */
function frames(count: number): void {
  for (let frame = 0; frame < count; frame++) {
    panels.update(FRAME_S, EYES);
    scene.render();
  }
}

// The windows need frames behind them before a button can be looked up on their surface.
frames(12);
/**
 * hitCenter gives the button's middle in surface coordinates, and surfacePoint turns that into a
 * point in the scene. If the button is not found, no pointer is sent and the picture is drawn
 * without one.
 */
const button = panels.hitCenter('widgets', 'primary');
const target = button && panels.surfacePoint('widgets', button.u, button.v);
if (target) {
  // The direction is normalised, so 5 is the reach of the ray in scene units.
  const pick = scene.pickWithRay(new Ray(EYES, target.subtract(EYES).normalize(), 5));
  if (pick) scene.simulatePointerMove(pick, { pointerId: 1 });
}
// Gives the panels another 0.4 seconds to show the pointer's effect before the page is marked as
// drawn.
frames(12);
document.body.dataset.drawn = 'true';
// Keeps the picture on screen without updating the panels, which therefore stay as they were.
engine.runRenderLoop(() => scene.render());
