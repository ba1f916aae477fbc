/*
 * Checks how a wished place becomes an actual teleport, with a free-space test and a `teleport`
 * spy given by each case. The resolver works on the test office, so the recorded calls show
 * position, floor and rotation as they would reach the real callback.
 */
import { expect, test, vi } from 'vitest';
import { createTestOffice, TEST_OFFICE } from '#rules/office/test-office.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import { TeleportResolver } from './teleport-resolver.ts';

const { floorId } = TEST_OFFICE;

function resolverWhere(isFree: (point: Vec3) => boolean) {
  const world = createTestOffice();
  const teleport = vi.fn();
  return { world, teleport, resolver: new TeleportResolver(world, isFree, teleport) };
}

test('one arrives at the height of the floor, turned as the spawn point says', () => {
  // The heights are changed after the resolver was built, so it must read the floors at the time
  // of the call. A room has no rotation to pass on, hence the 0 in the second call.
  const { world, resolver, teleport } = resolverWhere(() => true);
  for (const floor of world.floors) floor.elevation = 3;
  for (const spawn of world.spawnPoints) spawn.rotation = 90;

  resolver.teleportToSpawnPoint(TEST_OFFICE.entranceSpawnId);
  resolver.teleportToRoom(TEST_OFFICE.openRoomId);

  expect(teleport.mock.calls).toEqual([
    [{ x: 1.5, y: 3, z: -1.5 }, floorId, 90],
    [{ x: -2.5, y: 3, z: -0.75 }, floorId, 0],
  ]);
});

test('around a blocked point, +z is tried before -x', () => {
  // Both (0, 0.5) and (-0.5, 0) pass this test, so the result reveals the search order.
  const { resolver } = resolverWhere(({ x, z }) => z > 0.49 || x < -0.49);
  const spot = resolver.resolvePosition({ x: 0, z: 0 }, floorId);
  expect(spot).toEqual({ x: expect.closeTo(0), y: 0, z: 0.5 });
});

test.each<[string, (resolver: TeleportResolver) => void]>([
  ['Spawn point "roof" was not found.', (resolver) => resolver.teleportToSpawnPoint('roof')],
  ['Room "attic" was not found.', (resolver) => resolver.teleportToRoom('attic')],
  ['Unknown floor.', (resolver) => resolver.teleportToPosition({ x: 0, z: 0 }, 'cellar')],
  [
    'Destination is outside the floor.',
    (resolver) => resolver.teleportToPosition({ x: 5.7, z: 0 }, floorId),
  ],
  [
    'This destination is obstructed. Move nearby furniture first.',
    (resolver) => resolver.teleportToPosition({ x: 0, z: 0 }, floorId),
  ],
])('nobody is moved: %s', (sentence, attempt) => {
  // Nothing is free here, yet the off-floor case still gets its own sentence, because that check
  // comes before the search.
  const { resolver, teleport } = resolverWhere(() => false);
  expect(() => attempt(resolver)).toThrow(expect.objectContaining({ message: sentence }));
  expect(teleport).not.toHaveBeenCalled();
});
