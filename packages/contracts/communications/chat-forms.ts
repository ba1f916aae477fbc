/*
 * Checks and tidies what members send to the chat: messages, polls, reactions, conversations,
 * settings and searches. Small building blocks for ids, times and trimmed text are combined into
 * strict objects, which refuse unknown keys instead of dropping them. Parsing fills in defaults
 * first, and the rules that span several fields run on that result. Types that share a schema's
 * name describe what callers write, before defaults; MessageSearchQuery is the exception.
 */
import { z } from 'zod';
import { visibleName } from '#contracts/names.ts';
import {
  CHANNEL_VISIBILITIES,
  CHAT_AVAILABILITIES,
  MESSAGE_PRIORITIES,
  NOTIFY_LEVELS,
  SEARCH_CONTENTS,
} from './chat.ts';
import { CHAT_LIMITS } from './chat-limits.ts';

const Id = z.string().min(1).max(200);
/**
 * Takes an offset such as +02:00 as well as Z, and passes the text on as written. Two accepted
 * times may therefore not be compared as text until they are brought to UTC.
 */
const Time = z.iso.datetime({ offset: true });
const Hour = z.int().min(0).max(23);
const ids = (max: number) => z.array(Id).max(max);
/**
 * Trimming comes before the length check, so outer spaces do not count towards the limit. A min(1)
 * added by a caller sees the trimmed text too, and so refuses ' '.
 */
const trimmed = (max: number) => z.string().trim().max(max);

const AttachmentInput = z.strictObject({
  fileId: Id,
  voice: z.boolean().optional(),
  durationMs: z.int().min(0).max(CHAT_LIMITS.voiceMs).optional(),
  waveform: z.array(z.int().min(0).max(100)).max(CHAT_LIMITS.waveformValues).optional(),
});

export const PollInput = z.strictObject({
  question: trimmed(CHAT_LIMITS.pollQuestion).min(1),
  options: z.array(trimmed(CHAT_LIMITS.pollOption).min(1)).min(2).max(CHAT_LIMITS.pollOptions),
  multiple: z.boolean().default(false),
  anonymous: z.boolean().default(false),
});
export type PollInput = z.input<typeof PollInput>;

/**
 * The refinement sees the parsed values: a body of spaces is already empty and attachments is at
 * least an empty list. A blank body with a poll passes, a blank body alone does not.
 */
export const ChatMessageInput = z
  .strictObject({
    body: trimmed(CHAT_LIMITS.body).default(''),
    clientId: z.string().regex(/^[\w-]{8,80}$/),
    attachments: z.array(AttachmentInput).max(CHAT_LIMITS.attachments).default([]),
    replyToId: Id.optional(),
    threadRootId: Id.optional(),
    alsoInChannel: z.boolean().optional(),
    mentions: ids(CHAT_LIMITS.mentions).optional(),
    mentionAll: z.boolean().optional(),
    priority: z.enum(MESSAGE_PRIORITIES).optional(),
    poll: PollInput.optional(),
  })
  .refine(
    ({ body, attachments, poll }) => body !== '' || attachments.length > 0 || poll !== undefined,
    'A message needs text, a file or a poll.',
  );
export type ChatMessageInput = z.input<typeof ChatMessageInput>;

export const ScheduledMessageInput = z.strictObject({ sendAt: Time, message: ChatMessageInput });
/**
 * An edit needs text of its own, even where the message also has a file or a poll.
 */
export const MessageEditInput = z.strictObject({ body: trimmed(CHAT_LIMITS.body).min(1) });
/**
 * Not trimmed, unlike a message: a draft keeps the spaces typed so far, and may be empty.
 */
export const DraftInput = z.strictObject({ body: z.string().max(CHAT_LIMITS.body) });
export const ForwardInput = z.strictObject({ to: Id });
export const SaveMessageInput = z.strictObject({ remindAt: Time.nullable().default(null) });
export const MarkUnreadInput = z.strictObject({ messageId: Id });

