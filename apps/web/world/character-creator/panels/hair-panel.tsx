/*
 * Offers built-in hair styles and hair pieces from the catalogue as one group of tiles, with a
 * colour picker below. A look can hold both a style and a piece, and here the piece takes
 * precedence.
 */
import { HAIR_STYLES } from '#rules/avatar/appearance.ts';
import { LOOK_PRESETS } from '#rules/avatar/looks.ts';
import { localName } from '#rules/texts/local-name.ts';
import { wardrobeThumbnail } from '#world/avatar/thumbnails.ts';
import { useCharacterText } from '#world/character-creator/character-texts.ts';
import { setFields } from '#world/character-creator/look-changes.ts';
import { offeredHair } from '#world/character-creator/wardrobe-offer.ts';
import { ColorPicker, HAIR_SWATCHES } from './color-picker.tsx';
import type { Editing } from './editing.ts';
import { TileGroup } from './tile-group.tsx';

export function HairPanel({ look, commit, items }: Editing) {
  const { t, language } = useCharacterText();
  // Null while a piece is worn, so that no style tile is marked beside it.
  const wornStyle = look.hairItemId ? null : (look.hair ?? LOOK_PRESETS[look.presetId].hair);
  const styles = HAIR_STYLES.map((hair) => ({
    id: hair,
    label: t(hair === 'none' ? 'noneOption' : `hair_${hair}`),
    picture: wardrobeThumbnail('hair', hair)?.path,
    isChosen: hair === wornStyle,
    // The piece has to be cleared too, or it would still count as the hair worn.
    choose: () => commit(setFields({ hair, hairItemId: null })),
  }));
  // The prefix keeps the ids of pieces apart from those of styles, since TileGroup finds the
  // chosen tile by its id.
  const pieces = offeredHair(items, look).map((piece) => ({
    id: `piece:${piece.id}`,
    label: localName(language, piece) ?? piece.id,
    picture: piece.thumbnail,
    isChosen: piece.id === look.hairItemId,
    choose: () => commit(setFields({ hairItemId: piece.id })),
  }));
  return (
    <>
      <TileGroup label={t('hairStyle')} kind="part" tiles={[...styles, ...pieces]} />
      <ColorPicker
        title={t('hairColorLabel')}
        colors={HAIR_SWATCHES}
        value={look.hairColor}
        fallback="#3a2618"
        customLabel={t('custom')}
        onPick={(hairColor, group) => commit(setFields({ hairColor }), group)}
      />
    </>
  );
}
