/*
 * Gives sender lists one shared wording for a blocked sender, or undefined when no reason applies,
 * so the option then carries no note.
 */
import type { Sender } from '#contracts/mail/sending/sending.ts';
import { senderReasonKey } from '#mail/sending/senders/sender-reason.ts';
import { useSendingText } from '#mail/sending/sending-texts.ts';

/** Why a sender cannot be chosen. */
export function useBlockReason(): (sender: Sender) => string | undefined {
  const { t } = useSendingText();
  return (sender) => {
    const key = senderReasonKey(sender);
    return key ? t(key) : undefined;
  };
}
