/*
 * Compares the world files that are served with the plans they come from, and looks for faults in
 * their layout. Every template id goes through the same two tests: its stored text against a
 * freshly drawn plan, then the parsed document through a list of checks that must report nothing.
 * The headquarters is also held to a minimum size and a maximum download, and is damaged on
 * purpose to show that the reachability check can fail.
 */
import { existsSync, readFileSync } from 'node:fs';
import { gzipSync } from 'node:zlib';
import { describe, expect, test } from 'vitest';
import { publicPath } from '#content/shared/public-folder.ts';
import {
  templateUrl,
  WORLD_TEMPLATE_IDS,
  type WorldTemplateId,
} from '#rules/office/catalogue/templates.ts';
import { requireAsset } from '#rules/office/editing/entities.ts';
import { WorldSerializer } from '#rules/office/format/world-codec.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { drawUpTemplate, templateText } from './templates.ts';
import {
  blockedDoorways,
  crowdedWalls,
  misplacedPieces,
  overlappingRooms,
  uneditableParts,
  unreachablePlaces,
} from './testing/office-faults.ts';

/** Of the 12 MB that a visit may cost, the rest is for scripts, textures and people. */
const FURNITURE_BUDGET_BYTES = 8_000_000;

const servedText = (id: WorldTemplateId) => readFileSync(publicPath(templateUrl(id)), 'utf8');
/** Throws where the file does not validate. */
const served = (id: WorldTemplateId) => WorldSerializer.deserialize(servedText(id));

describe.each(WORLD_TEMPLATE_IDS)('%s', (id) => {
  test('is served as its plan draws it, with both pictures', () => {
    // Comparing line by line makes a mismatch show as the records that differ. The plan is drawn
    // anew on each run, so a changed plan fails here until its stored file is written again.
    expect(servedText(id).split('\n')).toEqual(templateText(drawUpTemplate(id)).split('\n'));
    for (const ending of ['.webp', '-card.webp']) {
      expect(existsSync(publicPath(`/worlds/templates/${id}${ending}`)), ending).toBe(true);
    }
  });

  test('has everything in its place, and every room and seat can be walked to', () => {
    const world = served(id);
    const checks = [
      misplacedPieces,
      uneditableParts,
      overlappingRooms,
      blockedDoorways,
      crowdedWalls,
      unreachablePlaces,
    ];
    // Faults from every check land in one list, so a failing run shows them all together.
    expect(checks.flatMap((check) => check(world))).toEqual([]);
  });
});

describe('the headquarters', () => {
  test('has three floors and 600 objects, and its furniture is a bearable download', () => {
    const { floors, entities } = served('vk-headquarters');
    const assets = [...new Set(entities.map(({ assetId }) => assetId))].map(requireAsset);
    // The set above counts an asset once however often it is placed. Its own model and those of
    // its lod entries are added, and an entry without a model adds nothing. Sizes are taken after
    // gzip, and a model file that is absent makes the read throw.
    const bytes = assets
      .flatMap((asset) => [asset, ...asset.lod].flatMap(({ model }) => model ?? []))
      .reduce((sum, model) => sum + gzipSync(readFileSync(publicPath(model))).length, 0);
    expect(floors).toHaveLength(3);
    expect(entities.length).toBeGreaterThanOrEqual(600);
    expect(bytes).toBeLessThan(FURNITURE_BUDGET_BYTES);
  });

  test.each([
    {
      damage: 'its lifts are taken out',
      apply: (world: WorldDocument) => world.portals.splice(0),
      fault: 'second: no way leads to this floor',
    },
    {
      damage: 'a door is walled up',
      // Were no wall to carry this id, nothing would be removed and the expected fault would not
      // appear, so renaming the boardroom breaks this case.
      apply: (world: WorldDocument) =>
        world.walls.find(({ id }) => id === 'boardroom-wall-south')?.doors.splice(0),
      fault: 'boardroom: out of reach',
    },
  ])('fails the walk when $damage', ({ apply, fault }) => {
    // Each case parses its own document because `apply` empties arrays in place.
    const world = served('vk-headquarters');
    apply(world);
    expect(unreachablePlaces(world)).toContain(fault);
  });
});
