/*
 * Sets up a real panel manager in a test scene and plays pointer events into it. A test registers
 * its panels here, lets time pass with frames, and aims at a region by name or at a point in the
 * room. Each event goes from the eyes through a ray and a scene pick to the manager, which can ask
 * for the same ray by pointer id.
 */
import '@babylonjs/core/Culling/ray.js';
import { Ray } from '@babylonjs/core/Culling/ray.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { onTestFinished } from 'vitest';
import { createTestScene } from '#world/scene/testing/test-scene.ts';
import { PanelManager } from '#xr/panels/manager/panel-manager.ts';
import type { XrPanel } from '#xr/panels/panel.ts';
import type { PointerRay } from '#xr/panels/wearer.ts';
import { testPanelContext } from './on-canvas.ts';

/** In the middle of the room, looking along z. */
export const TEST_HEAD = { position: { x: 0, y: 1.6, z: 0 }, forward: { x: 0, y: 0, z: 1 } };
/**
 * The same place as the position in TEST_HEAD; the two have to stay equal.
 */
const EYES = new Vector3(0, 1.6, 0);
const FRAME_S = 1 / 72;

type PointerAction = 'move' | 'down' | 'up';

/** Panels in an empty scene, with pointers that shine out of the wearer's eyes. */
export function panelsInRoom(views: readonly XrPanel[], context = testPanelContext()) {
  const scene = createTestScene();
  const rays = new Map<number, PointerRay>();
  const manager = new PanelManager(scene, context, (pointer) => rays.get(pointer));
  for (const view of views) manager.register(view);
  // Ties the clean-up to the running test, so this function has to be called from within one.
  onTestFinished(() => manager.dispose());

  function point(at: Vector3, action: PointerAction, pointerId: number): void {
    const direction = at.subtract(EYES).normalize();
    // Stored before the event is sent, since the manager looks the ray up by its pointer.
    rays.set(pointerId, { origin: EYES, direction });
    // Brings the world matrices up to date; the pick would otherwise meet panels where they last
    // stood.
    scene.render();
    // Goes 10 m far and meets pickable meshes, which leaves out hover layers and panels that are
    // not interactive.
    const pick = scene.pickWithRay(new Ray(EYES, direction, 10), (mesh) => mesh.isPickable);
    if (!pick) throw new Error('The scene cannot be picked.');
    const event = { pointerId };
    if (action === 'move') scene.simulatePointerMove(pick, event);
    else if (action === 'down') scene.simulatePointerDown(pick, event);
    else scene.simulatePointerUp(pick, event);
  }

  return {
    scene,
    manager,
    // Runs the manager's clock without rendering; 72 frames make one second.
    frames(count: number): void {
      for (let frame = 0; frame < count; frame++) manager.update(FRAME_S, EYES);
    },
    point,
    /** At a region of a panel, in its middle or some canvas pixels below it. */
    pointAt(
      panel: string,
      region: string,
      action: PointerAction,
      { below = 0, pointerId = 1 } = {},
    ) {
      const center = manager.hitCenter(panel, region);
      const height = manager.view(panel)?.height ?? 1;
      // Turns canvas pixels into a share of the height: 78 below on a panel of 780 adds 0.1 to v.
      const at = center && manager.surfacePoint(panel, center.u, center.v + below / height);
      if (!at) throw new Error(`Nothing to point at: ${region} on ${panel}`);
      point(at, action, pointerId);
    },
  };
}
