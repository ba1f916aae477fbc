/*
 * Shows the number of people who can get the mail, and below it the other counts of the audience
 * preview, as far as they are above zero.
 */
import type { AudiencePreview } from '#contracts/mail/campaigns/campaigns.ts';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { CHECK_TEXTS } from './check-texts.ts';

/**
 * Each pair names a count in the preview and the key of its label. The rows appear in this order.
 */
const LEFT_OUT = [
  ['selected', 'audienceSelected'],
  ['duplicatesRemoved', 'audienceDuplicates'],
  ['excluded', 'audienceExcluded'],
  ['unsubscribed', 'audienceUnsubscribed'],
  ['pending', 'audiencePending'],
  ['suppressed', 'audienceSuppressed'],
  ['invalid', 'audienceInvalid'],
] as const;

/** Who would get the mail, and why others would not. */
export function AudienceSummary({ audience }: { audience: AudiencePreview }) {
  const { t, language } = useMailText(CHECK_TEXTS);
  // A count that is missing is treated as zero and dropped. With 12 excluded and 0 invalid, only
  // the excluded row remains, and with no row left the list is not drawn.
  const counts = LEFT_OUT.filter(([count]) => (audience[count] ?? 0) > 0);
  return (
    <Card>
      <p>
        {t('audienceEligible')} <strong>{formatMailNumber(audience.eligible, language)}</strong>
      </p>
      {counts.length > 0 && (
        <KeyValueList
          items={counts.map(([count, label]) => ({
            label: t(label),
            value: formatMailNumber(audience[count], language),
          }))}
        />
      )}
    </Card>
  );
}
