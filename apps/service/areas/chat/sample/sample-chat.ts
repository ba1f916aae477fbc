/*
 * Fills a company with sample conversations by playing scripts through the same functions that
 * serve real chat. For each script, `play` opens the conversation, says the older lines, marks
 * them read, and then says the newer ones, which stay unread. Seat changes and a message to be
 * sent later follow at the end. Actors carry a clock set back by the line's age, so dates and time
 * limits come out as if the line had been said then. Order matters throughout, since lines refer
 * to earlier ones.
 */
import { randomUUID } from 'node:crypto';
import type { ChatMemberSettings } from '#contracts/communications/chat.ts';
import { ChatMessageInput } from '#contracts/communications/chat-forms.ts';
import { DEFAULT_CHAT_SETTINGS } from '#service/areas/chat/chat-presence.ts';
import {
  type Chatter,
  chatSettingsOf,
  conversationsOf,
  messagesOf,
  pairId,
  type StoredMessage,
  seatsOf,
} from '#service/areas/chat/chat-records.ts';
import {
  directConversation,
  generalChannel,
  placeIn,
  startConversation,
} from '#service/areas/chat/conversations.ts';
import { postMessage } from '#service/areas/chat/messages.ts';
import { addChatFile } from '#service/areas/chat/rules/chat-files.ts';
import { clearNotifications } from '#service/areas/chat/rules/chat-notifications.ts';
import { deleteMessage } from '#service/areas/chat/rules/deleting-messages.ts';
import { saveBookmark } from '#service/areas/chat/rules/saved-messages.ts';
import { scheduleMessage } from '#service/areas/chat/rules/send-later.ts';
import { DAY_MS, HOUR_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, sampleActor, samplePerson } from '#service/sample/people.ts';
import { SAMPLE_DIRECTS } from './sample-directs.ts';
import { SAMPLE_ROOMS } from './sample-rooms.ts';
import type { Line, LineExtras, Script } from './sample-script.ts';

/**
 * Laid over the default settings, so a status names just what differs.
 */
const STATUSES: Partial<Record<SampleKey, Partial<ChatMemberSettings>>> = {
  finance: { availability: 'away', statusEmoji: '🧾', statusText: 'Closing the books' },
  sales: { statusEmoji: '🚗', statusText: 'في زيارة عميل' },
  support: { statusEmoji: '🏠', statusText: 'Working remotely' },
};

/**
 * Ids derive from the key, so scripts can refer to people without looking them up.
 */
const idOf = (key: string) => sampleId(`account ${key}`);

export function addSampleChat(company: CompanyContext): void {
  // The key of a room becomes part of its conversation's id. Direct conversations need none.
  for (const [key, script] of Object.entries(SAMPLE_ROOMS)) play(company, script, key);
  for (const script of SAMPLE_DIRECTS) play(company, script);
  const topic = 'News for the whole studio';
  conversationsOf(company).update(generalChannel(company).id, { topic });
  const archivedAt = timestamp(company.clock, -30 * DAY_MS);
  // Works only after the rooms were played: the id must match the one that `begin` made for the
  // key `retreat`.
  seatsOf(company).update(pairId(sampleId('chat retreat'), idOf('owner')), { archivedAt });
  for (const [key, status] of Object.entries(STATUSES)) {
    chatSettingsOf(company).save({ ...DEFAULT_CHAT_SETTINGS, ...status, id: idOf(key) });
  }
}

/**
 * Makes someone who acts in the past: 36 hours ago becomes 1.5 days on their clock.
 */
function actor(company: CompanyContext, key: SampleKey, hoursAgo = 0): Chatter {
  const account = { id: idOf(key), name: samplePerson(key).name };
  return { ...sampleActor(company, key, { daysAgo: hoursAgo / 24 }), account };
}

function play(company: CompanyContext, script: Script, key = ''): void {
  const conversationId = begin(company, script, key);
  // A larger number is further back. With `readHoursAgo` at 5, a line from 8 hours ago is read and
  // one from 2 hours ago is not.
  const isRead = ([hoursAgo]: Line) => hoursAgo > script.readHoursAgo;
  // The latest message of the timeline, which a quote or a thread reply refers to. Replies kept
  // out of the timeline do not replace it, so several in a row join the same thread.
  let last: StoredMessage | undefined;
  const tell = (lines: Line[]) => {
    for (const line of lines) {
      const message = say(company, conversationId, line, last);
      if (message.inTimeline) last = message;
    }
  };
  tell(script.lines.filter(isRead));
  // Must stand between the two groups, because it clears the notifications that exist so far.
  readAll(company, conversationId, script.readHoursAgo);
  tell(script.lines.filter((line) => !isRead(line)));

  // Comes after the lines and `readAll`, so that the script's own values for a seat win over what
  // those stored.
  for (const [person, changes] of Object.entries(script.seats ?? {})) {
    seatsOf(company).update(pairId(conversationId, idOf(person)), changes);
  }
  if (!script.scheduled) return;
  // No age is given here, so this actor's time is the present, and a message due in a day lies in
  // the future.
  const sender = actor(company, script.scheduled[0]);
  const message = ChatMessageInput.parse({ body: script.scheduled[1], clientId: randomUUID() });
  scheduleMessage(
    sender,
    placeIn(sender, conversationId),
    timestamp(company.clock, DAY_MS),
    message,
  );
}

