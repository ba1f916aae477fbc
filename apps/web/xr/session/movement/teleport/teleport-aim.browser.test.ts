/*
 * Aims the teleport arc in a furnished test office with a real scene, so that ray hits, surface
 * normals and the visible marks are checked together. Each test builds its own office, aims from a
 * fixed hand position and looks at both the answer and the names of the meshes left showing.
 */
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { expect, test } from 'vitest';
import { GridNavigator } from '#rules/office/navigation/grid-navigator.ts';
import { at } from '#rules/office/testing/fixtures.ts';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import { openTestOffice } from '#world/scene/testing/test-scene.ts';
import { TeleportAim } from './teleport-aim.ts';

async function aimInOffice() {
  const { scene, world, collision, geometry, furnish } = openTestOffice();
  geometry.build(world);
  await furnish();
  scene.render();
  // The cast suffices because aiming reads just the position and the floor of the player.
  const player = { position: at(0, -3), floorId: 'ground' } as ReturnType<XrWorldAccess['player']>;
  const aim = new TeleportAim(scene, {
    world: () => world,
    player: () => player,
    collision: () => collision,
    startOfWays: () => undefined,
    navigation: () => new GridNavigator(world, collision),
  });
  const shown = () =>
    scene.meshes
      .filter(({ name }) => name.startsWith('xr:teleport-'))
      .filter((mesh) => mesh.isEnabled() && mesh.isVisible)
      .map(({ name }) => name);
  return { aim, scene, shown };
}

const HAND = new Vector3(0, 1.4, -3);

test('the arc lands on the floor, and not in or behind what stands in its way', async () => {
  const { aim, shown } = await aimInOffice();
  const towards = (x: number, y: number, z: number) => aim.aim(HAND, new Vector3(x, y, z));

  expect(towards(-1, -1, 0)).toMatchObject({ ok: true, target: { y: 0, z: -3 } });
  // 26 dots and the ring; the sphere they are instanced from is invisible and so not counted.
  expect(shown()).toHaveLength(27);
  // Thrown straight up, the arc runs out of time about 0.84 m above the floor and meets nothing,
  // hence no ring.
  expect(towards(0, 1, 0)).toEqual({ ok: false, reason: 'not_ground' });
  expect(shown()).not.toContain('xr:teleport-ring');
  // The meeting room's glass front.
  expect(towards(1.5, 0.2, 3)).toEqual({ ok: false, reason: 'not_ground' });
  expect(aim.lastHit?.normalY).toBeCloseTo(0);

  aim.hide();
  expect([aim.aiming, aim.result, shown()]).toEqual([false, null, []]);
});

test('nothing of it stays in the scene', async () => {
  const { aim, scene } = await aimInOffice();
  aim.aim(HAND, Vector3.Down());
  aim.dispose();
  // Materials are listed as well as meshes, since they are not removed along with the mesh that
  // uses them.
  const named = [...scene.meshes, ...scene.materials].map(({ name }) => name);
  expect(named.filter((name) => name.startsWith('xr:'))).toEqual([]);
});
