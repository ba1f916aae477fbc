import type { DraftKind, MailAttachment, MailDraft, MailMessage } from '#contracts/mailbox/mail.ts';
import type { DraftSession } from '#mailbox/compose/draft/draft-session.ts';
import { isFile } from '#mailbox/kit/attachment-rules.ts';
import type { MailboxApi } from '#mailbox/mailbox-api.ts';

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

/** A draft as the service has it. */
export async function fetchDraft(api: MailboxApi, mailboxId: string, id: string) {
  // The draft itself does not name its files.
  const [draft, body] = await Promise.all([api.draft(mailboxId, id), api.body(mailboxId, id)]);
  const attachments = body.attachments.filter(isFile);
  return { kind: draft.kind, mailboxId, draft, attachments } satisfies ComposeSeed;
}
