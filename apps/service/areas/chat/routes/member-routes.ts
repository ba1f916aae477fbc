/*
 * Serves what belongs to one member rather than to one conversation: the event stream, search,
 * saved messages, drafts, settings, presence and messages to be sent later. The account in the
 * request context decides whose data is read or changed, so these calls do not take a member's id.
 * Whatever points into a conversation is checked against the places the member still has.
 */
import type { SavedMessageEntry, ScheduledMessageEntry } from '#contracts/communications/chat.ts';
import { CHAT_CALLS } from '#contracts/communications/chat-calls.ts';
import { tellChanged } from '#service/areas/chat/chat-events.ts';
import { chatStream } from '#service/areas/chat/chat-hearers.ts';
import { mayChat, Roster } from '#service/areas/chat/chat-people.ts';
import { noteSeen, settingsOf } from '#service/areas/chat/chat-presence.ts';
import {
  bookmarksOf,
  type Chatter,
  chatSettingsOf,
  gistOf,
  inUtc,
  messagesOf,
  type ScheduledMessage,
  scheduledOf,
} from '#service/areas/chat/chat-records.ts';
import { conversationName } from '#service/areas/chat/conversation-views.ts';
import { findPlace, generalChannel, placeIn, placesOf } from '#service/areas/chat/conversations.ts';
import { senderOf } from '#service/areas/chat/message-views.ts';
import { searchMessages } from '#service/areas/chat/rules/search.ts';
import { scheduleMessage, sendingLater } from '#service/areas/chat/rules/send-later.ts';
import { tellNews } from '#service/areas/notifications/notifications.ts';
import { activeMembers } from '#service/directory/members.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { notFound } from '#service/frame/refusals.ts';
import { serving } from '#service/frame/serving.ts';
import { DONE, reads, writes } from './guards.ts';

/** What a member has across all their conversations. */
export function serveMembers({ company }: AreaHost): void {
  const serve = serving(company, CHAT_CALLS);

  company.get('/communications/stream', reads, (c) => chatStream(c.var));

  serve('GET communications/chat/search', reads, (c, { input }) => searchMessages(c.var, input));

  serve('GET communications/chat/saved', reads, (c) => savedEntries(c.var));

  serve('GET communications/chat/drafts', reads, (c) => {
    // An empty draft counts as none. The answer maps conversation ids to their drafts, so a page
    // can look one up directly.
    const begun = placesOf(c.var).filter(({ seat }) => seat.draft);
    return Object.fromEntries(begun.map(({ seat }) => [seat.conversationId, seat.draft]));
  });

  // Leaves out the caller and those who may not chat. One roster serves the whole list, and its
  // personOf is passed without its object, so it must not lean on "this".
  serve('GET communications/chat/people', reads, (c) =>
    activeMembers(c.var)
      .map(({ accountId }) => accountId)
      .filter((id) => id !== c.var.account.id && mayChat(c.var, id))
      .map(new Roster(c.var).personOf)
      .sort((one, other) => one.name.localeCompare(other.name)),
  );

  serve('POST communications/chat/presence', reads, (c) => {
    noteSeen(c.var);
    const { organizationId, account, session, events } = c.var;
    // Tells other parts of the service as well, naming the session, because one account can have
    // several pages open.
    events.emit('pageSeen', { organizationId, accountId: account.id, sessionId: session.id });
    return DONE;
  });

  serve('GET communications/chat/settings', reads, (c) => settingsOf(c.var, c.var.account.id));

  serve('PATCH communications/chat/settings', reads, (c, { input }) => {
    const { id } = c.var.account;
    // The input may hold only some of the settings; the present ones fill the gaps.
    const settings = { ...settingsOf(c.var, id), ...input };
    // The id is written after the settings, so that nothing in them can direct the change to
    // another account.
    chatSettingsOf(c.var).save({ ...settings, id, statusUntil: inUtc(settings.statusUntil) });
    // Everybody is in it, so everybody's list shows the new status.
    tellChanged(c.var, generalChannel(c.var).id, { people: 'all' });
    // Quiet hours are shown to nobody, but count on all their devices.
    tellNews(c.var, [id]);
    // Read again rather than echoed, so the answer has the same form as the call that fetches
    // settings.
    return settingsOf(c.var, id);
  });

  // placeIn runs before anything is stored, so nobody can schedule into a conversation they are
  // not in.
  serve('POST communications/conversations/:id/scheduled', writes, (c, { id, input }) =>
    entryOf(scheduleMessage(c.var, placeIn(c.var, id), inUtc(input.sendAt), input.message)),
  );

  serve('GET communications/chat/scheduled', reads, (c) =>
    scheduledOf(c.var).where({ senderId: c.var.account.id }, { orderBy: 'sendAt' }).map(entryOf),
  );

  serve('DELETE communications/chat/scheduled/:id', reads, (c, { id }) => {
    // A message scheduled by somebody else is answered as not found, which does not reveal that it
    // exists. This must stay ahead of the removal.
    if (scheduledOf(c.var).get(id).senderId !== c.var.account.id) throw notFound();
    scheduledOf(c.var).remove(id);
    // The record and the planned sending are separate, so both have to go.
    sendingLater.cancel(c.var, id);
    return DONE;
  });
}

/**
 * Passes on the text alone; the sender and the rest of the stored message stay out of the answer.
 */
function entryOf({ id, conversationId, sendAt, message }: ScheduledMessage): ScheduledMessageEntry {
  return { id, conversationId, sendAt, body: message.body };
}

/** Last saved first, and none of a conversation that the reader has left. */
function savedEntries(reader: Chatter): SavedMessageEntry[] {
  // Shared by all entries, so that the names are not gathered anew for each bookmark.
  const roster = new Roster(reader);
  const bookmarks = bookmarksOf(reader).where({ personId: reader.account.id });
  return bookmarks.reverse().flatMap(({ messageId, remindAt }) => {
    const message = messagesOf(reader).get(messageId);
    // Bookmarks stay when somebody leaves. Then there is no place, the empty object stands in for
    // it, and the empty list below makes flatMap drop the entry.
    const { conversation } = findPlace(reader, message.conversationId) ?? {};
    if (!conversation) return [];
    return {
      conversationId: conversation.id,
      messageId,
      conversationName: conversationName(reader, conversation, roster),
      name: senderOf(message, roster).name,
      body: gistOf(message),
      remindAt,
    };
  });
}
