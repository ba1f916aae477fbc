/*
 * Shows what a trial run of segment rules found: how many contacts match and a sample of them. It
 * keeps no state; the editor passes in the last result and the last error.
 */
import { Users } from 'lucide-react';
import type { SegmentPreview } from '#contracts/mail/audience/segments.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { Card, StatCard } from '#core/kit/page/card.tsx';
import { PersonStatus } from '#mail/audience/contacts/person-status.tsx';
import { useSegmentText } from '#mail/audience/segments/segment-texts.ts';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';

interface PreviewCardProps {
  /**
   * Null before a preview has succeeded, which brings up the introductory note. The total comes
   * from count, not from the length of the sample.
   */
  found: SegmentPreview | null;
  /**
   * May be set together with found: when a later preview fails, the error appears above the
   * earlier result.
   */
  error: DisplayableError | null;
}

export function PreviewCard({ found, error }: PreviewCardProps) {
  const { t, language } = useSegmentText();
  return (
    <Card title={t('segmentPreview')} aria-live="polite">
      <InlineError error={error} />
      {found ? (
        <div className="mail-stack">
          <StatCard
            icon={<Users />}
            tone="primary"
            label={t('contactsCount')}
            value={formatMailNumber(found.count, language)}
          />
          <ul className="mail-rows">
            {found.sample.map((person) => (
              <li key={person.id}>
                <span dir="ltr">{person.email}</span>
                <PersonStatus person={person} />
              </li>
            ))}
          </ul>
        </div>
      ) : (
        <p className="app-note">{t('segmentPreviewLead')}</p>
      )}
    </Card>
  );
}
