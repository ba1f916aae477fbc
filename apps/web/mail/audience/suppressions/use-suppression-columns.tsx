/*
 * Describes the columns of the suppression table, with reason, source and note between the shared
 * email and creation columns. A missing source or note is shown as a dash.
 */
import type { Suppression } from '#contracts/mail/audience/contacts.ts';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import { CONTACT_TEXTS, useContactText } from '#mail/audience/contacts/contact-texts.ts';
import { useRecordColumns } from '#mail/kit/record-columns.tsx';

export function useSuppressionColumns(): TableColumn<Suppression>[] {
  const { t } = useContactText();
  const { email, created } = useRecordColumns();
  return [
    email,
    {
      key: 'reason',
      label: t('reason'),
      render: ({ reason }) => t(suppressionReasonKey(reason)),
    },
    { key: 'source', label: t('source'), render: ({ source }) => <bdi>{source || '—'}</bdi> },
    { key: 'note', label: t('note'), render: ({ note }) => <bdi>{note || '—'}</bdi> },
    created,
  ];
}

/** The service may know further reasons one day. */
function suppressionReasonKey(reason: string) {
  // "manual" becomes "suppression_manual", which has words. A reason without an entry in the table
  // falls back to the key "unknown", so t isn't asked for a text that doesn't exist.
  const key = `suppression_${reason}`;
  return CONTACT_TEXTS.has(key) ? key : 'unknown';
}
