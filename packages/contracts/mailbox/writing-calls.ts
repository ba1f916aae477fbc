/*
 * Describes writing mail, from suggested recipients through a saved draft to the message on its
 * way. Saving gives an id and a version, uploads are made to an existing draft, and sending
 * answers with an outbound message whose state can then be asked for.
 */
import { z } from 'zod';
import { gives, seeing, takes, type Unread } from '#contracts/calls.ts';
import type { MailAddress, MailDraft, OutboundMessage } from './mail.ts';
import { AttachmentUpload, DraftRequest, EmptyBody, ShortSearchQuery } from './requests.ts';

type SavedDraft = Pick<MailDraft, 'id' | 'version'>;

interface ListedDraft extends MailDraft {
  /** @ours */
  isInTrash?: boolean;
}

export const WRITING_CALLS = {
  'GET mailboxes/recipients': takes(ShortSearchQuery).gives<{ items: MailAddress[] }>(),
  'GET mailboxes/:mailboxId/drafts': gives<{ items: ListedDraft[] }>(),
  'POST mailboxes/:mailboxId/drafts': takes(DraftRequest).gives<SavedDraft>(),
  'GET mailboxes/:mailboxId/drafts/:draftId': gives<MailDraft>(),
  'PUT mailboxes/:mailboxId/drafts/:draftId': takes(DraftRequest).gives<SavedDraft>(),
  'POST mailboxes/:mailboxId/drafts/:draftId/attachments': takes(AttachmentUpload).gives<{
    /**
     * Goes into the attachments of a later save, as an object with uploadId.
     */
    uploadId: string;
    sizeBytes: number;
  }>(),
  'POST mailboxes/:mailboxId/drafts/:draftId/discard': seeing(
    { version: z.int() },
    takes(EmptyBody).gives<Unread>(),
  ),
  /** The page saves first, with the version: what leaves is what it shows. */
  'POST mailboxes/:mailboxId/drafts/:draftId/send': takes(EmptyBody).gives<OutboundMessage>(),
  'GET mailboxes/:mailboxId/outbound/:outboundId': gives<OutboundMessage>(),
};
export type WritingCalls = typeof WRITING_CALLS;
