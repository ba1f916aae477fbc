import type { MailAttachment } from '#contracts/mailbox/mail.ts';

const LOGO_BYTES = 10_000;

/** Phones put photos into the text. Smaller pictures there are logos, which nobody keeps. */
export function isFile({ inline, sizeBytes }: MailAttachment): boolean {
  return !inline || sizeBytes > LOGO_BYTES;
}
