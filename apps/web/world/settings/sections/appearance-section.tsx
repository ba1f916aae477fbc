/*
 * Puts together the appearance section from independent groups: theme, scenery, accent, language
 * and size, panels, and the HUD. The groups pass nothing to one another; each reads the
 * preferences store and writes its changes straight back, so a change takes effect without a save
 * button.
 */
import { Monitor, Moon, Sun } from 'lucide-react';
import { RadioCards } from '#core/kit/forms/radios.tsx';
import { OverlayField, OverlaySelect } from '#core/kit/overlay/fields.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { BackdropPicker } from '#world/builder/backdrop-picker.tsx';
import { ColourField, PreferenceRange, SettingsGroup } from '#world/settings/settings-controls.tsx';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { useWorldText } from '#world/vocabulary/world-texts.ts';
import { AccentGroup } from './accent-group.tsx';
import { HudSection } from './hud-section.tsx';

export function AppearanceSection() {
  return (
    <>
      <ThemeGroup />
      <SceneryGroups />
      <AccentGroup />
      <LanguageGroup />
      <PanelsGroup />
      <HudSection />
    </>
  );
}

/**
 * The theme goes through `chooseLook`, as the accent presets do, and not through the plain
 * `setSetting` that the other groups use.
 */
function ThemeGroup() {
  const { t } = useWorldText();
  const { themeMode, chooseLook } = usePreferences();
  return (
    <SettingsGroup title={t('themeHeading')} lead={t('themeLead')}>
      <RadioCards
        actsAgain // the dashboard follows the office from then on
        label={t('themeHeading')}
        columns={3}
        value={themeMode}
        options={[
          { value: 'light', label: t('themeLight'), icon: <Sun /> },
          { value: 'dark', label: t('themeDark'), icon: <Moon /> },
          { value: 'system', label: t('themeSystem'), icon: <Monitor /> },
        ]}
        onChange={(mode) => chooseLook({ themeMode: mode })}
      />
    </SettingsGroup>
  );
}

/**
 * Two choices about the scenery, stored as separate preferences. Both can follow the office: the
 * outlines through their 'office' value, the background through the picker's `follow` option.
 */
function SceneryGroups() {
  const { t } = useWorldText();
  const { worldBackground, zoneOutlines, setSetting } = usePreferences();
  // Undefined while no world is loaded. The metadata may hold something other than a string, so
  // the type is checked below before the value is passed on as an id.
  const ofOffice = worldUiStore(({ world }) => world?.metadata.backgroundImage);
  return (
    <>
      <SettingsGroup title={t('worldBackgroundHeading')} lead={t('worldBackgroundLead')}>
        <BackdropPicker
          follow
          value={worldBackground}
          officeId={typeof ofOffice === 'string' ? ofOffice : undefined}
          onChange={(id) => setSetting('worldBackground', id)}
        />
      </SettingsGroup>
      <SettingsGroup title={t('zoneOutlinesHeading')} lead={t('zoneOutlinesLead')}>
        <RadioCards
          label={t('zoneOutlinesHeading')}
          columns={3}
          value={zoneOutlines}
          options={[
            { value: 'office', label: t('zoneOutlinesOffice') },
            { value: 'show', label: t('zoneOutlinesShow') },
            { value: 'hide', label: t('zoneOutlinesHide') },
          ]}
          onChange={(choice) => setSetting('zoneOutlines', choice)}
        />
      </SettingsGroup>
    </>
  );
}

/**
 * Language and interface size share a group. The size runs from 0.8 to 1.5, so the largest
 * interface is nearly twice the smallest.
 */
function LanguageGroup() {
  // The select shows the language the texts are really in, taken from the text hook, and writes
  // the choice to the preferences.
  const { t, language } = useWorldText();
  return (
    <SettingsGroup title={t('languageAndSize')}>
      <OverlayField label={t('language')}>
        <OverlaySelect
          value={language}
          options={[
            { value: 'en', label: t('english') },
            { value: 'ar', label: t('arabic') },
          ]}
          onChange={(chosen) => usePreferences.getState().setSetting('language', chosen)}
        />
      </OverlayField>
      <PreferenceRange field="uiScale" label="uiScale" hint="uiScaleHint" min={0.8} max={1.5} />
    </SettingsGroup>
  );
}

/**
 * Tint and opacity of the panels. Opacity ends at 0.5 and 0.98, so the slider can make a panel
 * neither fully clear nor fully solid; steps of 0.01 give 48 moves between the two.
 */
function PanelsGroup() {
  const { t } = useWorldText();
  // `autoContrast` is only read here, to add a hint below the opacity slider; its switch is in the
  // accessibility section.
  const { glassTint, autoContrast, setSetting } = usePreferences();
  return (
    <SettingsGroup title={t('panelsHeading')} lead={t('panelsLead')}>
      <ColourField
        label={t('glassTintLabel')}
        value={glassTint}
        onChange={(colour) => setSetting('glassTint', colour)}
      />
      <PreferenceRange
        field="glassOpacity"
        label="glassOpacityLabel"
        hint={autoContrast ? 'glassOpacityContrastHint' : undefined}
        min={0.5}
        max={0.98}
        step={0.01}
      />
    </SettingsGroup>
  );
}
