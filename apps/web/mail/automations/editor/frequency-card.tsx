/*
 * Edits how many emails an automation may send per day and per week, with either bound left open.
 * The parent owns the limit; each change is merged with the bound that was not touched and handed
 * back whole.
 */
import type { FrequencyLimit } from '#contracts/mail/automations/automations.ts';
import { AUTOMATION_BOUNDS } from '#contracts/mail/mail-limits.ts';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useAutomationText } from '#mail/automations/automation-texts.ts';

/**
 * Stands in for a null limit, so both inputs have a value to show.
 */
const NO_LIMIT: FrequencyLimit = { maxPerDay: null, maxPerWeek: null };

interface FrequencyCardProps {
  limit: FrequencyLimit | null;
  onChange(limit: FrequencyLimit | null): void;
}

export function FrequencyCard({ limit, onChange }: FrequencyCardProps) {
  const { t } = useAutomationText();
  const shown = limit ?? NO_LIMIT;
  function change(changes: Partial<FrequencyLimit>) {
    const changed = { ...shown, ...changes };
    // Two open bounds become null again, so "no limit" has a single form. Starting from null, a
    // daily 2 gives 2 and null; clearing it gives null, not an object of two nulls.
    onChange(changed.maxPerDay === null && changed.maxPerWeek === null ? null : changed);
  }
  return (
    <Card title={t('frequencyTitle')}>
      <div className="mail-stack">
        <p className="app-note">{t('frequencyLead')}</p>
        <div className="mail-fields">
          <Field label={t('maxPerDay')}>
            <NumberInput
              {...AUTOMATION_BOUNDS.maxPerDay}
              value={shown.maxPerDay}
              onChange={(maxPerDay) => change({ maxPerDay })}
            />
          </Field>
          <Field label={t('maxPerWeek')}>
            <NumberInput
              {...AUTOMATION_BOUNDS.maxPerWeek}
              value={shown.maxPerWeek}
              onChange={(maxPerWeek) => change({ maxPerWeek })}
            />
          </Field>
        </div>
        <p className="app-note">{t('frequencyCompanyDefault')}</p>
      </div>
    </Card>
  );
}
