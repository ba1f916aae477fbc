/*
 * Edits the window in which smart sending may deliver: hours, horizon, confidence and weekdays,
 * under a list of the rules it follows. The window is one object in the draft, and each input
 * replaces one field of it while the rest is copied.
 */
import { WEEKDAYS } from '#contracts/calendar-days.ts';
import type { SmartSendWindow } from '#contracts/mail/campaigns/campaigns.ts';
import { CheckGroup } from '#core/kit/forms/field-groups.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useWizardText } from '#mail/campaigns/wizard/wizard-texts.ts';
import { weekdayName } from '#rules/texts/weekday-name.ts';
import type { DraftEditorProps } from './settings-editor.tsx';

/**
 * Limits for each input, spread into it as props. The satisfies clause ties the keys to fields of
 * the window, and the keys also serve as text keys for the labels. The start hour ends at 23 and
 * the end hour at 24, so a window can reach midnight.
 */
const NUMBERS = {
  startHour: { min: 0, max: 23 },
  endHour: { min: 1, max: 24 },
  horizonHours: { min: 1, max: 72 },
  minConfidence: { min: 0, max: 1, decimal: true },
} as const satisfies Partial<Record<keyof SmartSendWindow, object>>;

const RULES = ['smartRule1', 'smartRule2', 'smartRule3', 'smartRule4'] as const;
const DAYS = [1, 2, 3, 4, 5, 6, 7];

export function SmartWindowEditor({ draft, change }: DraftEditorProps) {
  const { t, language } = useWizardText();
  // Hides the browser's global window within this component.
  const window = draft.smartWindow;
  // CheckGroup works with strings, so the weekdays are turned into text and back: [1, 3] is shown
  // as ['1', '3'] and stored as numbers again. The lookup uses day % 7, so days 1 to 6 keep their
  // index and day 7 wraps to index 0.
  const set = (changes: Partial<SmartSendWindow>) =>
    change({ smartWindow: { ...window, ...changes } });
  return (
    <>
      <section className="mail-smart-rules">
        <h3>{t('smartRules')}</h3>
        <ol>
          {RULES.map((rule) => (
            <li key={rule}>{t(rule)}</li>
          ))}
        </ol>
        <p className="app-note">{t('smartNoInvent')}</p>
      </section>
      <div className="mail-campaign-numbers">
        {(Object.keys(NUMBERS) as (keyof typeof NUMBERS)[]).map((key) => (
          <Field key={key} label={t(key)}>
            <NumberInput
              required
              {...NUMBERS[key]}
              value={window[key]}
              onChange={(value) => set({ [key]: value })}
            />
          </Field>
        ))}
      </div>
      <CheckGroup
        inRow
        needsOne // somebody has to get the mail on some day
        label={t('weekdays')}
        options={DAYS.map((day) => ({
          value: String(day),
          label: weekdayName(WEEKDAYS[day % 7] ?? 'sun', language, 'long'),
        }))}
        value={window.weekdays.map(String)}
        onChange={(days) => set({ weekdays: days.map(Number) })}
      />
    </>
  );
}
