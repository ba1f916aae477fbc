/*
 * Runs `LocalPlayer` frame by frame in a test scene with a real `CollisionWorld`, and checks where
 * it ends up, which way it faces and which animation state it has. `enter` puts a player on the
 * test floor, and its `hold` calls `update` with unchanging keys for a number of simulated
 * seconds. The tests add colliders, routes or a seat between such stretches, so velocity, route
 * and the way back from a seat carry over from one stretch to the next. No look is put on, so the
 * player runs without a visual.
 */
import { expect, test } from 'vitest';
import { planarDistance } from '#rules/office/geometry/plane.ts';
import { GridNavigator } from '#rules/office/navigation/grid-navigator.ts';
import { CollisionWorld } from '#rules/office/space/collision-world.ts';
import { setEntityColliders } from '#rules/office/space/entity-colliders.ts';
import { doorFootprint, wallColliders } from '#rules/office/space/wall-layout.ts';
import { createTestOffice, TEST_OFFICE } from '#rules/office/test-office.ts';
import { MaterialLibrary } from '#world/scene/materials.ts';
import { createTestScene } from '#world/scene/testing/test-scene.ts';
import { LocalPlayer } from './local-player.ts';

const { floorId } = TEST_OFFICE;
/**
 * Sine and cosine are both about -0.707 here, so forward turns into the direction (0.707, 0.707),
 * a heading of 45 degrees. Right becomes (0.707, -0.707), or 135 degrees, and forward with left
 * adds up to straight along +z, or 0.
 */
const ISOMETRIC_YAW = 1.25 * Math.PI;
const at = (x: number, z: number) => ({ x, y: 0, z });
const keys = (x = 0, z = 0, running = false) => ({ axis: () => ({ x, z }), running });

function enter(position = at(0, 0)) {
  const scene = createTestScene();
  const collisions = new CollisionWorld();
  const player = new LocalPlayer(scene, new MaterialLibrary(scene), collisions);
  player.teleport(position, floorId);
  // `seconds * fps` is the number of frames: 0.1 seconds at 60 fps makes 6 updates of 1/60 s each.
  const hold = (input: ReturnType<typeof keys>, seconds: number, fps = 60) => {
    for (let frame = 0; frame < seconds * fps; frame++) {
      player.update(1 / fps, input, ISOMETRIC_YAW, false);
    }
  };
  return { scene, collisions, player, hold };
}

test.each([
  { held: 'forward', input: keys(0, 1), heading: 45, speed: 4.5, state: 'walk' },
  { held: 'right', input: keys(1, 0), heading: 135, speed: 4.5, state: 'walk' },
  {
    held: 'forward, left and Shift',
    input: keys(-1, 1, true),
    heading: 0,
    speed: 6.8,
    state: 'run',
  },
  { held: 'only Shift', input: keys(0, 0, true), heading: 0, speed: 0, state: 'idle' },
])('holding $held heads $heading° at $speed m/s', ({ input, heading, speed, state }) => {
  const { player, hold } = enter();
  // Velocity eases towards its goal, so the first second is for getting up to speed and only the
  // next one is measured.
  hold(input, 1);
  const before = player.position;
  hold(input, 1);

  const angle = (heading * Math.PI) / 180;
  expect(player.position.x - before.x).toBeCloseTo(Math.sin(angle) * speed);
  expect(player.position.z - before.z).toBeCloseTo(Math.cos(angle) * speed);
  expect(player.root.rotation.y).toBeCloseTo(angle);
  expect(player.stateMachine.state).toBe(state);
});

test('walking at a slant into a wall slides along it, and letting go comes to rest', () => {
  const { player, collisions, hold } = enter();
  collisions.add({
    id: 'wall',
    floorId,
    enabled: true,
    x: 0,
    z: 1,
    width: 20,
    depth: 0.2,
    rotation: 0,
  });
  hold(keys(0, 1), 1);
  // At 45 degrees, 4.5 m/s gives about 3.18 m/s along x, less a little for starting up. A walker
  // who stuck to the wall would not get this far.
  expect(player.position.x).toBeGreaterThan(2.9);
  // The wall's near face is at 1 - 0.2 / 2 = 0.9, so at least 0.32 m stays free between it and the
  // player's centre.
  expect(player.position.z).toBeLessThanOrEqual(0.58);

  hold(keys(), 1);
  // The velocity is exactly zero because easing is cut off below `RESTING_SPEED`.
  expect(player).toMatchObject({ moving: false, velocity: { x: 0, z: 0 } });
});

