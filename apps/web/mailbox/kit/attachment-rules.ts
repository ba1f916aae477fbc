import type { MailAttachment } from '#contracts/mailbox/mail.ts';
import { MAILBOX_LIMITS } from '#contracts/mailbox/mailbox-limits.ts';

const LOGO_BYTES = 10_000;

/** Phones put photos into the text. Smaller pictures there are logos, which nobody keeps. */
export function isFile({ inline, sizeBytes }: MailAttachment): boolean {
  return !inline || sizeBytes > LOGO_BYTES;
}

/**
 * Codes on tickets are as small as logos, so all pictures go along. Only a long exchange has more
 * than one mail may carry, with the same logos below each answer: there, each goes once.
 */
export function forwardedFiles(attachments: readonly MailAttachment[]): readonly MailAttachment[] {
  const most = MAILBOX_LIMITS.maxAttachmentsPerMessage;
  if (attachments.length <= most) return attachments;
  const files = attachments.filter(isFile);
  const pictures = new Map(
    attachments
      .filter((one) => !isFile(one))
      .map((one) => [`${one.filename} ${one.sizeBytes}`, one]),
  );
  return [...files, ...[...pictures.values()].slice(0, Math.max(most - files.length, 0))];
}
