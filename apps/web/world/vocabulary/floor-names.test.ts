/*
 * Checks the floor names in the template files against the Arabic table, so a new template cannot
 * bring in an untranslated floor.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { publicPath } from '#content/shared/public-folder.ts';
import { floorName } from './floor-names.ts';

test('every floor of every template has an Arabic name', () => {
  const floors: { name: string }[] = readdirSync(publicPath('/worlds/templates'))
    .filter((file) => file.endsWith('.json'))
    .map((file) => JSON.parse(readFileSync(publicPath(`/worlds/templates/${file}`), 'utf8')))
    .flatMap((office) => office.floors ?? []);
  // With no floors found, the next check would pass without testing a name.
  expect(floors).not.toEqual([]);
  // An unknown name comes back unchanged.
  expect(floors.filter((floor) => floorName(floor, 'ar') === floor.name)).toEqual([]);
});
