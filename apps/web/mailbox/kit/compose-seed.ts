import type { DraftKind, MailAttachment, MailDraft, MailMessage } from '#contracts/mailbox/mail.ts';

/** What the composer starts from. */
export interface ComposeSeed {
  kind: DraftKind;
  mailboxId: string;
  source?: MailMessage;
  /** The source's text, where it was loaded. */
  sourceText?: string;
  /** What a forward carries along, or the draft's own files in its order. */
  attachments?: MailAttachment[];
  /** Saved earlier; the composer goes on with it. */
  draft?: MailDraft;
  /** A suggested reply. */
  draftText?: string;
}
