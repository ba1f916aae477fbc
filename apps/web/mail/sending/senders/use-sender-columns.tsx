/*
 * Builds the table columns for senders: name, address and status. The status column adds the text
 * chosen by senderReasonKey, so the table and the note after a verification explain a sender in
 * the same words.
 */
import type { Sender } from '#contracts/mail/sending/sending.ts';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { MailStatusChip } from '#mail/kit/status-chip.tsx';
import { useSendingText } from '#mail/sending/sending-texts.ts';
import { senderReasonKey } from './sender-reason.ts';
import '#mail/sending/sending.css';

export function useSenderColumns(): TableColumn<Sender>[] {
  const { t } = useSendingText();
  return [
    {
      key: 'name',
      label: t('name'),
      className: 'app-td-title',
      // The name is set in bdi so that one written in the other direction cannot reorder the badge
      // beside it.
      render: ({ name, isDefault }) => (
        <span className="mail-line">
          <bdi>{name}</bdi>
          {isDefault && <Chip tone="info">{t('defaultBadge')}</Chip>}
        </span>
      ),
    },
    { key: 'email', label: t('email'), render: ({ email }) => <bdi dir="ltr">{email}</bdi> },
    {
      key: 'status',
      label: t('status'),
      render(sender) {
        // Null for a verified sender, which then shows its chip alone. A pending one with the
        // reason domain_pending gets senderReason_domain_pending.
        const reason = senderReasonKey(sender);
        return (
          <span className="mail-line">
            <MailStatusChip value={sender.status} />
            {reason && <small className="app-note">{t(reason)}</small>}
          </span>
        );
      },
    },
  ];
}
