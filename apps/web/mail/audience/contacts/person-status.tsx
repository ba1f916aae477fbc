import type { Contact } from '#contracts/mail/audience/contacts.ts';
import { MailStatusChip } from '#mail/kit/status-chip.tsx';
import { useContactText } from './contact-texts.ts';

/** Who said no looks like who was never asked, if "Pending" is all that one reads. */
export function PersonStatus({ person }: { person: Pick<Contact, 'status' | 'pendingReason'> }) {
  const { t } = useContactText();
  const { status, pendingReason } = person;
  return (
    <MailStatusChip value={status}>
      {pendingReason && ` · ${t(`pending_${pendingReason}`)}`}
    </MailStatusChip>
  );
}
