import type { AvatarAppearance, WardrobeSlot } from '#world/avatar/appearance.ts';
import { lookPresetAppearance, matchingLookId } from '#world/avatar/looks.ts';
import type { LookChange } from './history.ts';

export function setFields(fields: Partial<AvatarAppearance>): LookChange {
  return (look) => ({ ...look, ...fields });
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
