/*
 * Checks that hosts are added only where the floor has room, under names in the visitor's
 * language, and that an office without a spawn point is left alone.
 */
import { expect, test } from 'vitest';
import { createTestOffice } from '#rules/office/test-office.ts';
import { withDemoGuides } from './demo-guides.ts';

/**
 * The bounds are given by their centre, so half the width leads to the eastern edge.
 */
function enteredFromEast(metres: number) {
  const world = createTestOffice();
  const { x, z, width } = world.floors[0]?.bounds ?? expect.unreachable();
  const position = { x: x + width / 2 - metres, y: 0, z };
  return { ...world, spawnPoints: world.spawnPoints.map((spawn) => ({ ...spawn, position })) };
}

// The first host stands 1.6 m east of the entrance. With 4 m to the edge it keeps 2.4 m of floor;
// with 1.5 m it would stand 0.1 m outside and is dropped, while the second, to the west, remains.
test.each([
  { metres: 4, language: 'en', hosts: ['demo-guide-0 Tour host', 'demo-guide-1 Tour host'] },
  { metres: 1.5, language: 'ar', hosts: ['demo-guide-1 مضيف الجولة'] },
] as const)('$metres m from the edge, the hosts are $hosts', ({ metres, language, hosts }) => {
  const { entities } = withDemoGuides(enteredFromEast(metres), language);
  const guides = entities.filter(({ tags }) => tags.includes('demo'));
  expect(guides.map(({ id, name }) => `${id} ${name}`)).toEqual(hosts);
});

test('an office without an entrance stays as it is', () => {
  const world = { ...createTestOffice(), spawnPoints: [] };
  expect(withDemoGuides(world, 'en')).toBe(world);
});
