/*
 * Checks the look changes against the real wardrobe index, read from disk when the module loads.
 * The edits are applied as plain functions to preset looks, and the results are compared by
 * figure, by wanted items or by effective wardrobe. The path to the index is relative, so the
 * tests have to run from the repository root.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import {
  avatarAppearanceSchema,
  HAIR_STYLES,
  LOOK_IDS,
  WARDROBE_SLOTS,
} from '#rules/avatar/appearance.ts';
import { effectiveWardrobe, lookPresetAppearance } from '#rules/avatar/looks.ts';
import { toCharacterRecipe, toCompactAppearance } from '#world/avatar/conversions.ts';
import { figureOfLook } from '#world/avatar/figure.ts';
import { wantedItemIds } from '#world/avatar/outfit-choice.ts';
import { WARDROBE_INDEX_FILE, type WardrobeCatalog } from '#world/avatar/wardrobe.ts';
import { resetLook, setFields, wearPiece } from './look-changes.ts';

const { items }: WardrobeCatalog = JSON.parse(
  readFileSync(`apps/web/public${WARDROBE_INDEX_FILE}`, 'utf8'),
);
const piece = (id: string) => items.find((item) => item.id === id) ?? expect.unreachable();

/**
 * Covers each hair style, and for each slot both taking the piece off and putting on each item of
 * the catalogue.
 */
const EDITS = [
  ...HAIR_STYLES.map((hair) => setFields({ hair, hairItemId: null })),
  setFields({ hairItemId: 'hair-short' }),
  setFields({ outfitId: 'velkari-green-outfit' }),
  ...WARDROBE_SLOTS.flatMap((slot) =>
    [null, ...items.filter((item) => item.slot === slot)].map((item) => wearPiece(slot, item)),
  ),
  resetLook,
];

test.each(LOOK_IDS)('%s keeps its body through any two edits, with a save between', (id) => {
  const start = lookPresetAppearance(id);
  const figures = EDITS.flatMap((first) => {
    // The round trip through the recipe stands for saving, so the second edit starts from what a
    // stored look still knows.
    const saved = toCompactAppearance(toCharacterRecipe(first(start)));
    return EDITS.map((second) => figureOfLook(avatarAppearanceSchema.parse(second(saved))));
  });
  // One distinct figure may remain over all pairs, and it has to be that of the untouched look.
  expect([...new Set(figures)]).toEqual([figureOfLook(start)]);
});

test.each([
  ['business-woman', 'curls', null],
  ['business', 'bob', null],
  ['business', 'bob', 'eyebrows-thick'],
] as const)('%s tries %s with the eyebrows %s: nothing else shows or stays', (id, hair, brows) => {
  const before = wearPiece('eyebrows', brows && piece(brows))(lookPresetAppearance(id));
  const after = setFields({ hair })(before);
  const [was, is] = [toCharacterRecipe(before), toCharacterRecipe(after)];
  expect(wantedItemIds(is)).toEqual(wantedItemIds(was));
  expect({ ...after, hair: before.hair, wardrobe: before.wardrobe }).toEqual(before);
  // Comparing the JSON text also catches a changed key order or a leftover null, so going back to
  // the old hair has to restore the look exactly.
  expect(JSON.stringify(setFields({ hair: before.hair })(after))).toBe(JSON.stringify(before));
});

test.each([
  ['business-woman', 'curls'],
  ['business', 'bob'],
] as const)('%s with %s is reset to that same look', (id, hair) => {
  const start = lookPresetAppearance(id);
  expect(resetLook(setFields({ hair })(start))).toEqual({ ...start, outfitId: null });
});

// The shirt leaves the legs of the robe look bare and brings trousers, the abaya brings none, and
// jeans already worn stay.
test.each([
  ['gulf', 'top-shirt', 'bottom-trousers'],
  ['gulf', 'top-abaya', null],
  ['casual', 'top-shirt', 'bottom-jeans'],
] as const)('%s in %s has the bottom %s', (id, top, bottom) => {
  const after = wearPiece('top', piece(top))(lookPresetAppearance(id));
  expect(effectiveWardrobe(after).bottom).toBe(bottom);
});
