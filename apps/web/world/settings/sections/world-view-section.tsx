/*
 * Offers the choice of camera and the speeds for looking around and zooming. The speeds are plain
 * preferences, while a change of camera goes through the running engine.
 */
import { Box, Eye, PersonStanding } from 'lucide-react';
import { RadioCards } from '#core/kit/forms/radios.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { PreferenceRange, SettingsGroup } from '#world/settings/settings-controls.tsx';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { useWorldText } from '#world/vocabulary/world-texts.ts';

/**
 * Shared by both sliders. As they use the default format, the range from 0.2 to 3 reads as 20% to
 * 300%, in steps of 10%.
 */
const SPEEDS = { min: 0.2, max: 3, step: 0.1 };

export function WorldViewSection() {
  const { t } = useWorldText();
  const engine = useWorldClient();
  // The card shows the stored preference, but a choice calls `engine.changeCamera`. The selection
  // therefore moves only once that preference has changed, not by the click alone.
  const camera = usePreferences((preferences) => preferences.camera);
  return (
    <>
      <SettingsGroup title={t('perspective')} lead={t('perspectiveLead')}>
        <RadioCards
          label={t('perspective')}
          value={camera}
          options={[
            { value: 'isometric', label: t('isometric'), note: t('perspIsoHint'), icon: <Box /> },
            {
              value: 'third-person',
              label: t('third'),
              note: t('perspThirdHint'),
              icon: <PersonStanding />,
            },
            { value: 'first-person', label: t('first'), note: t('perspFirstHint'), icon: <Eye /> },
          ]}
          onChange={(mode) => engine.changeCamera(mode)}
        />
      </SettingsGroup>
      <SettingsGroup title={t('lookAndZoom')}>
        <PreferenceRange
          field="sensitivity"
          label="lookSensitivity"
          hint="lookSensitivityHint"
          {...SPEEDS}
        />
        <PreferenceRange field="zoomSpeed" label="zoomSpeed" hint="zoomSpeedHint" {...SPEEDS} />
      </SettingsGroup>
    </>
  );
}
