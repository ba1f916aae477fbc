/*
 * Builds small offices in a Babylon scene and reads the result back from meshes, materials,
 * colliders and doors. `openTestOffice` hands out the world document together with the parts that
 * work on it, and the architecture follows when a test calls `geometry.build`. Settings such as
 * the language, the cutaway and the viewed floor are changed before as well as after that call,
 * because they have to outlast a rebuild and reach floors that are completed later.
 */
import { Ray } from '@babylonjs/core/Culling/ray.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { afterEach, expect, test, vi } from 'vitest';
import { at, aWall, bareOffice } from '#rules/office/testing/fixtures.ts';
import { openTestOffice } from '#world/scene/testing/test-scene.ts';
import { drawnMeshOf } from './furniture/model-visual.ts';
import { tagsOf } from './mesh-tags.ts';

// One test stops the clock of `performance.now`; without this, the tests after it would run with
// time standing still.
afterEach(() => {
  vi.restoreAllMocks();
});

/** Runs along z, where a wrong sign in a wall's angle would show. */
const WALL = aWall({
  start: at(2, -3),
  end: at(2, 3),
  thickness: 0.2,
  doors: [
    { id: 'first', offset: 1, width: 1, height: 2.2 },
    { id: 'second', offset: 3, width: 1, height: 2.2 },
  ],
});

function officeWithWall() {
  const office = openTestOffice(bareOffice({ walls: [WALL] }));
  office.geometry.build(office.world);
  return office;
}

/**
 * `isEnabled` asks the parents too, so a mesh under a hidden storey is left out even when its own
 * flag is on.
 */
function namesLike(scene: Scene, pattern: RegExp): string[] {
  return scene.meshes
    .filter((mesh) => pattern.test(mesh.name) && mesh.isEnabled())
    .map(({ name }) => name);
}

test('a wall stands where it blocks, with its trim', () => {
  const { scene, collision } = officeWithWall();
  // A missing node gives two undefined corners, which fail the comparison instead of throwing.
  const corners = (name: string) => {
    const bounds = scene.getNodeByName(name)?.getHierarchyBoundingVectors();
    return [bounds?.min, bounds?.max].map((corner) => corner?.asArray());
  };
  const near = (values: number[]) => values.map((value) => expect.closeTo(value));
  expect(corners('wall')).toEqual([near([1.9, 0, -3]), near([2.1, 2.8, 3])]);
  expect(corners('ground-trim:base')).toEqual([near([1.8825, 0.02, -3]), near([2.1175, 0.12, 3])]);
  // At a height of 0.05 the ray meets the base trim's range of 0.02 to 0.12, so whatever it hits
  // first must lead back to the wall's id.
  const hit = scene.pickWithRay(new Ray(new Vector3(0, 0.05, 2), Vector3.Right()));
  expect(tagsOf(hit?.pickedMesh).wallId).toBe('wall');
  // Door offsets count to the middle of the opening: 1 and 3 from a start at z = -3 give gaps
  // around -2 and 0. The last argument lets closed doors pass as free.
  const passable = [-2.8, -2, -1, 0, 2].map((z) =>
    collision.isFree(at(2, z), 'ground', 0.32, true),
  );
  expect(passable).toEqual([false, true, false, true, false]);
});

test('an oak wall longer than any floor, as a file may bring one, does not grow without end', () => {
  const verticesFor = (length: number) => {
    const walls = [aWall({ material: 'oak', end: at(length, 0) })];
    const { scene, world, geometry } = openTestOffice(bareOffice({ walls }));
    geometry.build(world);
    return scene.meshes.reduce((sum, mesh) => sum + mesh.getTotalVertices(), 0);
  };
  // Equal totals at twice the length show that the number of vertices has reached its ceiling by
  // 500.
  expect(verticesFor(1000)).toBe(verticesFor(500));
});

test("the builder's grid goes along to another floor", () => {
  const floors = bareOffice().floors.flatMap((floor) => [
    floor,
    { ...floor, id: 'loft', elevation: 4 },
  ]);
  const buildings = [{ id: 'house', name: 'House', floorIds: ['ground', 'loft'] }];
  const { scene, world, geometry } = openTestOffice(bareOffice({ floors, buildings }));
  const gridHeight = () => scene.getMeshByName('builder-grid')?.getBoundingInfo().minimum.y;
  geometry.build(world);
  geometry.setGrid(true, world, 0.5);
  // The grid was laid before the floor changed, so `setViewedFloor` has to lay it again: 4 for the
  // loft plus 0.075 above its floor.
  geometry.setViewedFloor('loft');
  expect(gridHeight()).toBeCloseTo(4.075);

  geometry.setGrid(false, world, 0.5);
  // A grid that was switched off must not come back with the next change of floor.
  geometry.setViewedFloor('ground');
  expect(gridHeight()).toBeUndefined();
});

test('thirty walls with their doors cost no more draw calls than one', () => {
  const { scene, world, geometry } = officeWithWall();
  // Meshes that are drawn through the same mesh fall together in the set and count once.
  const drawCalls = () =>
    new Set(scene.meshes.filter((mesh) => mesh.isVisible && mesh.isEnabled()).map(drawnMeshOf))
      .size;
  const forOne = drawCalls();
  geometry.rebuild({
    ...world,
    walls: Array.from({ length: 30 }, (_, index) => ({ ...WALL, id: `wall-${index}` })),
  });
  expect(drawCalls()).toBe(forOne);
});

