import type { CharacterRecipe } from '#rules/avatar/recipe.ts';
import { eyebrowPiece } from './figure.ts';
import { loadWardrobeCatalog, type WardrobeItem } from './wardrobe.ts';

/** The complete outfit worn in place of the base avatar, if any. */
export async function findOutfit(recipe: CharacterRecipe): Promise<WardrobeItem | undefined> {
  const { velOutfit, presetId } = recipe;
  if (velOutfit) {
    const chosen = (await loadOutfits()).find(({ id }) => id === velOutfit);
    if (!chosen) throw new Error('Selected complete outfit is unavailable');
    return chosen;
  }
  if (velOutfit === null || presetId !== 'business') return undefined;
  // Nobody asked for the default outfit, so the base avatar will do without a catalogue.
  const outfits = await loadOutfits().catch(() => []);
  return outfits.find((outfit) => outfit.isDefault && !outfit.deprecated);
}

/** An outfit that lists the slots it fills leaves hair, beard, headwear and glasses as they were. */
export function leavesOwnHead({ hides = [] }: WardrobeItem): boolean {
  return hides.length > 0;
}

async function loadOutfits(): Promise<WardrobeItem[]> {
  const { items } = await loadWardrobeCatalog();
  return items.filter(({ slot, kind }) => slot === 'outfit' && kind === 'complete-avatar');
}

/** The short style is a piece of its own, worn over the base avatar's close crop. */
export function wantedItemIds({ velHair, velWardrobe }: CharacterRecipe): string[] {
  const wardrobe = { ...velWardrobe };
  wardrobe.eyebrows = eyebrowPiece(wardrobe.eyebrows);
  if (velHair === 'Short') wardrobe.hair ||= 'hair-short';
  return Object.values(wardrobe).flatMap((id) => id || []);
}

/** Ids that the catalogue does not hold are skipped. */
export function choosePieces(
  ids: readonly string[],
  catalogue: readonly WardrobeItem[],
  outfit?: WardrobeItem,
) {
  const found = ids.flatMap((id) => catalogue.find((item) => item.id === id) ?? []);
  const hidden = new Set([outfit, ...found].flatMap((item) => item?.hides ?? []));
  return {
    pieces: found.filter(({ slot }) => slot !== 'outfit' && !hidden.has(slot)),
    hidesHair: hidden.has('hair'),
  };
}
