/*
 * Edits the graphics preferences and shows the current performance below them. The controls read
 * and write the preference store, while the closing line reads the world UI store, so the quality
 * named there can differ from the chosen one.
 */
import { OverlayField, OverlaySelect } from '#core/kit/overlay/fields.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { PreferenceRange, PreferenceToggle } from '#world/settings/settings-controls.tsx';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { useWorldText } from '#world/vocabulary/world-texts.ts';
import './sections.css';

/**
 * Each entry is both the stored value and the key of its text, so a new quality also needs a text
 * of the same name.
 */
const QUALITIES = ['auto', 'low', 'medium', 'high', 'ultra'] as const;

export function GraphicsSection() {
  const { t } = useWorldText();
  const { quality, setSetting } = usePreferences();
  return (
    <>
      <OverlayField label={t('quality')} hint={t('qualityHint')}>
        <OverlaySelect
          value={quality}
          options={QUALITIES.map((value) => ({ value, label: t(value) }))}
          onChange={(chosen) => setSetting('quality', chosen)}
        />
      </OverlayField>
      <PreferenceRange
        field="renderScale"
        label="renderScale"
        hint="renderScaleHint"
        min={0.5}
        max={1.5}
      />
      <PreferenceToggle field="shadows" label="shadows" hint="shadowsHint" />
      <PreferenceToggle field="antialiasing" label="antialiasing" hint="antialiasingHint" />
      <PerformanceLine />
    </>
  );
}

function PerformanceLine() {
  const { t } = useWorldText();
  // A quality that is not in the list is shown as 'auto'.
  const { quality, fps } = worldUiStore(({ performance }) => performance);
  // The fixed direction keeps name, dot and number in order on a right-to-left page, and `bdi`
  // isolates the translated name.
  return (
    <p className="velkari-performance">
      {t('currentPerformance')}
      <b dir="ltr">
        <bdi>{t(QUALITIES.includes(quality) ? quality : 'auto')}</bdi>
        {` · ${fps} FPS`}
      </b>
    </p>
  );
}
