import type { DraftKind, MailAttachment, MailMessage } from '#contracts/mailbox/mail.ts';

/** What the composer starts from. */
export interface ComposeSeed {
  kind: DraftKind;
  mailboxId: string;
  source?: MailMessage;
  /** The source's text, where it was loaded. */
  sourceText?: string;
  /** What a forward carries along. */
  attachments?: MailAttachment[];
  /** A suggested reply. */
  draftText?: string;
}
