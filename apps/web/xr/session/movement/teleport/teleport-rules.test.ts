import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { expect, test } from 'vitest';
import { createTestOffice } from '#rules/office/test-office.ts';
import { at } from '#rules/office/testing/fixtures.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import { teleportArc } from './arc-flight.ts';
import { type TeleportRequest, validateTeleport } from './teleport-rules.ts';

const FROM = at(-5, 0);

/** A jump in an empty hall 40 m wide, on whose other side a ramp rises 0.5 m a metre. */
function jump(fields: Partial<TeleportRequest> & { metres?: number; walk?: number } = {}) {
  // With walk left equal to metres, the first waypoint is the starting point itself, so the way is
  // as long as the jump.
  const { metres = 3, walk = metres, ...rest } = fields;
  const [floor] = createTestOffice().floors;
  const hall = { ...floor, elevation: 0, bounds: { x: 0, z: 0, width: 40, depth: 10 } };
  const answer = validateTeleport({
    world: { floors: [hall as NonNullable<typeof floor>] },
    collision: { heightAt: ({ x }) => Math.max(0, x / 2), isFree: () => true },
    navigation: { path: (_, target) => [at(FROM.x, walk - metres), target] },
    from: FROM,
    hit: at(FROM.x + metres, 0),
    hitNormalY: 1,
    floorId: 'ground',
    ...rest,
  });
  return answer.ok ? 'ok' : answer.reason;
}

test.each([
  ['8 m away', { metres: 8, hitNormalY: 1, hit: at(3, 0, 1.5) }, 'ok'],
  ['8.01 m away', { hit: at(3.01, 0, 1.505) }, 'too_far'],
  ['0.3 m away', { metres: 0.3 }, 'too_close'],
  ['another floor', { floorId: 'attic' }, 'unknown_floor'],
  ['0.3 m from the edge', { hit: at(-5, 4.7) }, 'outside_floor'],
  ['a ramp', { hit: at(1, 0, 0.6), hitNormalY: 0.7 }, 'ok'],
  ['a steep ramp', { hit: at(1, 0, 0.6), hitNormalY: 0.69 }, 'not_ground'],
  ['a table top', { hit: at(-2, 0, 0.75) }, 'not_ground'],
  ['beside a cabinet', { collision: { heightAt: () => 0, isFree: () => false } }, 'obstructed'],
  ['no way', { navigation: { path: () => [] } }, 'no_route'],
] as const)('%s: %s', (_, fields, expected) => {
  expect(jump(fields)).toBe(expected);
});

test('nobody jumps through a wall: the way on foot must be short too', () => {
  const detour = (metres: number, walk: number) => {
    // Out to the side and back again.
    const aside = Math.sqrt((walk / 2) ** 2 - (metres / 2) ** 2);
    const path = (_: unknown, target: Vec3) => [at(FROM.x + metres / 2, aside), target];
    return jump({ metres, navigation: { path } });
  };
  // Both legs are half the walk, so its length is exact. 6 m for a 3 m jump is refused and 5 m is
  // not, yet 1.4 m for 0.5 m passes although its ratio is higher: short jumps get some slack.
  expect([detour(3, 6), detour(3, 5), detour(0.5, 1.4)]).toEqual(['no_route', 'ok', 'ok']);
});

test('out of a chair the way begins beside it', () => {
  const start = at(FROM.x, 1);
  // Compared by identity, so a route exists only if the given start is handed on unchanged in
  // place of the player's position.
  const path = (from: Vec3, target: Vec3) => (from === start ? [target] : []);
  expect(jump({ navigation: { path }, start })).toBe('ok');
});

test('somebody wedged against a desk starts from the free spot beside them', () => {
  const isFree = ({ x }: { x: number }) => x > FROM.x + 0.3;
  const path = (start: { x: number }, target: Vec3) => (start.x > FROM.x ? [target] : []);
  const request = { collision: { heightAt: () => 0, isFree }, navigation: { path } };
  // Free space begins 0.3 m away, so even the first 0.1 m of any way out is blocked and no spot
  // can be reached.
  expect(jump(request)).toBe('no_route');
  // Wider bodies need to stand further from the desk. At the default 0.32 the player is 0.02 m too
  // close; a spot 0.25 m to the side has room for radius 0.4, which needs 0.1 m, and the way there
  // is clear for 0.25.
  const leaning = ({ x }: { x: number }, _: string, radius = 0.32) => x >= FROM.x + radius - 0.3;
  expect(jump({ ...request, collision: { heightAt: () => 0, isFree: leaning } })).toBe('ok');
});

test('the arc ends below the floor, and falls straight down without a direction', () => {
  const hand = new Vector3(0, 1.5, 0);
  const up = teleportArc(hand, Vector3.Up(), { floorY: 0 });
  // 24 segments make 25 points, as the flight never gets below the floor: 1.5 + 7.5 * 1.6 - 4.905
  // * 1.6² = 0.94.
  expect([up.length, up.at(-1)?.y]).toEqual([25, expect.closeTo(0.94, 2)]);
  const down = teleportArc(hand, Vector3.Zero(), { floorY: 0 });
  expect(down.at(-1)).toMatchObject({ x: 0, z: 0 });
  // The flight stops with the first point more than 0.5 m under the floor, and that point is kept.
  expect(down.filter(({ y }) => y < -0.5)).toHaveLength(1);
});
