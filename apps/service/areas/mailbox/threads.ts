import { randomUUID } from 'node:crypto';
import type {
  FolderSpecialUse,
  MailAddress,
  MailAttachment,
  MailMessage,
} from '#contracts/mailbox/mail.ts';
import { foldNames } from '#rules/texts/search-matching.ts';
import { shorten } from '#rules/texts/shorten.ts';
import type { StoredBytes } from '#service/bytes/byte-store.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';
import { folderFor } from './mailboxes.ts';
import { placeThread } from './thread-places.ts';

export interface StoredMessage extends MailMessage {
  /** Where it lay before it was put into the trash. */
  formerFolderIds?: string[];
}

/** Holds its messages without their content, oldest first. */
export interface StoredThread {
  id: string;
  mailboxId: string;
  lastMessageAt: string;
  unreadCount: number;
  messages: StoredMessage[];
}

export interface StoredAttachment extends Pick<MailAttachment, 'id' | 'filename' | 'inline'> {
  contentType: string;
  content: StoredBytes;
  /** The `src` by which the body shows it: a `cid:`, or the address of a remote picture. */
  source?: string;
}

/** Under the message's id. The HTML is as the sender wrote it. */
export interface StoredContent {
  id: string;
  mailboxId: string;
  threadId: string;
  html: string | null;
  text: string;
  attachments: StoredAttachment[];
}

export const threadsOf = companyCollection<StoredThread>('mail-threads', {
  indexes: [['mailboxId', 'lastMessageAt']],
});
export const contentsOf = companyCollection<StoredContent>('mail-contents', {
  indexes: [['mailboxId']],
});

/** Under the message's id. A search reads all of a mailbox, and these are short. */
interface MessageWords {
  id: string;
  mailboxId: string;
  threadId: string;
  /** Of its subject, people and text, in folded spelling. */
  words: string;
}

export const messageWordsOf = companyCollection<MessageWords>('mail-words', {
  indexes: [['mailboxId']],
});

export interface NewMessage
  extends Partial<Pick<MailMessage, 'id' | 'cc' | 'bcc' | 'replyTo' | 'unread'>> {
  from: MailAddress;
  to: MailAddress[];
  subject: string;
  text: string;
  html?: string | null;
  /** Their bytes become the message's own. */
  attachments?: Omit<StoredAttachment, 'id'>[];
  folder: FolderSpecialUse;
  labelIds?: string[];
  /** Joins this thread, or begins it. */
  threadId?: string;
}

/** The one way in which mail gets into a mailbox. Checks no rights and tells nobody. */
export function fileMessage(company: CompanyContext, mailboxId: string, mail: NewMessage) {
  const {
    id = randomUUID(),
    threadId = randomUUID(),
    from,
    to,
    cc = [],
    bcc = [],
    replyTo = [],
    subject,
    text,
    html = null,
  } = mail;
  const attachments = (mail.attachments ?? []).map((one) => ({ ...one, id: randomUUID() }));
  const outgoing = mail.folder === 'sent' || mail.folder === 'drafts';
  const now = timestamp(company.clock);
  const message: StoredMessage = {
    id,
    from,
    to,
    cc,
    bcc,
    replyTo,
    subject,
    outgoing,
    snippet: shorten(text.replace(/\s+/g, ' ').trim(), 160),
    sentAt: now,
    receivedAt: now,
    unread: mail.unread ?? !outgoing,
    hasAttachments: attachments.some(({ inline }) => !inline),
    folderIds: [folderFor(company, mailboxId, mail.folder).id, ...(mail.labelIds ?? [])],
  };
  const earlier = threadsOf(company).find(threadId);
  if (earlier && earlier.mailboxId !== mailboxId) throw notFound();
  saveThread(company, { id: threadId, mailboxId }, [...(earlier?.messages ?? []), message]);
  contentsOf(company).save({ id, mailboxId, threadId, html, text, attachments });
  const people = [from, ...to, ...cc].flatMap(({ name, address }) => [name, address]);
  const words = foldNames([subject, ...people, text].join(' '));
  messageWordsOf(company).save({ id, mailboxId, threadId, words });
  return { threadId, message };
}

export function saveThread(
  company: CompanyContext,
  { id, mailboxId }: Pick<StoredThread, 'id' | 'mailboxId'>,
  messages: StoredMessage[],
): void {
  const lastMessageAt = messages.at(-1)?.receivedAt;
  const unreadCount = messages.filter(({ unread }) => unread).length;
  if (lastMessageAt)
    threadsOf(company).save({ id, mailboxId, lastMessageAt, unreadCount, messages });
  else threadsOf(company).remove(id);
  placeThread(company, { id, mailboxId, messages });
}

/** Newest first, and read only as far as the caller goes on. */
export function* newestThreads(company: CompanyContext, mailboxId: string) {
  const order = { orderBy: 'lastMessageAt', descending: true } as const;
  for (let cursor: string | null = ''; cursor !== null; ) {
    const page = threadsOf(company).page({ mailboxId }, order, { cursor });
    yield* page.items;
    cursor = page.nextCursor;
  }
}

export function threadIn(
  company: CompanyContext,
  mailboxId: string,
  threadId: string,
): StoredThread {
  const thread = threadsOf(company).get(threadId);
  if (thread.mailboxId !== mailboxId) throw notFound();
  return thread;
}

/** A message of another mailbox is not found. */
export function messageIn(company: CompanyContext, mailboxId: string, messageId: string) {
  const content = contentsOf(company).get(messageId);
  const thread = threadIn(company, mailboxId, content.threadId);
  const message = thread.messages.find(({ id }) => id === messageId);
  if (!message) throw notFound();
  return { thread, message, content };
}

export function attachmentIn(
  company: CompanyContext,
  mailboxId: string,
  messageId: string,
  attachmentId: string,
): StoredAttachment {
  const { attachments } = messageIn(company, mailboxId, messageId).content;
  const attachment = attachments.find(({ id }) => id === attachmentId);
  if (!attachment) throw notFound();
  return attachment;
}
