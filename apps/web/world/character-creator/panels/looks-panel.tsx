/*
 * Shows the character presets as portraits to start from. Choosing one replaces the whole
 * appearance, body included, and is a single step to undo.
 */
import { localName } from '#rules/texts/local-name.ts';
import { matchesPreset, useCharacterPresets } from '#world/avatar/presets.ts';
import { useCharacterText } from '#world/character-creator/character-texts.ts';
import { startFrom } from '#world/character-creator/look-changes.ts';
import type { Editing } from './editing.ts';
import { TileGroup } from './tile-group.tsx';

export function LooksPanel({ look, commit, wornOutfit }: Editing) {
  const { t, language } = useCharacterText();
  const tiles = useCharacterPresets().map((preset) => ({
    id: preset.key,
    label: localName(language, preset) ?? preset.key,
    picture: preset.thumbnail,
    isChosen: !wornOutfit && matchesPreset(look, preset),
    choose: () => commit(startFrom(preset.appearance)),
  }));
  return (
    <section>
      <p className="vk-lead">{t('startingLookLead')}</p>
      <TileGroup label={t('startingLook')} kind="look" tiles={tiles} />
    </section>
  );
}
