import { type AvatarAppearance, LOOK_IDS, type WardrobeSlot } from '#rules/avatar/appearance.ts';
import {
  effectiveWardrobe,
  LOOK_PRESETS,
  lookPresetAppearance,
  matchingLookId,
} from '#rules/avatar/looks.ts';
import { figureOfLook, withFigure } from '#world/avatar/figure.ts';
import type { WardrobeItem } from '#world/avatar/wardrobe.ts';
import type { LookChange } from './history.ts';

const PLAIN_TROUSERS = 'bottom-trousers';

/** Only choosing another look gives a person another body. */
function keepingFigure(change: LookChange): LookChange {
  return (look) => withFigure(change(look), figureOfLook(look));
}

export function setFields(fields: Partial<AvatarAppearance>): LookChange {
  return keepingFigure((look) => ({ ...look, ...fields }));
}

/** A look in a robe has no trousers, and gets a pair with a top that would leave the legs bare. */
export function wearPiece(slot: WardrobeSlot, piece: WardrobeItem | null): LookChange {
  return keepingFigure((look) => {
    const wardrobe = { ...look.wardrobe, [slot]: piece?.id ?? null };
    const showsLegs = slot === 'top' && !piece?.hides?.includes('bottom');
    if (showsLegs && !effectiveWardrobe(look).bottom) wardrobe.bottom = PLAIN_TROUSERS;
    return { ...look, wardrobe };
  });
}

export function tintPiece(slot: WardrobeSlot, colour: string): LookChange {
  return (look) => ({ ...look, colors: { ...look.colors, [slot]: colour } });
}

/** Null, not absent: without it the business look would put on the catalogue's default outfit. */
export function startFrom(preset: AvatarAppearance): LookChange {
  return () => ({ ...preset, outfitId: null });
}

/** The business woman is stored as "business": once edited, only her figure still tells. */
export const resetLook: LookChange = keepingFigure((look) => {
  const matching = matchingLookId(look);
  const variants = LOOK_IDS.filter((id) => LOOK_PRESETS[id].basePreset === look.presetId);
  const own = [matching, look.presetId, ...variants].find(
    (id) => figureOfLook(lookPresetAppearance(id)) === figureOfLook(look),
  );
  return { ...lookPresetAppearance(own ?? matching), outfitId: null };
});
