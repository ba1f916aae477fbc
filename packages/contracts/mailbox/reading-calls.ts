/*
 * Describes what a reader of mail asks for: mailboxes, folders, threads, message bodies and
 * searches, and the actions taken on them. Queries and bodies are checked by the shared request
 * schemas, and answers are types only.
 */
import { z } from 'zod';
import { gives, seeing, takes, type Unread } from '#contracts/calls.ts';
import type {
  MailFolder,
  MailSearchHit,
  MailThread,
  MailThreadDetail,
  MailThreadPage,
  MessageBody,
} from './mail.ts';
import type { Mailbox, MailboxList } from './mailboxes.ts';
import {
  AddressBody,
  BodyQuery,
  EmptyBody,
  FolderRole,
  MailActionRequest,
  MailboxSearchQuery,
  ShortSearchQuery,
  ThreadListQuery,
} from './requests.ts';

/**
 * Assigning a role answers with the same shape as reading the folders, so a caller can take over
 * the whole list.
 */
type Folders = { folders: MailFolder[] };

/** When the newest message came that was on the screen. Later ones stay as they are. */
const Shown = { newestAt: z.string() };

/**
 * The newestAt of an action goes through seeing because MailActionRequest is strict and does not
 * know it. An address may contain "/" or "?", so it has to be percent-encoded in the path that
 * removes a trusted sender.
 */
export const READING_CALLS = {
  'GET mailboxes': gives<MailboxList>(),
  'GET mailboxes/search': takes(ShortSearchQuery).gives<{ items: MailSearchHit[] }>(),
  'GET mailboxes/:mailboxId': gives<Mailbox>(),
  'POST mailboxes/:mailboxId/sync': takes(EmptyBody).gives<Unread>(),
  'GET mailboxes/:mailboxId/folders': gives<Folders>(),
  'PUT mailboxes/:mailboxId/folders/:folderId/special-use': takes(FolderRole).gives<Folders>(),
  'GET mailboxes/:mailboxId/threads': takes(ThreadListQuery).gives<MailThreadPage>(),
  'GET mailboxes/:mailboxId/threads/:threadId': gives<MailThreadDetail>(),
  'GET mailboxes/:mailboxId/search': takes(MailboxSearchQuery).gives<{ items: MailThread[] }>(),
  'POST mailboxes/:mailboxId/actions': seeing(
    Shown,
    takes(MailActionRequest).gives<{ updated: number }>(),
  ),
  'GET mailboxes/:mailboxId/messages/:messageId/body': takes(BodyQuery).gives<MessageBody>(),
  'POST mailboxes/:mailboxId/trusted-senders': takes(AddressBody).gives<Unread>(),
  'DELETE mailboxes/:mailboxId/trusted-senders/:address': gives<Unread>(),
};
export type ReadingCalls = typeof READING_CALLS;
