/*
 * Builds the columns of the webhook table, with labels, numbers and dates in the current language.
 * The text hook supplies both the words and the language, so this must itself be called as a hook
 * from a component.
 */
import type { MailWebhook } from '#contracts/mail/sending/transactional.ts';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { MailStatusChip } from '#mail/kit/status-chip.tsx';
import { useTransactionalText } from '#mail/transactional/transactional-texts.ts';
import { formatWorkDateTime } from '#rules/texts/formats.ts';

export function useWebhookColumns(): TableColumn<MailWebhook>[] {
  const { t, language } = useTransactionalText();
  return [
    {
      key: 'url',
      label: t('url'),
      className: 'app-td-title',
      // The description is a second line below the address and is left out when empty.
      render: ({ url, description }) => (
        <div className="mail-cell">
          <code dir="ltr">{url}</code>
          {description && <small className="app-note">{description}</small>}
        </div>
      ),
    },
    {
      key: 'events',
      label: t('events'),
      // Event names keep their left-to-right order even on a right-to-left page.
      render: ({ events }) => <bdi dir="ltr">{events.join(', ')}</bdi>,
    },
    {
      key: 'status',
      label: t('status'),
      // The failure note depends on the count alone, so a paused webhook can show it too. With
      // `failureCount` 0 the comparison yields false and nothing is rendered.
      render: ({ enabled, failureCount }) => (
        <div className="mail-cell">
          <MailStatusChip value={enabled ? 'active' : 'paused'} />
          {failureCount > 0 && (
            <small className="app-note">
              {t('recentFailures', { count: formatMailNumber(failureCount, language) })}
            </small>
          )}
        </div>
      ),
    },
    {
      key: 'lastDelivery',
      label: t('lastDelivery'),
      className: 'app-td-muted',
      render: ({ lastDeliveryAt }) => formatWorkDateTime(lastDeliveryAt, language),
    },
  ];
}
