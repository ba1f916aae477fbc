/*
 * Lets the user choose a preset for the heads-up display, switch its elements one by one, or reset
 * it. All state lives in the preference store, whose own actions do the work, so this section only
 * maps values to texts and passes choices on.
 */
import { RadioCards } from '#core/kit/forms/radios.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { PreferenceToggle, SettingsGroup } from '#world/settings/settings-controls.tsx';
import { useWorldText } from '#world/vocabulary/world-texts.ts';

/** Those that the heads-up display really follows. */
const ELEMENTS = [
  ['search', 'hudSearch'],
  ['minimap', 'hudMinimap'],
  ['meetingHints', 'hudMeetingHints'],
  ['controlLabels', 'hudControlLabels'],
] as const;

/**
 * The four elements sit nested under `hud` and therefore go through `setHUD`. `hudAutoHide` is a
 * top-level preference and can use the generic `PreferenceToggle`. In each pair of `ELEMENTS` the
 * first entry is the key in `hud`, the second the key of its label.
 */
export function HudSection() {
  const { t } = useWorldText();
  const { hud, hudPreset, setHUD, setHUDPreset, resetHUD } = usePreferences();
  return (
    <SettingsGroup title={t('hudHeading')} lead={t('hudLead')}>
      <RadioCards
        label={t('hudPresetLabel')}
        columns={4}
        value={hudPreset}
        options={[
          { value: 'minimal', label: t('hudMinimal') },
          { value: 'balanced', label: t('hudBalanced') },
          { value: 'full', label: t('hudFull') },
          { value: 'custom', label: t('hudCustom') },
        ]}
        onChange={setHUDPreset}
      />
      <div>
        {ELEMENTS.map(([element, label]) => (
          <Toggle
            key={element}
            label={t(label)}
            checked={hud[element]}
            onChange={(isOn) => setHUD(element, isOn)}
          />
        ))}
        <PreferenceToggle field="hudAutoHide" label="hudAutoHideLabel" />
      </div>
      <p className="vk-note">{t('hudAlwaysVisible')}</p>
      <SecondaryButton size="sm" onClick={resetHUD}>
        {t('hudReset')}
      </SecondaryButton>
    </SettingsGroup>
  );
}
