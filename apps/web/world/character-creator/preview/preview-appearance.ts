/*
 * Turns a thumbnail's kind and id into an appearance, and lays the choices of a query over it. The
 * first step throws for a kind, hair style or skin tint it does not know; the second skips what it
 * cannot use and works on copies.
 */
import {
  type AvatarAppearance,
  HAIR_STYLES,
  SKIN_TINTS,
  slugSchema,
  WARDROBE_SLOTS,
} from '#rules/avatar/appearance.ts';
import { lookPresetAppearance } from '#rules/avatar/looks.ts';

/** A whole look, or the business look with one thing changed. */
export function previewAppearance(kind: string, id: string): AvatarAppearance {
  if (kind === 'look') return lookPresetAppearance(id);
  const base = lookPresetAppearance('business');
  if (kind === 'hair') {
    // Accepts `hair-short` as another name for the style `short`.
    const hair = HAIR_STYLES.find((style) => style === (id === 'hair-short' ? 'short' : id));
    if (!hair) throw new Error(`Unknown hair style ${id}`);
    return { ...base, hair };
  }
  if (kind === 'skin') {
    const skinTint = SKIN_TINTS.find((tint) => tint === id);
    if (!skinTint) throw new Error(`Unknown skin tint ${id}`);
    return { ...base, skinTint };
  }
  const slot = WARDROBE_SLOTS.find((each) => each === kind);
  if (!slot) throw new Error(`Unknown slot ${kind}`);
  // Only the slot's name is checked here, not the item. The other slots keep their business
  // clothes, but the colours are emptied.
  return { ...base, wardrobe: { ...base.wardrobe, [slot]: id === 'none' ? null : id }, colors: {} };
}

/** Values that name nothing are ignored. */
export function applyPreviewOverrides(
  appearance: AvatarAppearance,
  query: URLSearchParams,
): AvatarAppearance {
  const wardrobe = { ...appearance.wardrobe };
  for (const slot of WARDROBE_SLOTS) {
    const itemId = slugIn(query, slot);
    if (itemId) wardrobe[slot] = itemId === 'none' ? null : itemId;
  }
  const hairId = slugIn(query, 'hair');
  const hair = HAIR_STYLES.find((style) => style === hairId);
  // A slug that is no known style becomes an item instead: `braids` on a look with curls keeps
  // `curls` as the style and sets `hairItemId`.
  if (hair) return { ...appearance, wardrobe, hair };
  return { ...appearance, wardrobe, ...(hairId && { hairItemId: hairId }) };
}

/**
 * Gives undefined both for an absent parameter and for a malformed one.
 */
export function slugIn(query: URLSearchParams, name: string): string | undefined {
  return slugSchema.safeParse(query.get(name)).data;
}
