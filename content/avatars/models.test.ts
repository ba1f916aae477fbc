import { readFile, stat } from 'node:fs/promises';
import { validateBytes } from 'gltf-validator';
import { expect, test } from 'vitest';
import { publicPath } from '#content/shared/public-folder.ts';
import { LOOK_IDS } from '#world/avatar/appearance.ts';
import { toCharacterRecipe } from '#world/avatar/conversions.ts';
import { lookPresetAppearance } from '#world/avatar/looks.ts';
import { choosePieces, figureOf, wantedItemIds } from '#world/avatar/outfit-choice.ts';
import { wardrobeThumbnail } from '#world/avatar/thumbnails.ts';
import { BASE_AVATAR_FILE, WARDROBE_INDEX_FILE } from '#world/avatar/wardrobe.ts';
import { BODY } from './body/base-body.ts';
import { FEMININE, MASCULINE } from './body/figures.ts';
import { BUILT_IN_HAIR } from './hair/styles.ts';
import { CATALOGUE, MODELS } from './models.ts';
import { clipsFor } from './motion/clips.ts';
import { toJoints } from './motion/pose.ts';
import { bakeDressed } from './output/bake.ts';
import { toGlb } from './output/model-file.ts';
import { PIECES, wardrobeFile } from './wardrobe.ts';

const MOST_TRIANGLES = 25_000;
const MOST_BYTES = 1_200_000;

const committed = (address: string) => readFile(publicPath(address));

test.each([...MODELS.keys()])('%s is valid glTF', async (address) => {
  const { issues } = await validateBytes(new Uint8Array(await committed(address)));
  expect(issues.messages.filter(({ severity }) => severity === 0)).toEqual([]);
});

test.each([BASE_AVATAR_FILE, wardrobeFile('outerwear-blazer'), wardrobeFile('headwear-hijab')])(
  '%s is made anew with the same bytes',
  async (address) => {
    const model = MODELS.get(address)?.() ?? expect.unreachable();
    expect((await committed(address)).equals(await toGlb(model))).toBe(true);
  },
);

test('the index lists every piece, each with a place for its thumbnail', async () => {
  expect(JSON.parse(String(await committed(WARDROBE_INDEX_FILE)))).toEqual(CATALOGUE);
  expect(CATALOGUE.bones).toBe(53);
  expect(CATALOGUE.items.filter(({ slot, id }) => wardrobeThumbnail(slot, id))).toHaveLength(22);
});

test.each(LOOK_IDS)('the look %s has all its pieces and stays within the budget', async (id) => {
  const recipe = toCharacterRecipe(lookPresetAppearance(id));
  const ids = wantedItemIds(recipe);
  expect(CATALOGUE.items.map((item) => item.id)).toEqual(expect.arrayContaining(ids));

  const { pieces, hidesHair } = choosePieces(ids, CATALOGUE.items);
  const files = await Promise.all(
    [BASE_AVATAR_FILE, ...pieces.map(({ file }) => file)].map((file) => stat(publicPath(file))),
  );
  expect(files.reduce((sum, { size }) => sum + size, 0)).toBeLessThan(MOST_BYTES);

  const hair = BUILT_IN_HAIR.filter(
    ({ name }) => !hidesHair && name.endsWith(`_${recipe.velHair}`),
  );
  const clothes = PIECES.filter(({ item }) => pieces.includes(item)).flatMap(({ parts }) => parts);
  const meshes = bakeDressed(
    [...BODY, ...hair, ...clothes],
    figureOf(recipe) === 'feminine' ? FEMININE : MASCULINE,
  );
  expect(meshes.reduce((sum, { shape }) => sum + shape.indices.length / 3, 0)).toBeLessThan(
    MOST_TRIANGLES,
  );
  // What is not drawn cannot show through the clothes.
  expect(meshes.filter(({ name }) => name.startsWith('VLK_Base'))).toEqual([]);
});

test.each([
  ['VLK_Idle', 'VLK_Idle'],
  ['VLK_Walk', 'VLK_Walk'],
  ['VLK_Seated', 'VLK_Seated'],
  ['VLK_SitDown', 'VLK_Seated'],
  ['VLK_StandUp', 'VLK_Idle'],
  ['VLK_Wave', 'VLK_Idle'],
])('%s ends where %s begins', (first, second) => {
  const clips = clipsFor({ seatSurface: 0.286, seatBack: 0.11 });
  const numbers = (name: string, phase: number) => {
    const { rotations, shifts } = toJoints(
      clips.find((clip) => clip.name === name)?.pose(phase) ?? expect.unreachable(),
    );
    return [...Object.values(rotations), ...Object.values(shifts)].flat();
  };
  expect(numbers(first, 1)).toEqual(numbers(second, 0).map((value) => expect.closeTo(value, 3)));
});
