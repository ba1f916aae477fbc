/*
 * Checks which wardrobe pieces are offered and which outfit counts as worn, including the
 * difference between an outfit that was never chosen and one chosen as none. The same small list
 * of items serves the outfit and the hair cases.
 */
import { expect, test } from 'vitest';
import type { AvatarAppearance } from '#contracts/office/appearance.ts';
import { lookPresetAppearance } from '#rules/avatar/looks.ts';
import { resetLook, startFrom } from './look-changes.ts';
import { findWornOutfit, offeredHair, offeredIn } from './wardrobe-offer.ts';

/**
 * The deprecated suit is also a default and comes first, so picking a default without filtering
 * first would return it instead of "suit".
 */
const ITEMS = [
  { id: 'old-suit', slot: 'outfit', isDefault: true, deprecated: true },
  { id: 'suit', slot: 'outfit', isDefault: true },
  { id: 'hair-short', slot: 'hair' },
  { id: 'braids', slot: 'hair' },
  { id: 'mullet', slot: 'hair', deprecated: true },
].map((item) => ({ ...item, file: `/${item.id}.glb` }));

const BUSINESS = lookPresetAppearance('business');

// The last column is the expected outfit id. Choosing or resetting the business look must set
// outfitId, because a missing one would still yield "suit".
test.each<[string, AvatarAppearance, string | undefined]>([
  ['a business look that never chose', BUSINESS, 'suit'],
  ['another look that never chose', { presetId: 'casual' }, undefined],
  ['the business look once it is chosen', startFrom(BUSINESS)(BUSINESS), undefined],
  ['the business look once it is reset', resetLook(BUSINESS), undefined],
  ['an outfit no longer offered', { presetId: 'casual', outfitId: 'old-suit' }, 'old-suit'],
  ['an unknown outfit', { ...BUSINESS, outfitId: 'gone' }, undefined],
])('the outfit worn by %s', (_, look, worn) => {
  // The worn id goes into the filter too, which is why "old-suit" is found in the row that wears
  // it and in no other.
  expect(findWornOutfit(offeredIn('outfit', ITEMS, look.outfitId), look)?.id).toBe(worn);
});

test('hair that is no longer offered stays for its wearer only', () => {
  const offered = (hairItemId?: string) =>
    offeredHair(ITEMS, { ...BUSINESS, hairItemId }).map(({ id }) => id);
  // "hair-short" is left out by its id and "mullet" because it is deprecated.
  expect(offered()).toEqual(['braids']);
  expect(offered('mullet')).toEqual(['braids', 'mullet']);
});

test('a variant is reset to itself, not to the look it is stored under', () => {
  const modern = lookPresetAppearance('modern');
  const edited = { ...modern, skinTint: 'deep', height: 1, colors: {} } as const;
  // toEqual ignores undefined properties, so an edit may be either removed or set to undefined.
  expect(resetLook(edited)).toEqual({ ...modern, outfitId: null });
});