test('a door slides towards the end of its wall and stops blocking when mostly open', () => {
  const { doors, collision } = officeWithWall();
  const person = [{ position: at(0, -3), floorId: 'ground' }];
  let frames = 0;
  // The limit ends the loop for a door that never opens; `frames` is then 61 and the next line
  // fails instead of the test hanging.
  while (!collision.isFree(at(2, -2), 'ground') && frames++ < 60)
    doors.update(1 / 60, person, false);
  expect(frames).toBe(14);
  doors.update(0, person, true);
  // The first door moved by its width, from -2 to -1, towards the wall's end at z = 3. The second
  // is too far from the person and stays at 0.
  expect(doors.doors.map(({ mesh }) => mesh.position.z)).toEqual([-1, 0]);
});

test('the live world and a hand hold a door open, but nothing holds it shut', () => {
  const { doors } = officeWithWall();
  const openAfter = (floorId: string) => {
    doors.update(0, [{ position: at(0, -3), floorId }], true);
    return doors.doors.filter(({ progress }) => progress === 1).map(({ id }) => id);
  };
  expect(openAfter('upper')).toEqual([]);
  // The shared state says that the first door is shut, yet the person standing near opens it; the
  // second opens on the shared word alone.
  doors.sharedState = new Map(Object.entries({ first: false, second: true }));
  expect(openAfter('ground')).toEqual(['first', 'second']);
  doors.sharedState = null;
  expect(doors.nearest(at(2, 0), 'ground')?.id).toBe('first');
  doors.open('second');
  expect(openAfter('upper')).toEqual(['second']);
  // A fresh spy still calls the real clock, so the argument is the present time. From then on the
  // clock stands six seconds later, when the hand's hold has run out.
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 6000);
  expect(openAfter('upper')).toEqual([]);
});

test('a shaped floor is fenced at its outline and has rims at its outer corners only', () => {
  const { scene, world, geometry, collision } = officeWithWall();
  // Together an L: x from -4 to 4 for z below 0, and x from -4 to 0 above it. Its outline has six
  // sides and six corners, of which the one at (0, 0) points inwards, hence six rims and five
  // corner pieces.
  const areas = [
    { x: 0, z: -2, width: 8, depth: 4 },
    { x: -2, z: 2, width: 4, depth: 4 },
  ];
  const shaped = (edge: 'grass' | 'none') => ({
    ...world,
    walls: [],
    floors: world.floors.map((floor) => ({ ...floor, shape: { areas, edge } })),
  });
  geometry.rebuild(shaped('grass'));
  expect([namesLike(scene, /rim-\d$/).length, namesLike(scene, /corner-\d$/).length]).toEqual([
    6, 5,
  ]);
  geometry.rebuild(shaped('none'));
  expect([namesLike(scene, /rim/), collision.colliders.size]).toEqual([[], 6]);
  // (-2, 0) lies on the seam between the two areas and is open; (2, 0) lies on the outline.
  expect([collision.isFree(at(-2, 0), 'ground'), collision.isFree(at(2, 0), 'ground')]).toEqual([
    true,
    false,
  ]);
});

test('the cutaway lowers solid front walls only, also those of a room without walls', () => {
  const { world, geometry } = openTestOffice({ walls: [] });
  const heights = () => geometry.structures.map(({ root }) => root.scaling.y);
  geometry.build(world);
  // No walls are in the document, so these four were derived from the enclosed room, and one of
  // them faces the camera.
  expect(heights()).toEqual([0.32, 1, 1, 1]);
  geometry.setCutaway(false);
  geometry.rebuild(world);
  expect(heights()).toEqual([1, 1, 1, 1]);
});

test('signs follow the language, and outlines the person before the office', () => {
  const { scene, world, geometry } = openTestOffice({ metadata: { zoneOutlines: true } });
  expect([geometry.setLanguage('en'), geometry.setLanguage('ar')]).toEqual([false, true]);
  // An empty Arabic name makes the open room fall back to its English one.
  geometry.build({
    ...world,
    rooms: world.rooms.map((room) => (room.enclosed ? room : { ...room, nameAr: '' })),
  });
  expect(scene.getMeshByName('meeting-name')?.material?.name).toBe(
    'meeting-name:3.50:قاعة اجتماعات',
  );
  expect(scene.getMeshByName('open-area-sign')?.material?.name).toBe('open-area-label:Open area');
  expect(namesLike(scene, /-outline$/)).toHaveLength(2);
  geometry.setZoneOutlines('hide');
  expect(namesLike(scene, /-outline$/)).toEqual([]);

  geometry.setLanguage('en');
  geometry.rebuild(world);
  // The Arabic sign has lost its last mesh in the rebuild, so its material must be gone as well.
  const signs = scene.materials.filter(({ name }) => name.startsWith('meeting-name:'));
  expect(signs.map(({ name }) => name)).toEqual(['meeting-name:3.30:Meeting Room']);
});

test('only the viewed storey shows, with its doors and its furniture', async () => {
  const office = openTestOffice();
  const { scene, world, geometry, entities } = office;
  // The copies are made before `push` adds them. Rooms, walls and furniture keep their old floor,
  // which leaves the upper one with a slab and a floor.
  world.floors.push(...world.floors.map((floor) => ({ ...floor, id: 'upper', elevation: 4 })));
  geometry.setViewedFloor('upper');
  entities.viewedFloorId = 'upper';
  geometry.build(world);
  await entities.reconcile(world.entities);
  const shown = scene.meshes.filter((mesh) => mesh.isEnabled() && mesh.isVisible);
  expect(shown.map(({ name }) => name)).toEqual(['upper-slab', 'upper-floor']);

  // The lookup finds disabled meshes too, so null means that the sign was not built at all, rather
  // than hidden.
  const hasSign = () => scene.getMeshByName('meeting-name') !== null;
  expect(hasSign()).toBe(false);
  geometry.setViewedFloor('ground');
  expect(hasSign()).toBe(true);
});
