/*
 * Lets a person choose the light or dark mode and the accent colour, and writes the choice
 * straight to the shared preferences. The card keeps no state of its own: what it marks is worked
 * out from the stored look and from whether the dashboard is linked to it. The reset button, shown
 * only while linked, clears that link and nothing else.
 */
import { Monitor, Moon, RotateCcw, Sun } from 'lucide-react';
import { RadioColours } from '#core/kit/forms/radios.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { ACCENT_PRESETS } from '#core/preferences/theme.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts } from '#rules/texts/text-table.ts';

/**
 * Each entry is English, then Arabic. The names of the modes and accents double as keys here, so a
 * new accent preset needs an entry of the same name.
 */
const TEXTS = defineTexts({
  title: ['Appearance', 'المظهر'],
  mode: ['Mode', 'الوضع'],
  light: ['Light', 'فاتح'],
  dark: ['Dark', 'داكن'],
  system: ['System', 'حسب الجهاز'],
  accent: ['Accent', 'لون التمييز'],
  shared: [
    'What you choose here applies to the dashboard and the office on this device.',
    'يُطبَّق ما تختاره هنا على لوحة التحكم والمكتب في هذا الجهاز.',
  ],
  reset: ['Restore the dashboard’s own look', 'استعادة المظهر الأصلي للوحة التحكم'],
  blue: ['Blue', 'أزرق'],
  violet: ['Violet', 'بنفسجي'],
  cyan: ['Cyan', 'سماوي'],
  green: ['Green', 'أخضر'],
  orange: ['Orange', 'برتقالي'],
  rose: ['Rose', 'وردي'],
  monochrome: ['Grey', 'رمادي'],
});

/**
 * `as const` keeps the values as exact literals, which serve both as text keys and as the
 * `themeMode` to store.
 */
const MODES = [
  { value: 'light', icon: <Sun /> },
  { value: 'dark', icon: <Moon /> },
  { value: 'system', icon: <Monitor /> },
] as const;

/**
 * `Object.keys` is typed as plain strings, so the cast restores the preset names. The order of the
 * presets is the order of the colours on the card.
 */
const ACCENTS = Object.keys(ACCENT_PRESETS) as (keyof typeof ACCENT_PRESETS)[];

/** Until it is linked, the dashboard is light and has its own accent, whatever the office wears. */
export function AppearanceCard() {
  const t = useTexts(TEXTS);
  const { themeMode, accentPreset, dashboardLinked, chooseLook, setSetting } = usePreferences();
  // Undefined leaves no colour marked. With 'rose' stored but no link, the card shows light and no
  // accent; once linked, it shows the stored mode and rose.
  const accent = dashboardLinked ? accentPreset : undefined;

  return (
    <Card title={t('title')}>
      <div className="st-stack">
        <div className="st-row">
          <strong>{t('mode')}</strong>
          <SegmentedControl
            label={t('mode')}
            items={MODES.map((mode) => ({ ...mode, label: t(mode.value) }))}
            value={dashboardLinked ? themeMode : 'light'}
            onChange={(mode) => chooseLook({ themeMode: mode })}
          />
        </div>
        <div className="st-row">
          <strong>{t('accent')}</strong>
          <RadioColours
            label={t('accent')}
            options={ACCENTS.map((value) => ({
              value,
              label: t(value),
              tip: t(value),
              colour: ACCENT_PRESETS[value],
            }))}
            value={accent}
            onChange={(accentPreset) => chooseLook({ accentPreset })}
          />
        </div>
        <p className="app-note">{t('shared')}</p>
        {dashboardLinked && (
          <Button
            size="sm"
            icon={<RotateCcw />}
            onClick={() => setSetting('dashboardLinked', false)}
          >
            {t('reset')}
          </Button>
        )}
      </div>
    </Card>
  );
}
