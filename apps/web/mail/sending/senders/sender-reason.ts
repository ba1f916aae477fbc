import type { Sender } from '#contracts/mail/sending/sending.ts';

/** The text that tells why an address cannot send yet. Newer services may know more reasons. */
export function senderReasonKey({ status, reason }: { status: Sender['status']; reason: string }) {
  if (status === 'verified') return null;
  if (reason === 'domain_pending' || reason === 'address_pending') {
    return `senderReason_${reason}` as const;
  }
  return !reason && status === 'failed' ? 'senderReason_failed' : 'senderReason_pending';
}
