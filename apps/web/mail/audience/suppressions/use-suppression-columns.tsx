import type { Suppression } from '#contracts/mail/audience/contacts.ts';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import { CONTACT_TEXTS, useContactText } from '#mail/audience/contacts/contact-texts.ts';
import { formatWorkDate } from '#rules/texts/formats.ts';

export function useSuppressionColumns(): TableColumn<Suppression>[] {
  const { t, language } = useContactText();
  return [
    {
      key: 'email',
      label: t('email'),
      className: 'app-td-title',
      render: ({ email }) => <bdi dir="ltr">{email}</bdi>,
    },
    {
      key: 'reason',
      label: t('reason'),
      render: ({ reason }) => t(suppressionReasonKey(reason)),
    },
    { key: 'source', label: t('source'), render: ({ source }) => <bdi>{source || '—'}</bdi> },
    { key: 'note', label: t('note'), render: ({ note }) => <bdi>{note || '—'}</bdi> },
    {
      key: 'created',
      label: t('created'),
      className: 'app-td-muted',
      render: ({ createdAt }) => formatWorkDate(createdAt, language),
    },
  ];
}

/** The service may know further reasons one day. */
function suppressionReasonKey(reason: string) {
  const key = `suppression_${reason}`;
  return CONTACT_TEXTS.has(key) ? key : 'unknown';
}
