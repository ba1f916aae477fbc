/*
 * Deletes messages in two ways. A person's deletion empties the message and leaves a dated mark in
 * its place, while the company's retention period removes the whole record. Both first call
 * `removeTraces`, because files, bookmarks and notifications are stored apart from the message and
 * would outlast it.
 */
import { DELETABLE_FOR_MS } from '#rules/communications/edit-and-delete-rules.ts';
import {
  bookmarksOf,
  type Chatter,
  messagesOf,
  type StoredMessage,
} from '#service/areas/chat/chat-records.ts';
import { canManage, type Place } from '#service/areas/chat/conversations.ts';
import { NO_CONTENT } from '#service/areas/chat/messages.ts';
import { meetingPolicyOf } from '#service/areas/meetings/meeting-policy.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { forbidden } from '#service/frame/refusals.ts';
import { removeFile } from './chat-files.ts';
import { withdrawNotifications } from './chat-notifications.ts';
import { changeMessage } from './message-changes.ts';
import { removeBookmark } from './saved-messages.ts';

/** The page waits for an "Undo" before it asks. */
const GRACE_MS = 10_000;

/** It keeps its place and its thread, and nothing of what it said. */
export function deleteMessage(
  chatter: Chatter,
  place: Place,
  message: StoredMessage,
): StoredMessage {
  // Deleting twice changes nothing, so the first date and `deletedAs` stand.
  if (message.deletedAt) return message;
  const isOwn = message.senderId === chatter.account.id;
  const isFresh = chatter.clock.now() - Date.parse(message.sentAt) < DELETABLE_FOR_MS + GRACE_MS;
  // Senders need both authorship and time. Whoever manages the conversation needs neither.
  if (!(isOwn && isFresh) && !canManage(chatter, place)) {
    throw forbidden('You can delete only your own messages, within 15 minutes.');
  }
  removeTraces(chatter, message);
  // Managers who delete their own message count as its sender, even when the time for senders is
  // over.
  const deletedAs = isOwn ? 'sender' : 'moderator';
  return changeMessage(chatter, message, {
    ...NO_CONTENT,
    deletedAt: timestamp(chatter.clock),
    deletedAs,
  });
}

export function removeExpiredMessages(company: CompanyContext): void {
  const days = meetingPolicyOf(company).chatRetentionDays;
  // Without a retention period messages are kept for good.
  if (days === null) return;
  // With 30 days, whatever was sent more than 30 days ago goes.
  const sentAt = { below: timestamp(company.clock, -days * DAY_MS) };
  for (const message of messagesOf(company).where({ sentAt })) {
    removeTraces(company, message);
    messagesOf(company).remove(message.id);
  }
}

function removeTraces(company: CompanyContext, message: StoredMessage): void {
  for (const { fileId } of message.attachments) removeFile(company, fileId);
  // `removeBookmark` also cancels the reminder, which would otherwise look for a message that may
  // be gone.
  for (const { id } of bookmarksOf(company).where({ messageId: message.id }))
    removeBookmark(company, id);
  withdrawNotifications(company, message);
}
