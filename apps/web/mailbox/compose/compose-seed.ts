import type { DraftKind, MailAttachment, MailDraft, MailMessage } from '#contracts/mailbox/mail.ts';
import type { DraftSession } from '#mailbox/compose/draft/draft-session.ts';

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
  /** Already being written; the composer only shows it again. */
  session?: DraftSession;
  /** A suggested reply. */
  draftText?: string;
}
