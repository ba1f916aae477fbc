/*
 * Lists the complete outfits and shows a notice with a way back to separate pieces while one is
 * worn. Wearing or leaving an outfit sets outfitId alone, so the pieces chosen before stay in the
 * look and return afterwards.
 */
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { localName } from '#rules/texts/local-name.ts';
import { outfitThumbnailPath } from '#world/avatar/thumbnails.ts';
import { useCharacterText } from '#world/character-creator/character-texts.ts';
import type { Commit } from '#world/character-creator/history.ts';
import { setFields } from '#world/character-creator/look-changes.ts';
import type { Editing } from './editing.ts';
import { TileGroup } from './tile-group.tsx';

export function OutfitsPanel({ commit, outfits, wornOutfit }: Editing) {
  const { language, t } = useCharacterText();
  const tiles = outfits.map((outfit) => ({
    id: outfit.id,
    label: localName(language, outfit) ?? outfit.id,
    picture: outfit.thumbnail ?? outfitThumbnailPath(outfit.id),
    isChosen: outfit === wornOutfit,
    choose: () => commit(setFields({ outfitId: outfit.id })),
  }));
  return (
    <>
      <TileGroup label={t('outfits')} kind="look" tiles={tiles} />
      {wornOutfit && <OutfitNotice text="outfitWorn" commit={commit} />}
    </>
  );
}

interface OutfitNoticeProps {
  text: 'outfitWorn' | 'outfitLocked';
  commit: Commit;
}

/**
 * Also used in place of the panels for hair and single pieces, which an outfit locks. Its button
 * sets outfitId to null rather than removing it, since an absent id can mean a default outfit.
 */
export function OutfitNotice({ text, commit }: OutfitNoticeProps) {
  const { t } = useCharacterText();
  return (
    <Callout>
      <div className="cc-outfit-notice">
        <p>{t(text)}</p>
        <SecondaryButton size="sm" onClick={() => commit(setFields({ outfitId: null }))}>
          {t('pieces')}
        </SecondaryButton>
      </div>
    </Callout>
  );
}
