import { richTextToPlain } from '#rules/communications/rich-text/parse-rich-text.ts';
import { excerptOf } from '#rules/notifications/excerpt.ts';
import { saysWord } from '#rules/texts/search-matching.ts';
import { mayChat } from '#service/areas/chat/chat-people.ts';
import { hasPageOpen, settingsOf } from '#service/areas/chat/chat-presence.ts';
import {
  type Chatter,
  gistOf,
  isMuted,
  messagesOf,
  type Seat,
  type StoredMessage,
  seatsOf,
} from '#service/areas/chat/chat-records.ts';
import type { Place } from '#service/areas/chat/conversations.ts';
import { notificationsOf, notify, tellNews } from '#service/areas/notifications/notifications.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';

interface Occasion {
  mentionsAll: boolean;
  root?: StoredMessage;
}

/** An ordinary message makes none, since the unread count tells of it: where a page is open. */
export function notifyOfMessage(
  sender: Chatter,
  { conversation }: Place,
  message: StoredMessage,
  occasion: Occasion,
): void {
  const title = conversation.title || sender.account.name;
  const isDirect = conversation.kind === 'direct';
  const readers = seatsOf(sender)
    .where({ conversationId: conversation.id })
    .flatMap((seat) => {
      const kind = kindFor(sender, seat, message, { ...occasion, isDirect });
      return kind && mayChat(sender, seat.personId) ? [{ kind, id: seat.personId }] : [];
    });
  for (const kind of new Set(readers.map((reader) => reader.kind))) {
    const ids = readers.filter((reader) => reader.kind === kind).map(({ id }) => id);
    notify(sender, ids, { kind, title, ...excerptAndLink(message) });
  }
}

export function excerptAndLink(message: StoredMessage) {
  const text = richTextToPlain(message.body) || gistOf(message);
  return { body: excerptOf(text), link: linkTo(message) };
}

/** Having read the conversation, or one of its threads, nobody needs to be told of it. */
export function clearNotifications(
  reader: Chatter,
  conversationId: string,
  threadRootId?: string,
): void {
  const notifications = notificationsOf(reader);
  const link = { from: `messages/${conversationId}?`, below: `messages/${conversationId}@` };
  const read_at = timestamp(reader.clock);
  const unread = notifications.where({ recipient_user_id: reader.account.id, read_at: null, link });
  const shown = unread.filter((told) => {
    const message = messagesOf(reader).find(told.link?.split('=')[1] ?? '');
    const isShown = threadRootId
      ? message?.threadRootId === threadRootId
      : message?.inTimeline !== false;
    return isShown && told.kind !== 'chat_reminder';
  });
  for (const told of shown) notifications.save({ ...told, read_at });
  // Their other devices count them too.
  if (shown.length > 0) tellNews(reader, [reader.account.id]);
}

/** What somebody takes out of their message should stand in nobody's bell. */
export function quoteAnew(company: CompanyContext, message: StoredMessage): void {
  const { body, link } = excerptAndLink(message);
  for (const { id } of notificationsOf(company).where({ link }))
    notificationsOf(company).update(id, { body });
}

/** They quote its text. */
export function withdrawNotifications(company: CompanyContext, message: StoredMessage): void {
  const notifications = notificationsOf(company);
  for (const { id } of notifications.where({ link: linkTo(message) })) notifications.remove(id);
}

function linkTo({ conversationId, id }: StoredMessage): string {
  return `messages/${conversationId}?message=${id}`;
}

function kindFor(
  company: CompanyContext,
  seat: Seat,
  message: StoredMessage,
  { mentionsAll, root, isDirect }: Occasion & { isDirect: boolean },
): string | null {
  const { personId, notifyLevel } = seat;
  const settings = settingsOf(company, personId);
  const isSilent = notifyLevel === 'none' || isMuted(company, seat);
  const isCalled = mentionsAll || message.mentions.includes(personId);
  // Where the chat does not sound, the page has to.
  if (message.priority === 'urgent')
    return isSilent || (notifyLevel === 'mentions' && !isCalled)
      ? 'chat_urgent_muted'
      : 'chat_urgent';
  if (isSilent) return null;
  // In a thread it moves no conversation to the top, so the page has to sound for it.
  if (isCalled) return message.inTimeline ? 'chat_mention' : 'chat_thread_mention';
  if (settings.keywords.some((word) => saysWord(message.body, word)))
    return message.inTimeline ? 'chat_keyword' : 'chat_thread_keyword';
  if (notifyLevel !== 'all') return null;
  // Between two people, each thread is of both.
  const isInThread = root && (isDirect || [root.senderId, ...root.repliers].includes(personId));
  if (isInThread) return message.inTimeline ? 'chat_reply' : 'chat_thread_reply';
  return isDirect && !hasPageOpen(company, personId) ? 'chat_message' : null;
}
