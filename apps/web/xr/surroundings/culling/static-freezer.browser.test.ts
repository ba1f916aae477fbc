/*
 * Runs the freezer against a furnished office and follows one life of its frozen meshes. The
 * helper renders first, so that world matrices are current, and then moves the clock one check
 * interval on. The count of frozen meshes must rise once things have stood still, drop when a desk
 * or chair moves, and reach zero in build mode.
 */
import { expect, test } from 'vitest';
import { findById } from '#rules/office/editing/entities.ts';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import { tagsOf } from '#world/scene/office/mesh-tags.ts';
import { openTestOffice } from '#world/scene/testing/test-scene.ts';
import { StaticFreezer } from './static-freezer.ts';

test('furniture that stands still is frozen, and thaws when it moves or is built with', async () => {
  const { scene, world, entities, furnish } = openTestOffice();
  await furnish();
  let isBuilding = false;
  const access = {
    world: () => world as ReturnType<XrWorldAccess['world']>,
    build: { active: () => isBuilding },
  };
  const freezer = new StaticFreezer(scene, access);
  let now = 0;
  const check = () => {
    scene.render();
    now += 400;
    freezer.update(now);
    return freezer.frozenCount;
  };
  const meshes = scene.meshes.filter((mesh) => tagsOf(mesh).entityId && mesh.isEnabled());
  // The first check only notes where each mesh stands, the second counts one quiet check and the
  // third reaches two, which freezes.
  expect([check(), check(), check()]).toEqual([0, 0, meshes.length]);
  expect(meshes.length).toBeGreaterThan(10);

  const desk = findById(world.entities, 'desk-1');
  const ofDesk = meshes.filter((mesh) => tagsOf(mesh).entityId === 'desk-1');
  if (desk) desk.transform.position.x += 1;
  entities.sync('desk-1');
  expect(check()).toBe(meshes.length - ofDesk.length);
  expect(ofDesk.some((mesh) => mesh.isWorldMatrixFrozen)).toBe(false);
  // Thawing forgot the desk's count, so it needs the same three checks again.
  expect([check(), check(), check()].at(-1)).toBe(meshes.length);

  // Whatever turns a chair without asking the document.
  const chair = entities.entities.get('chair-1')?.root;
  if (chair) chair.rotation.y = 1;
  expect(check()).toBeLessThan(meshes.length);

  isBuilding = true;
  // The clock has not moved on, which shows that thawing does not wait for the next check.
  freezer.update(now);
  expect(freezer.frozenCount).toBe(0);
});