/** A flag, a keycap, or pictures with their tones and joiners. */
const ONE_EMOJI =
  /^(?:\p{RI}{2}|[#*\d]\uFE0F?\u20E3|\p{ExtPict}(?:\uFE0F|\p{EMod})?(?:\u200D\p{ExtPict}(?:\uFE0F|\p{EMod})?)*)$/u;

/** Any one emoji: a row offers the whole catalogue beside the six quick reactions. */
export const ReactionInput = z.strictObject({ emoji: z.string().max(32).regex(ONE_EMOJI) });

/** An empty list withdraws the vote. */
export const PollVoteInput = z.strictObject({ options: z.array(z.int().min(0).max(19)).max(10) });

/**
 * The empty defaults let namesSomebody add both lengths without checking for absence. Each list
 * has its own limit of 100, so a request may name up to 200 entries.
 */
const PEOPLE = { memberIds: ids(100).default([]), userIds: ids(100).default([]) };
const NOBODY_CHOSEN = 'Choose at least one member.';
const namesSomebody = (people: { memberIds: string[]; userIds: string[] }) =>
  people.memberIds.length + people.userIds.length > 0;

export const DirectConversationInput = z.strictObject(PEOPLE).refine(namesSomebody, NOBODY_CHOSEN);

export const GroupConversationInput = z
  .strictObject({ title: visibleName({ max: CHAT_LIMITS.groupTitle }), ...PEOPLE })
  .refine(namesSomebody, NOBODY_CHOSEN);

export const ChannelInput = z.strictObject({
  title: visibleName({ max: CHAT_LIMITS.channelTitle }),
  visibility: z.enum(CHANNEL_VISIBILITIES).default('public'),
  topic: trimmed(CHAT_LIMITS.topic).optional(),
  description: trimmed(CHAT_LIMITS.description).optional(),
  userIds: ids(200).default([]),
});
export type ChannelInput = z.input<typeof ChannelInput>;

/**
 * Topic and description may be null, which stays distinct from a field left out. Visibility is no
 * key here, so sending it is refused. An empty update passes, unlike empty preferences.
 */
export const ConversationUpdateInput = z.strictObject({
  title: visibleName({ max: CHAT_LIMITS.channelTitle }).optional(),
  topic: trimmed(CHAT_LIMITS.topic).nullish(),
  description: trimmed(CHAT_LIMITS.description).nullish(),
  /** For everyone. */
  archived: z.boolean().optional(),
});
export type ConversationUpdateInput = z.input<typeof ConversationUpdateInput>;

/** For oneself. */
export const ConversationPreferencesInput = z
  .strictObject({ archived: z.boolean().optional(), muted: z.boolean().optional() })
  .refine(({ archived, muted }) => (archived ?? muted) !== undefined, 'Nothing to change.');
export type ConversationPreferencesInput = z.input<typeof ConversationPreferencesInput>;

export const ParticipantSettingsInput = z.strictObject({
  notifyLevel: z.enum(NOTIFY_LEVELS).optional(),
  mutedUntil: Time.nullish(),
  starred: z.boolean().optional(),
});
export type ParticipantSettingsInput = z.input<typeof ParticipantSettingsInput>;

/**
 * The two quiet hours are not compared, so a span over midnight such as 22 to 7 passes. A keyword
 * needs two characters after trimming.
 */
export const ChatMemberSettingsInput = z.strictObject({
  readReceipts: z.boolean().optional(),
  availability: z.enum(CHAT_AVAILABILITIES).optional(),
  statusText: trimmed(CHAT_LIMITS.statusText).nullish(),
  statusEmoji: trimmed(CHAT_LIMITS.statusEmoji).nullish(),
  statusUntil: Time.nullish(),
  quietFrom: Hour.nullish(),
  quietTo: Hour.nullish(),
  keywords: z.array(trimmed(CHAT_LIMITS.keyword).min(2)).max(CHAT_LIMITS.keywords).optional(),
});
export type ChatMemberSettingsInput = z.input<typeof ChatMemberSettingsInput>;

/**
 * The limit is coerced, so the text '50' from an address becomes the number 50. Left out it is 30,
 * while '0' and '51' are refused.
 */
export const MessageSearchQuery = z.strictObject({
  q: trimmed(CHAT_LIMITS.searchText).default(''),
  conversationId: Id.optional(),
  /** The sender's user id. */
  from: Id.optional(),
  has: z.enum(SEARCH_CONTENTS).optional(),
  after: Time.optional(),
  before: Time.optional(),
  limit: z.coerce.number().int().min(1).max(50).default(30),
});
/**
 * Built from the output because a coerced field's input type is unknown, which would let callers
 * pass anything as limit. Partial makes the defaulted fields optional again.
 */
export type MessageSearchQuery = Partial<z.output<typeof MessageSearchQuery>>;
