/*
 * Keeps a person's saved messages and reminds them at a chosen time. A bookmark and its reminder
 * job share one id, which lets a later save or a removal reach the job. When the job runs, it
 * clears the time on the bookmark, which itself remains, and then notifies the person.
 */
import { tellChanged } from '#service/areas/chat/chat-events.ts';
import { mayChat, Roster } from '#service/areas/chat/chat-people.ts';
import {
  bookmarksOf,
  type Chatter,
  messagesOf,
  pairId,
  type StoredMessage,
} from '#service/areas/chat/chat-records.ts';
import { conversationName } from '#service/areas/chat/conversation-views.ts';
import { findPlace } from '#service/areas/chat/conversations.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { excerptAndLink } from './chat-notifications.ts';
import { actingAs } from './send-later.ts';

export const reminding = defineJob({
  name: 'chat/remind',
  run(company, { id }: { id: string }) {
    // The time is cleared before the checks below, so a reminder that is dropped does not stay on
    // the bookmark.
    const { personId, messageId } = bookmarksOf(company).update(id, { remindAt: null });
    const message = messagesOf(company).get(messageId);
    const reader = actingAs(company, personId);
    const place = findPlace(reader, message.conversationId);
    // By now the person may have left the conversation or lost access to chat. The reminder then
    // lapses without an error.
    if (!place || !mayChat(company, personId)) return;
    const title = conversationName(reader, place.conversation, new Roster(company));
    notify(company, [personId], { kind: 'chat_reminder', title, ...excerptAndLink(message) });
    tellChanged(company, message.conversationId, { messageId, only: [personId] });
  },
});

export function saveBookmark(
  reader: Chatter,
  { id: messageId }: StoredMessage,
  remindAt: string | null,
): void {
  const personId = reader.account.id;
  // The id comes from message and person, so saving again sets a new time on the same bookmark.
  // Passing null keeps the bookmark and cancels its reminder.
  const id = pairId(messageId, personId);
  bookmarksOf(reader).save({ id, personId, messageId, remindAt });
  if (remindAt === null) reminding.cancel(reader, id);
  else reminding.schedule(reader, { id }, { at: remindAt, key: id });
}

export function removeBookmark(company: CompanyContext, id: string): void {
  bookmarksOf(company).remove(id);
  reminding.cancel(company, id);
}
