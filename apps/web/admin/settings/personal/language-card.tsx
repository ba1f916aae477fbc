/*
 * Lets a person choose the interface language and stores it at once in the preferences.
 */
import { useSettingsText } from '#admin/settings-texts.ts';
import { Card } from '#core/kit/page/card.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { LANGUAGE_OPTIONS } from '#core/texts/language-options.ts';

export function LanguageCard() {
  const { s, language } = useSettingsText();
  // Only the setter is taken from the preferences. The marked language comes from the texts in
  // use, so the control shows the language the card is written in.
  const setSetting = usePreferences((preferences) => preferences.setSetting);
  return (
    <Card title={s('languageRegion')}>
      <div className="st-stack">
        <div className="st-row">
          <strong>{s('language')}</strong>
          <SegmentedControl
            label={s('language')}
            items={LANGUAGE_OPTIONS}
            value={language}
            onChange={(chosen) => setSetting('language', chosen)}
          />
        </div>
        <p className="app-note">{s('languageNote')}</p>
      </div>
    </Card>
  );
}
