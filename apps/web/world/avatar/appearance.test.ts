/*
 * Checks how a person's look is validated, stored and converted. An appearance is the compact form
 * that is saved, a look is a named starting point that resolves to one, and a recipe is the full
 * form that figures are built from. The tests go from the schema, through the looks and presets,
 * to the conversion in both directions, where a saved appearance has to come back unchanged.
 */
import { describe, expect, test } from 'vitest';
import {
  type AvatarAppearance,
  avatarAppearanceSchema,
  LOOK_IDS,
} from '#rules/avatar/appearance.ts';
import { effectiveWardrobe, lookPresetAppearance, matchingLookId } from '#rules/avatar/looks.ts';
import { toCharacterRecipe, toCompactAppearance } from '#world/avatar/conversions.ts';
import { figureOf } from '#world/avatar/figure.ts';
import { localCharacterPresets, matchesPreset } from '#world/avatar/presets.ts';
import { characterRegistry } from '#world/avatar/registry.ts';

test.each([
  [{}, true],
  [{ presetId: undefined }, false],
  [{ presetId: 'business-woman' }, false],
  [{ outfitId: null }, true],
  [{ outfitId: '' }, false],
  [{ outfitId: '-suit' }, false],
  [{ outfitId: 'a'.repeat(41) }, false],
  [{ wardrobe: { top: 'top-tee', shoes: null } }, true],
  [{ wardrobe: { hair: 'hair-short' } }, false],
  [{ name: 'Sam' }, false],
  [{ colors: { top: '#AABBCC' } }, true],
  [{ colors: { hair: '#aabbcc' } }, false],
  [{ hairColor: '#abc' }, false],
  [{ height: 0 }, true],
  [{ height: 1.02 }, false],
])('an appearance with %j is valid: %s', (fields, isValid) => {
  // The row is spread last so that it can override the valid base. `{ presetId: undefined }`
  // therefore really removes the preset, while `{}` leaves `business` in place.
  const result = avatarAppearanceSchema.safeParse({ presetId: 'business', ...fields });
  expect(result.success).toBe(isValid);
});

describe('looks', () => {
  test('a variant is stored under its base look, with every slot decided', () => {
    expect(lookPresetAppearance('startup')).toMatchObject({
      presetId: 'cafe',
      skinTint: 'deep',
      wardrobe: { outerwear: 'outerwear-jacket', headwear: null },
      colors: { top: '#e9ebe6', outerwear: '#1b3a34' },
    });
    // `constructor` is a name that plain objects inherit, so a careless lookup by key would find a
    // function instead of falling back to `business`.
    expect(lookPresetAppearance('constructor')).toEqual(lookPresetAppearance('business'));
  });

  test('every look is recognised again, a variant by its hair and pieces alone', () => {
    expect(LOOK_IDS.map((id) => matchingLookId(lookPresetAppearance(id)))).toEqual(LOOK_IDS);
    const modern = lookPresetAppearance('modern');
    // Skin and colours may differ without losing the variant. With other pieces, as in the next
    // check, the result is the look `casual`.
    expect(matchingLookId({ ...modern, skinTint: 'deep', colors: {} })).toBe('modern');
    expect(matchingLookId({ ...modern, wardrobe: { shoes: 'shoes-formal' } })).toBe('casual');
  });

  test('null takes a piece off, an absent slot keeps the piece of the look', () => {
    // `bottom` is null although only the headwear was taken off: the look itself has none.
    const worn = effectiveWardrobe({ presetId: 'gulf', wardrobe: { headwear: null } });
    expect(worn).toMatchObject({ headwear: null, top: 'top-thobe', bottom: null });
  });

  test('the women among the looks get the feminine figure, and a beard never does', () => {
    const women = LOOK_IDS.filter(
      (id) => figureOf(toCharacterRecipe(lookPresetAppearance(id))) === 'feminine',
    );
    // The filter keeps the order of `LOOK_IDS`, so reordering the looks changes this list too.
    expect(women).toEqual(['reception', 'gulf-abaya', 'creative', 'business-woman', 'gulf-woman']);
    // Both recipes carry a hairstyle chosen by hand, which must not switch the figure that the
    // preset stands for.
    expect(figureOf(toCharacterRecipe({ presetId: 'iraqi', hair: 'bob' }))).toBe('masculine');
    expect(figureOf(toCharacterRecipe({ presetId: 'reception', hair: 'curls' }))).toBe('feminine');
  });

  test('a chosen preset stays marked until something that it decides is changed', () => {
    for (const preset of localCharacterPresets()) {
      // These three extra fields hold neutral values that a preset does not decide, so they must
      // not unmark it.
      const chosen = { ...preset.appearance, outfitId: null, height: 1, hairItemId: null };
      expect(matchesPreset(chosen, preset)).toBe(true);
      expect(matchesPreset({ ...chosen, hair: undefined }, preset)).toBe(false);
      expect(
        matchesPreset({ ...chosen, colors: { ...chosen.colors, accessory: '#000000' } }, preset),
      ).toBe(false);
    }
  });
});

describe('between appearance and recipe', () => {
  // Shared by the tests below, which spread it into new objects and leave it as it is.
  const business = toCharacterRecipe({ presetId: 'business' });

  test('the look fills in what an appearance leaves open', () => {
    expect(business).toMatchObject({
      avatarModel: 'velkari-v1',
      velHair: 'Sweep',
      velSkinTint: '#edceb2',
      velWardrobe: { outerwear: 'outerwear-blazer', headwear: null },
      body: { height: 0.5 },
    });
    expect(business).not.toHaveProperty('velOutfit');
  });

  test.each([null, 'velkari-green-outfit'])(
    'others see the look that was saved (outfit %s)',
    (outfitId) => {
      // The values are picked to be lost easily: a height of 0 would fall to any default that
      // tests for truthiness, and the hair colour has capitals that must survive.
      const saved: AvatarAppearance = {
        ...lookPresetAppearance('gulf-woman'),
        outfitId,
        hairItemId: 'hair-short',
        hairColor: '#A06A3A',
        eyeColor: '#336699',
        height: 0,
      };
      expect(toCompactAppearance(characterRegistry.validate(toCharacterRecipe(saved)))).toEqual(
        saved,
      );
    },
  );

  test('what a compact look cannot say falls back or is refused', () => {
    // `startup` is a look but not a preset that can be stored, so it becomes `business`. The tint
    // is that look's own `#edceb2` in capitals and still reads as `light`.
    const odd = { ...business, presetId: 'startup', velSkinTint: '#EDCEB2' };
    expect(toCompactAppearance(odd)).toMatchObject({ presetId: 'business', skinTint: 'light' });
    expect(() => toCompactAppearance({ ...business, velWardrobe: { cape: 'red' } })).toThrow();
  });
});
