/*
 * Holds the sample office to what its users rely on: its spawn points are clear of furniture, lie
 * in the room they name, and have a seat in reach exactly when they name one. A second test moves
 * the rooms to check how a shared edge is decided.
 */
import { expect, test } from 'vitest';
import { assetRegistry } from './catalogue/asset-registry.ts';
import { CollisionWorld } from './space/collision-world.ts';
import { setEntityColliders } from './space/entity-colliders.ts';
import { distanceToFootprint, SEAT_REACH_M } from './space/seat-anchors.ts';
import { ZoneLocator } from './space/zone-locator.ts';
import { createTestOffice, TEST_OFFICE } from './test-office.ts';

const office = createTestOffice();
const { floorId } = TEST_OFFICE;

test.each(office.spawnPoints)(
  'whoever arrives at $id stands free, in its room, by a seat',
  ({ position, roomId }) => {
    const collisions = new CollisionWorld();
    // Only the furniture is entered here, so walls play no part in the check for free space.
    for (const entity of office.entities) setEntityColliders(collisions, entity, 0);
    const seatsInReach = office.entities
      .filter(({ interactions }) => interactions.includes('sit'))
      .filter(
        (seat) =>
          distanceToFootprint(position, seat, assetRegistry.get(seat.assetId)) <= SEAT_REACH_M,
      );
    expect(collisions.isFree(position, floorId)).toBe(true);
    expect(new ZoneLocator(office).locate(position, floorId).roomId).toBe(roomId ?? null);
    expect(seatsInReach.length > 0).toBe(Boolean(roomId));
  },
);

test('an edge shared by two rooms belongs to the earlier one, on that floor only', () => {
  // Bounds are given by their centre: the rooms span x -2 to 2 and 2 to 6 and meet at x 2. The
  // zones keep their places, hence the meeting zone below.
  const rooms = office.rooms.map((room, index) => ({
    ...room,
    bounds: { x: index * 4, z: 0, width: 4, depth: 4 },
  }));
  const locator = new ZoneLocator({ ...office, rooms });
  expect(locator.locate({ x: 2, z: 1 }, floorId)).toEqual({
    roomId: 'open-area',
    zoneId: 'zone-meeting',
  });
  expect(locator.locate({ x: 2, z: 1 }, 'upstairs')).toEqual({ roomId: null, zoneId: null });
});
