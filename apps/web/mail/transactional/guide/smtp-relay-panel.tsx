/*
 * Tells whether the SMTP relay can be used, as a status chip and a sentence that both follow from
 * one flag.
 */
import { Card } from '#core/kit/page/card.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { MailStatusChip } from '#mail/kit/status-chip.tsx';
import { useTransactionalApi } from '#mail/transactional/transactional-api.ts';
import { useTransactionalText } from '#mail/transactional/transactional-texts.ts';

/** Only administrators may ask; for everybody else, as for a failure, there is none. */
export function SmtpRelayPanel({ isAdmin }: { isAdmin: boolean }) {
  const { t } = useTransactionalText();
  const api = useTransactionalApi();
  // Without the admin role no request is sent and the resource holds null. `isAdmin` is a
  // dependency because the loader reads it.
  const { data } = useResource(async () => (isAdmin ? api.smtp() : null), [api, isAdmin]);
  // The comparison with true turns null and data that has not arrived into false, so the panel
  // says "unavailable" while it is still loading.
  const isAvailable = data?.available === true;
  return (
    <Card
      role="status"
      aria-label={t('smtp')}
      title={t('smtp')}
      action={<MailStatusChip value={isAvailable ? 'active' : 'unavailable'} />}
    >
      <p>{t(isAvailable ? 'smtpAvailable' : 'smtpUnavailable')}</p>
    </Card>
  );
}
