/*
 * Translates between the compact appearance and the full character recipe, in both directions.
 * Towards a recipe, a field set in the appearance wins over the look's or preset's value. On the
 * way back, the two tables are searched by value, so two keys sharing a value would make the later
 * one impossible to recover.
 */
import {
  type AvatarAppearance,
  avatarAppearanceSchema,
  HAIR_STYLES,
  type HairStyle,
  SKIN_TINTS,
  type SkinTint,
} from '#rules/avatar/appearance.ts';
import { baseLookId, effectiveWardrobe, LOOK_PRESETS } from '#rules/avatar/looks.ts';
import type { CharacterRecipe, HairName } from '#rules/avatar/recipe.ts';
import { characterRegistry } from './registry.ts';

const HAIR_STYLE_NAMES: Readonly<Record<HairStyle, HairName>> = {
  sweep: 'Sweep',
  curls: 'Curls',
  bob: 'Bob',
  short: 'Short',
  none: 'None',
};

/** They multiply the model's own skin colour. */
const SKIN_TINT_COLOURS: Readonly<Record<SkinTint, string>> = {
  light: '#ffffff',
  medium: '#edceb2',
  tan: '#c6a389',
  deep: '#92715c',
};

/** Not validated: the assembler does that. */
export function toCharacterRecipe(appearance: AvatarAppearance): CharacterRecipe {
  const { presetId, outfitId, hairItemId } = appearance;
  const look = LOOK_PRESETS[baseLookId(presetId)];
  const hasPreset = characterRegistry.getPresets().some(({ id }) => id === presetId);
  // The preset's own outfit is dropped, so an absent `outfitId` leaves `velOutfit` undefined,
  // while a null one is passed on. `findOutfit` treats the two differently.
  const { velOutfit: _presetOutfit, ...base } = characterRegistry.preset(
    hasPreset ? presetId : 'business',
  );
  // Order matters: later fields override the preset's. A missing height becomes 0.5, which
  // `measuresOf` scales to 1.58 + 0.3 × 0.5 = 1.73 m.
  return {
    ...base,
    presetId,
    avatarModel: 'velkari-v1',
    ...(outfitId !== undefined && { velOutfit: outfitId }),
    velHair: HAIR_STYLE_NAMES[appearance.hair ?? look.hair],
    velSkinTint: SKIN_TINT_COLOURS[appearance.skinTint ?? look.skinTint],
    hairColor: appearance.hairColor ?? base.hairColor,
    eyeColor: appearance.eyeColor ?? base.eyeColor,
    body: { ...base.body, height: appearance.height ?? 0.5 },
    velWardrobe: { ...effectiveWardrobe(appearance), ...(hairItemId && { hair: hairItemId }) },
    velColors: { ...appearance.colors },
  };
}

/** Throws the schema's issues when the recipe holds something that an appearance cannot. */
export function toCompactAppearance(recipe: CharacterRecipe): AvatarAppearance {
  const { hair: hairItemId, ...wardrobe } = recipe.velWardrobe ?? {};
  // Names and colours match only as exact strings: '#EDCEB2' would miss medium and end as light.
  return avatarAppearanceSchema.parse({
    presetId: baseLookId(recipe.presetId),
    ...(recipe.velOutfit !== undefined && { outfitId: recipe.velOutfit }),
    hair: HAIR_STYLES.find((style) => HAIR_STYLE_NAMES[style] === recipe.velHair) ?? 'sweep',
    ...(hairItemId && { hairItemId }),
    skinTint: SKIN_TINTS.find((tint) => SKIN_TINT_COLOURS[tint] === recipe.velSkinTint) ?? 'light',
    hairColor: recipe.hairColor,
    eyeColor: recipe.eyeColor,
    height: recipe.body.height,
    wardrobe,
    colors: recipe.velColors ?? {},
  });
}
