import type { AvatarAppearance, WardrobeSlot } from '#world/avatar/appearance.ts';
import {
  effectiveWardrobe,
  LOOK_PRESETS,
  lookPresetAppearance,
  matchingLookId,
} from '#world/avatar/looks.ts';
import type { LookChange } from './history.ts';

export function setFields(fields: Partial<AvatarAppearance>): LookChange {
  return (look) => ({ ...look, ...fields });
}

/**
 * The business woman is stored as the business look with a bob, and other hair would make a man of
 * her. So she moves to a look that is a woman's with any hair, and takes along what she wears.
 */
export function wearHair(hair: Pick<AvatarAppearance, 'hair' | 'hairItemId'>): LookChange {
  return (look) => {
    const changed = { ...look, ...hair };
    if (!isBusinessWoman(look) || hair.hair === look.hair) return changed;
    const skinTint = look.skinTint ?? LOOK_PRESETS.business.skinTint;
    return { ...changed, presetId: 'reception', wardrobe: effectiveWardrobe(look), skinTint };
  };
}

/** Only she comes with tinted trousers: they tell her from a man who is trying the bob on. */
function isBusinessWoman({ presetId, hair, colors }: AvatarAppearance): boolean {
  const herTrousers = LOOK_PRESETS['business-woman'].colors?.bottom;
  return presetId === 'business' && hair === 'bob' && colors?.bottom === herTrousers;
}

export function wearPiece(slot: WardrobeSlot, itemId: string | null): LookChange {
  return (look) => ({ ...look, wardrobe: { ...look.wardrobe, [slot]: itemId } });
}

export function tintPiece(slot: WardrobeSlot, colour: string): LookChange {
  return (look) => ({ ...look, colors: { ...look.colors, [slot]: colour } });
}

/** Null, not absent: without it the business look would put on the catalogue's default outfit. */
export function startFrom(preset: AvatarAppearance): LookChange {
  return () => ({ ...preset, outfitId: null });
}

export const resetLook: LookChange = (look) => ({
  ...lookPresetAppearance(matchingLookId(look)),
  outfitId: null,
});
