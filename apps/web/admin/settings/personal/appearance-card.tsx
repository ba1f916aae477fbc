import { Check, Monitor, Moon, RotateCcw, Sun } from 'lucide-react';
import { useId } from 'react';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { ACCENT_PRESETS, inkOnAccent } from '#core/preferences/theme.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import './appearance-card.css';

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

const MODES = [
  { value: 'light', icon: <Sun /> },
  { value: 'dark', icon: <Moon /> },
  { value: 'system', icon: <Monitor /> },
] as const;

const ACCENTS = Object.keys(ACCENT_PRESETS) as (keyof typeof ACCENT_PRESETS)[];

/** Until it is linked, the dashboard is light and has its own accent, whatever the office wears. */
export function AppearanceCard() {
  const t = useTexts(TEXTS);
  const groupName = useId();
  const { themeMode, accentPreset, dashboardLinked, chooseLook, setSetting } = usePreferences();
  const accent = dashboardLinked ? accentPreset : null;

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
          <div className="vk-swatches" role="radiogroup" aria-label={t('accent')}>
            {ACCENTS.map((preset) => (
              <label
                key={preset}
                data-tip={t(preset)}
                style={{
                  background: ACCENT_PRESETS[preset],
                  color: inkOnAccent(ACCENT_PRESETS[preset]),
                }}
              >
                <input
                  type="radio"
                  name={groupName}
                  aria-label={t(preset)}
                  checked={preset === accent}
                  onChange={() => chooseLook({ accentPreset: preset })}
                />
                {preset === accent && <Check />}
              </label>
            ))}
          </div>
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
