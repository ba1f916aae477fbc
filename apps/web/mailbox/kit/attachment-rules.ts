import type { MailAttachment } from '#contracts/mailbox/mail.ts';
import { MAILBOX_LIMITS } from '#contracts/mailbox/mailbox-limits.ts';

const LOGO_BYTES = 10_000;

/** Phones put photos into the text. Smaller pictures there are logos, which nobody keeps. */
export function isFile({ inline, sizeBytes }: MailAttachment): boolean {
  return !inline || sizeBytes > LOGO_BYTES;
}

/**
 * Codes on tickets are as small as logos, so all pictures go along. Only a long exchange has more
 * than one mail may carry, with the same logos below each answer.
 */
export function forwardedFiles(attachments: readonly MailAttachment[]): readonly MailAttachment[] {
  const isTooMany = attachments.length > MAILBOX_LIMITS.maxAttachmentsPerMessage;
  return isTooMany ? attachments.filter(isFile) : attachments;
}
