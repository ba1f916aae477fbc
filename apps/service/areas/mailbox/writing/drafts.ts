/*
 * Keeps drafts and mirrors each into the drafts folder as a thread with a single message, both
 * under the draft's id. The stored draft is the source: `saveDraft` files the mirror anew each
 * time, and `letterOf` builds from the draft what is mirrored and what is later delivered. Mirror
 * and draft share the same attachment bytes, so taking the mirror away removes records only, and
 * `dropDraftContent` alone removes the uploads' bytes.
 */
import type { MailDraft } from '#contracts/mailbox/mail.ts';
import { MAILBOX_LIMITS } from '#contracts/mailbox/mailbox-limits.ts';
import { openMailbox } from '#service/areas/mailbox/mailbox-access.ts';
import { findFolder, mailboxesOf } from '#service/areas/mailbox/mailboxes.ts';
import {
  attachmentIn,
  contentsOf,
  fileMessage,
  messageWordsOf,
  type StoredAttachment,
  saveThread,
  threadsOf,
} from '#service/areas/mailbox/threads.ts';
import { plainTextOf } from '#service/bytes/plain-text.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict, invalid, notFound, Refusal } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';

export interface StoredDraft extends MailDraft {
  mailboxId: string;
  authorId: string;
  /**
   * The files uploaded for this draft, whether or not `attachments` refers to them yet.
   */
  uploads: StoredAttachment[];
  /** Under way or sent: it takes no more changes. */
  hasLeft: boolean;
  /** Its latest try to leave. */
  outboundId?: string;
}

export const draftsOf = companyCollection<StoredDraft>('mail-drafts', { indexes: [['mailboxId']] });

/** Only its author goes on with a draft, in a shared mailbox too. */
export function openDraft(caller: MemberContext, mailboxId: string, id: string): StoredDraft {
  openMailbox(caller, mailboxId, 'send');
  const draft = draftsOf(caller).get(id);
  // A colleague's draft gets the same answer as one that does not exist.
  if (draft.mailboxId !== mailboxId || draft.authorId !== caller.account.id) throw notFound();
  return draft;
}

export function openUnsentDraft(caller: MemberContext, mailboxId: string, id: string): StoredDraft {
  const draft = openDraft(caller, mailboxId, id);
  if (draft.hasLeft) throw conflict('DRAFT_ALREADY_SENT', 'This message was already sent.');
  return draft;
}

export function draftFor(draft: StoredDraft): MailDraft {
  // Picks the fields one by one, so that author, uploads and sending state stay inside the
  // service.
  const { id, version, kind, sourceMessageId, to, cc, bcc, subject, bodyHtml, attachments } = draft;
  return { id, version, kind, sourceMessageId, to, cc, bcc, subject, bodyHtml, attachments };
}

/**
 * False as well when the mailbox has no trash folder or the draft is not filed as a message.
 */
export function isInTrash(company: CompanyContext, { id, mailboxId }: StoredDraft): boolean {
  const trash = findFolder(company, mailboxId, 'trash');
  const message = threadsOf(company)
    .find(id)
    ?.messages.find((one) => one.id === id);
  return !!trash && !!message?.folderIds.includes(trash.id);
}

/** Also shows it in the drafts folder, as a message under the draft's id. */
export function saveDraft(company: CompanyContext, draft: StoredDraft): MailDraft {
  const { id, mailboxId, authorId } = draft;
  // Built before anything is stored, because it throws on an unknown upload or too large a total,
  // and the former draft then stays whole.
  const letter = letterOf(company, draft);
  // Colleagues see whose it is before they clear up a mailbox that they share.
  const isShared = !mailboxesOf(company).get(mailboxId).ownerId;
  // Only the filed copy bears the author's name. Delivery calls `letterOf` itself and sends under
  // the mailbox's display name.
  const from = isShared
    ? { ...letter.from, name: accountsIn(company).get(authorId).name }
    : letter.from;
  draftsOf(company).save(draft);
  // `fileMessage` appends to a thread, so without this step a second save would show the draft
  // twice. Filing anew also brings a draft back from the trash.
  removeFromFolder(company, id);
  if (findFolder(company, mailboxId, 'drafts')) {
    fileMessage(company, mailboxId, { ...letter, from, id, threadId: id, folder: 'drafts' });
  }
  return draftFor(draft);
}

/** The attachments' bytes are still the draft's, or the forwarded message's. */
export function letterOf(company: CompanyContext, draft: StoredDraft) {
  const { mailboxId, to, cc, bcc, subject, bodyHtml: html } = draft;
  const { address, displayName: name } = mailboxesOf(company).get(mailboxId);
  const attachments = draft.attachments.map((ref) => {
    if ('messageId' in ref) {
      // The lookup is bound to the draft's mailbox, so a file from another mailbox cannot be
      // attached by its id.
      const { source: _, ...file } = attachmentIn(
        company,
        mailboxId,
        ref.messageId,
        ref.attachmentId,
      );
      // The text that showed a picture does not come along.
      return { ...file, inline: false };
    }
    const upload = draft.uploads.find(({ id }) => id === ref.uploadId);
    if (!upload) throw invalid('An attachment does not belong to this draft.');
    return upload;
  });
  // Forwarded files count as well as uploads; a total of exactly the limit passes.
  const size = attachments.reduce((sum, { content }) => sum + content.size, 0);
  if (size > MAILBOX_LIMITS.maxAttachmentBytes) {
    throw new Refusal(413, 'ATTACHMENTS_TOO_LARGE', 'The attachments are too large together.');
  }
  const from = { address, name };
  return { from, to, cc, bcc, subject, html, text: plainTextOf(html), attachments };
}

/** Once it was sent or discarded. */
export function dropDraftContent(company: CompanyContext, { id, uploads }: StoredDraft): void {
  removeFromFolder(company, id);
  // Only uploads belong to the draft. The bytes of forwarded attachments stay with their message.
  for (const { content } of uploads) company.bytes.remove(content);
}

/**
 * Does nothing if the draft is not filed, as on its first save. Once the last message is out,
 * `saveThread` removes the thread and its places in the lists too.
 */
function removeFromFolder(company: CompanyContext, id: string): void {
  const thread = threadsOf(company).find(id);
  if (!thread || !contentsOf(company).find(id)) return;
  saveThread(
    company,
    thread,
    thread.messages.filter((message) => message.id !== id),
  );
  contentsOf(company).remove(id);
  messageWordsOf(company).remove(id);
}
