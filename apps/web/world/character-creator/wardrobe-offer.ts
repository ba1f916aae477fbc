import type { AvatarAppearance } from '#rules/avatar/appearance.ts';
import type { WardrobeItem } from '#world/avatar/wardrobe.ts';

/** The hair style "short" wears this piece, so it is not offered a second time. */
const SHORT_HAIR_ID = 'hair-short';

/** A piece that is no longer offered stays for the person who wears it. */
export function offeredIn(
  slot: string,
  items: readonly WardrobeItem[],
  wornId: string | null | undefined,
): WardrobeItem[] {
  return items.filter((item) => item.slot === slot && (!item.deprecated || item.id === wornId));
}

export function offeredHair(items: readonly WardrobeItem[], look: AvatarAppearance) {
  return offeredIn('hair', items, look.hairItemId).filter(({ id }) => id !== SHORT_HAIR_ID);
}

/** A business look that has never chosen wears the default outfit; null has chosen pieces. */
export function findWornOutfit(
  outfits: readonly WardrobeItem[],
  { outfitId, presetId }: AvatarAppearance,
): WardrobeItem | undefined {
  if (outfitId !== undefined) return outfits.find(({ id }) => id === outfitId);
  return presetId === 'business' ? outfits.find(({ isDefault }) => isDefault) : undefined;
}