// At 20 fps a runner covers 6.8 / 20 = 0.34 m per frame, more than the 0.22 m within which a route
// point counts as reached, so a frame can step past a point.
test.each([
  { fps: 20, running: false },
  { fps: 20, running: true },
  { fps: 60, running: true },
  { fps: 144, running: false },
])('a route leads through the door and around the table: %o', ({ fps, running }) => {
  const world = createTestOffice();
  const { player, collisions, hold } = enter(at(-4, 3));
  for (const wall of world.walls) {
    for (const collider of wallColliders(wall)) collisions.add(collider);
    for (const door of wall.doors) {
      collisions.add({
        ...doorFootprint(wall, door),
        id: door.id,
        floorId,
        door: true,
        enabled: false,
      });
    }
  }
  for (const entity of world.entities) setEntityColliders(collisions, entity, 0);
  const target = at(1.25, 3.75);

  // The route is planned once walls, doors and furniture are in, from the same collisions that the
  // player then moves against.
  player.navigate(new GridNavigator(world, collisions).path(player.position, target, floorId));
  hold(keys(0, 0, running), 8, fps);

  expect(player.navigating).toBe(false);
  // A route ends within 0.22 m of its last point, and the player still coasts while the velocity
  // eases out.
  expect(planarDistance(player.position, target)).toBeLessThan(0.35);
});

test('a key ends the route, and so does what stays in the way', () => {
  const { player, collisions, hold } = enter();
  player.navigate([at(5, 0)]);
  hold(keys(0, 1), 0.1);
  expect(player.navigating).toBe(false);

  const cupboard = { x: 3, z: 0, width: 1, depth: 4, rotation: 0 };
  collisions.add({ ...cupboard, id: 'cupboard', floorId, enabled: true });
  player.navigate([at(5, 0)]);
  // The cupboard's near side is at x = 2.5, about half a second away. After one second the player
  // has been held up for less than the two seconds allowed; three more exceed them.
  hold(keys(), 1);
  expect(player.navigating).toBe(true);
  hold(keys(), 3);
  expect(player.navigating).toBe(false);
});

test('a key puts a seated player back where they sat down from, also after being seated anew', () => {
  const { player, hold } = enter(at(1, 1));
  player.sit(at(2, 2), 90);
  // The second `sit` must not overwrite the way back, or standing up would lead to the seat at (2,
  // 2).
  player.sit(at(2, 2), 90);
  hold(keys(), 1);
  expect(player).toMatchObject({ position: at(2, 2), rotation: Math.PI / 2, eyeHeight: 1.22 });
  expect(player.stateMachine.state).toBe('sit');

  // This is a single frame: it gets the player up, and the first small step stays below 0.05 m.
  hold(keys(0, 1), 1 / 60);
  expect(player.seated).toBe(false);
  expect(planarDistance(player.position, at(1, 1))).toBeLessThan(0.05);
});

test('after a teleport the feet find the floor, or keep their height on an unknown one', () => {
  const { player, hold } = enter();
  player.floorLevel = (id) => (id === 'upper' ? 3.5 : undefined);
  player.sit(at(2, 2), 0);
  // The teleport also forgets the seat, so the later `stand` does not carry the player back to the
  // first floor's (0, 0).
  player.teleport({ x: 4, y: 3.8, z: 4 }, 'upper');
  hold(keys(), 1);
  player.stand();
  // The height eases from 3.8 to the floor's 3.5 and snaps to it within 2 mm, hence the exact
  // comparison.
  expect(player.position).toEqual({ x: 4, y: 3.5, z: 4 });

  // `floorLevel` knows no roof, so the height given to `teleport` becomes the ground.
  player.teleport({ x: 0, y: 7, z: 0 }, 'roof');
  hold(keys(), 1);
  expect(player.position.y).toBe(7);
});

test('an unknown animation is refused', () => {
  const { stateMachine } = enter().player;
  stateMachine.transition('wave');
  expect(() => stateMachine.transition('dance')).toThrow('Animation unavailable');
  expect(stateMachine.state).toBe('wave');
});
