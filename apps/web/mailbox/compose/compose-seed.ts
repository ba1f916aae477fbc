import type {
  DraftKind,
  MailAttachment,
  MailDraft,
  MailMessage,
  MessageBody,
} from '#contracts/mailbox/mail.ts';
import { hasCode } from '#core/service/api-error.ts';
import type { DraftSession } from '#mailbox/compose/draft/draft-session.ts';
import { isFile } from '#mailbox/kit/attachment-rules.ts';
import type { MailboxApi } from '#mailbox/mailbox-api.ts';

/** What the composer starts from. */
export interface ComposeSeed {
  kind: DraftKind;
  mailboxId: string;
  /** What is answered. Of a draft, only where it comes back for whoever meant to begin one. */
  source?: MailMessage;
  /** Still on its way where somebody answers at once; null where it could not be loaded. */
  sourceBody?: MessageBody | Promise<MessageBody | null>;
  /** The draft's own files in its order. */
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
  // The draft itself does not name its files. Where no folder shows it, nothing does.
  const naming = api.body(mailboxId, id).catch((failure) => {
    if (hasCode(failure, 'NOT_FOUND')) return null;
    throw failure;
  });
  const [draft, body] = await Promise.all([api.draft(mailboxId, id), naming]);
  const attachments = body?.attachments.filter(isFile) ?? [];
  return { kind: draft.kind, mailboxId, draft, attachments } satisfies ComposeSeed;
}
