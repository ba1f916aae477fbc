/*
 * Lists the attribution rules in the reader's language, in the order of `ATTRIBUTION_RULES`, whose
 * entries serve as both text keys and React keys.
 */
import { useMailText } from '#mail/mail-texts.ts';
import { ATTRIBUTION_RULES } from './attribution-words.ts';
import { REPORT_TEXTS } from './report-texts.ts';

export function AttributionRules() {
  const { t } = useMailText(REPORT_TEXTS);
  return (
    <ul>
      {ATTRIBUTION_RULES.map((rule) => (
        <li key={rule}>{t(rule)}</li>
      ))}
    </ul>
  );
}
