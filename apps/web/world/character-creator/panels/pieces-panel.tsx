/*
 * Edits one wardrobe slot: tiles for the pieces on offer and, if the worn piece can be tinted, a
 * colour picker. The slot comes in as a prop, so the same component serves tops, shoes, headwear
 * and the rest.
 */
import { effectiveWardrobe } from '#rules/avatar/looks.ts';
import { localName } from '#rules/texts/local-name.ts';
import { wardrobeThumbnail } from '#world/avatar/thumbnails.ts';
import type { WardrobeItem } from '#world/avatar/wardrobe.ts';
import { useCharacterText } from '#world/character-creator/character-texts.ts';
import { tintPiece, wearPiece } from '#world/character-creator/look-changes.ts';
import { offeredIn } from '#world/character-creator/wardrobe-offer.ts';
import { CREATOR_CATEGORIES, REQUIRED_SLOTS, type SlotPanel } from './categories.ts';
import { CLOTHING_SWATCHES, ColorPicker } from './color-picker.tsx';
import type { Editing } from './editing.ts';
import { type Tile, TileGroup } from './tile-group.tsx';

const PLACEHOLDERS = [1, 2, 3, 4, 5];

export function PiecesPanel({
  slot,
  look,
  commit,
  catalogue,
  items,
}: Editing & { slot: SlotPanel }) {
  const { t, language } = useCharacterText();
  // The effective wardrobe rather than the look's own, so a piece that comes from the preset is
  // marked as worn too.
  const wornId = effectiveWardrobe(look)[slot];
  const pieces = offeredIn(slot, items, wornId);
  // Undefined when nothing is worn or the piece is not on offer, for instance while the catalogue
  // loads; then there is no colour picker.
  const worn = pieces.find(({ id }) => id === wornId);

  // Null is the tile for wearing nothing: its id is "none", and choosing it empties the slot.
  const tileOf = (piece: WardrobeItem | null): Tile => ({
    id: piece?.id ?? 'none',
    label: piece ? (localName(language, piece) ?? piece.id) : t('noneOption'),
    picture: piece?.thumbnail ?? wardrobeThumbnail(slot, piece?.id ?? 'none')?.path,
    isChosen: (piece?.id ?? null) === wornId,
    choose: () => commit(wearPiece(slot, piece)),
  });
  // A required slot gets no such tile, so its piece can be exchanged here but not taken off.
  const tiles = (REQUIRED_SLOTS.includes(slot) ? pieces : [null, ...pieces]).map(tileOf);
  // Loading shows placeholders. After a failure the tiles appear without the note about missing
  // items, as the wardrobe around this panel reports the failure.
  const isLoading = catalogue === 'loading';

  return (
    <>
      {isLoading ? (
        <>
          <div className="cc-placeholders" aria-busy>
            {PLACEHOLDERS.map((key) => (
              <span key={key} />
            ))}
          </div>
          <p className="vk-note">{t('loadingWardrobe')}</p>
        </>
      ) : (
        <TileGroup label={t(CREATOR_CATEGORIES[slot])} kind="part" tiles={tiles} />
      )}
      {catalogue === 'loaded' && pieces.length === 0 && <p className="vk-note">{t('noItems')}</p>}
      {worn?.tintable && (
        <ColorPicker
          title={t('colorLabel')}
          colors={CLOTHING_SWATCHES}
          value={look.colors?.[slot]}
          fallback={worn.color ?? '#3b4358'}
          customLabel={t('custom')}
          onPick={(colour, group) => commit(tintPiece(slot, colour), group)}
        />
      )}
    </>
  );
}
