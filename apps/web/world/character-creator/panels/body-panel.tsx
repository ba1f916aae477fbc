/*
 * Lets a person choose a skin tone and a height. Both controls show the look's own value, or a
 * default where it has none, and write through setFields, so the figure stays as it was.
 */
import { SKIN_TINTS } from '#rules/avatar/appearance.ts';
import { LOOK_PRESETS } from '#rules/avatar/looks.ts';
import { wardrobeThumbnail } from '#world/avatar/thumbnails.ts';
import { useCharacterText } from '#world/character-creator/character-texts.ts';
import { setFields } from '#world/character-creator/look-changes.ts';
import type { Editing } from './editing.ts';
import { TileGroup } from './tile-group.tsx';

const SHORTEST_CM = 160;
const SPAN_CM = 30;

export function BodyPanel({ look, commit }: Editing) {
  const { t } = useCharacterText();
  // Without a tint of its own the look wears that of its preset, and that tile is marked.
  const wornTint = look.skinTint ?? LOOK_PRESETS[look.presetId].skinTint;
  const tiles = SKIN_TINTS.map((skinTint) => ({
    id: skinTint,
    label: t(`skin_${skinTint}`),
    picture: wardrobeThumbnail('skin', skinTint)?.path,
    isChosen: skinTint === wornTint,
    choose: () => commit(setFields({ skinTint })),
  }));
  const height = look.height ?? 0.5;
  // The stored height is a fraction from 0 to 1: 0 reads as 160 cm, 0.5 as 175 and 1 as 190. The
  // slider commits under one group, so a drag is undone as a single step.
  const heightText = `${Math.round(SHORTEST_CM + height * SPAN_CM)} ${t('cm')}`;

  return (
    <>
      <section>
        <h4>{t('skinTone')}</h4>
        <TileGroup label={t('skinTone')} kind="part" tiles={tiles} />
      </section>
      <section className="cc-height">
        <h4>
          {t('heightLabel')} <span>{heightText}</span>
        </h4>
        <input
          type="range"
          min={0}
          max={1}
          step={0.02}
          value={height}
          aria-label={t('heightLabel')}
          aria-valuetext={heightText}
          onChange={({ target }) => commit(setFields({ height: target.valueAsNumber }), 'height')}
        />
      </section>
    </>
  );
}