function begin(company: CompanyContext, { room, people, lines }: Script, key: string): string {
  // A script with fewer than two people plays in the general channel, which is not created here.
  const [first, second] = people;
  if (!first || !second) return generalChannel(company).id;
  // The conversation begins an hour before its first line: 51 hours ago for a line from 50 hours
  // ago.
  const founder = actor(company, first, (lines[0]?.[0] ?? 0) + 1);
  const { conversation } = room
    ? startConversation(founder, { ...room, id: sampleId(`chat ${key}`) }, people.map(idOf))
    : directConversation(founder, { personId: idOf(second) });
  return conversation.id;
}

/**
 * Says one line at its own time, then adds what others did with it. Returns the message in its
 * last state, so that `play` can tell whether it stands in the timeline.
 */
function say(
  company: CompanyContext,
  conversationId: string,
  line: Line,
  last?: StoredMessage,
): StoredMessage {
  const [hoursAgo, by, body, extras = {}] = line;
  const sender = actor(company, by, hoursAgo);
  // Files are given as a function, so their content is made when the line is said. They are
  // uploaded by the sender to this conversation, as `unsentFile` demands.
  const attachments = extras.files?.().map(({ voice, content, ...file }) => {
    const { id } = addChatFile(sender, {
      ...file,
      conversationId,
      content: company.bytes.keep(content),
    });
    return { fileId: id, ...voice };
  });
  // Parsing applies the same form that describes a chat message's input, so a script that breaks
  // its rules fails here.
  const input = ChatMessageInput.parse({
    body,
    attachments,
    clientId: randomUUID(),
    replyToId: extras.quotes && last?.id,
    threadRootId: extras.inThread && last?.id,
    mentions: extras.mentions?.map(idOf),
    priority: extras.priority,
    poll: extras.poll,
  });
  const posted = postMessage(sender, placeIn(sender, conversationId), input);
  // Votes, reactions and the like are written straight onto the stored message, without the checks
  // or events of the usual functions.
  const message = messagesOf(company).save({ ...posted, ...responsesTo(posted, extras) });

  // Null saves the message without a reminder.
  for (const reader of extras.savedBy ?? []) saveBookmark(actor(company, reader), message, null);
  if (extras.reminds)
    saveBookmark(actor(company, extras.reminds), message, timestamp(company.clock, DAY_MS));
  if (!extras.deletedBy) return message;
  // The remover acts at the hour of the message itself, so a sender is still in time to delete it.
  const remover = actor(company, extras.deletedBy, hoursAgo);
  return deleteMessage(remover, placeIn(remover, conversationId), message);
}

/**
 * Turns the script's short forms into stored ones. Reactions listed by emoji become one entry per
 * person: an emoji with two names gives two entries.
 */
function responsesTo({ poll, sentAt }: StoredMessage, extras: LineExtras): Partial<StoredMessage> {
  const { votes = {}, reactions = {}, ackedBy = [], forwardedFrom } = extras;
  const cast = Object.entries(votes).map(([key, options]) => ({ personId: idOf(key), options }));
  return {
    poll: poll && { ...poll, votes: cast },
    reactions: Object.entries(reactions).flatMap(([emoji, keys]) =>
      keys.map((key) => ({ emoji, personId: idOf(key) })),
    ),
    ackedBy: ackedBy.map(idOf),
    forwardedFrom: forwardedFrom ? samplePerson(forwardedFrom).name : null,
    pinned: extras.pinned ?? false,
    editedAt: extras.edited ? sentAt : null,
  };
}

/**
 * Brings everybody's reading up to the given time and clears the notifications of what was said
 * until now.
 */
function readAll(company: CompanyContext, conversationId: string, hoursAgo: number): void {
  const time = timestamp(company.clock, -hoursAgo * HOUR_MS);
  const said = messagesOf(company).where({ conversationId });
  // Messages outside a thread add nothing, and the set keeps each thread once.
  const threads = new Set(said.flatMap(({ threadRootId }) => threadRootId ?? []));
  for (const seat of seatsOf(company).where({ conversationId })) {
    // The stamps are ISO texts in UTC, which sort by time. A seat whose mark is already at or past
    // this time keeps it, so that reading does not move backwards.
    const hadJoined = seat.unreadAfter < time;
    if (hadJoined) seatsOf(company).save({ ...seat, unreadAfter: time, seenUntil: time });
    const reader = { ...company, account: { id: seat.personId, name: '' } };
    // `clearNotifications` handles the timeline or one thread at a time, and undefined stands for
    // the timeline.
    for (const thread of [undefined, ...threads])
      clearNotifications(reader, conversationId, thread);
  }
}
