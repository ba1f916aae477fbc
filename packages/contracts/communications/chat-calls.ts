/*
 * Lists the chat operations by method and path, with the schema of what each takes and the type of
 * what it answers. `callsIn` can make typed calls of them: the ids fill the path in order, so a
 * call on a message takes the conversation's id first and the message's second. What follows is
 * the query of a GET and the body of anything else, even of a DELETE, as with reactions. Calls
 * that give Unread promise success only, so a caller that needs the new state has to read it
 * again. Changing a conversation also goes through `seeing`, which checks the `version` on the
 * screen apart from the body.
 */
import { z } from 'zod';
import { gives, seeing, takes, type Unread } from '#contracts/calls.ts';
import { version } from '#contracts/fields.ts';
import type {
  ChannelSummary,
  ChatDrafts,
  ChatMemberSettings,
  ChatMessage,
  ChatPerson,
  Conversation,
  ConversationExport,
  MessagePage,
  MessageSearchHit,
  SavedMessageEntry,
  ScheduledMessageEntry,
} from './chat.ts';
import {
  ChannelInput,
  ChatMemberSettingsInput,
  ChatMessageInput,
  ConversationPreferencesInput,
  ConversationUpdateInput,
  DirectConversationInput,
  DraftInput,
  ForwardInput,
  GroupConversationInput,
  MarkUnreadInput,
  MessageEditInput,
  MessageSearchQuery,
  ParticipantSettingsInput,
  PollVoteInput,
  ReactionInput,
  SaveMessageInput,
  ScheduledMessageInput,
} from './chat-forms.ts';

/**
 * A union answers with the first form that fits, so the order counts. The first two are strict on
 * purpose of that: with a plain object, `{ userId, visitId }` would match the first and silently
 * lose its `visitId`, whereas here neither of the two accepts it.
 */
const DirectPartner = z.union([
  z.strictObject({ userId: z.string() }),
  z.strictObject({ visitId: z.string() }),
  DirectConversationInput,
]);
export type DirectPartner = z.output<typeof DirectPartner>;

/** The newest messages, or those `before` a cursor, `around` a message or in its `thread`. */
const PageQuery = z.strictObject({
  limit: z.coerce.number().int().min(1).max(200).default(50),
  before: z.string().optional(),
  around: z.string().optional(),
  thread: z.string().optional(),
});
/**
 * The form after parsing, so `limit` is there as a number: the text "20" becomes 20, an absent
 * limit becomes 50, and 0 or 201 is refused. `before`, `around` and `thread` are independent
 * members, and the schema does not keep them from being sent together.
 */
export type PageQuery = z.output<typeof PageQuery>;

/**
 * For calls that need nothing beyond the ids in their path and answer with the message. One object
 * can serve several routes because it holds no route of its own, and because `seeing` copies a
 * call instead of changing it.
 */
const givesMessage = gives<ChatMessage>();

/** Beside these: the event stream, and the upload and download of files. */
export const CHAT_CALLS = {
  'GET communications/conversations': gives<Conversation[]>(),
  'GET communications/conversations/general': gives<Conversation>(),
  'POST communications/conversations/direct': takes(DirectPartner).gives<Conversation>(),
  'POST communications/conversations/group': takes(GroupConversationInput).gives<Conversation>(),
  'GET communications/channels': gives<ChannelSummary[]>(),
  'POST communications/channels': takes(ChannelInput).gives<Conversation>(),
  'POST communications/channels/:id/join': gives<Unread>(),

  'PATCH communications/conversations/:id': seeing(
    { version },
    takes(ConversationUpdateInput).gives<Unread>(),
  ),
  'POST communications/conversations/:id/participants':
    takes(DirectConversationInput).gives<Unread>(),
  'DELETE communications/conversations/:id/participants': gives<Unread>(),
  'PATCH communications/conversations/:id/preferences': takes(
    ConversationPreferencesInput,
  ).gives<Conversation>(),
  'PATCH communications/conversations/:id/settings':
    takes(ParticipantSettingsInput).gives<Unread>(),
  'POST communications/conversations/:id/read': gives<Unread>(),
  'POST communications/conversations/:id/unread': takes(MarkUnreadInput).gives<Unread>(),
  'POST communications/conversations/:id/typing': gives<Unread>(),
  'PUT communications/conversations/:id/draft': takes(DraftInput).gives<Unread>(),
  'GET communications/conversations/:id/pins': gives<ChatMessage[]>(),
  'GET communications/conversations/:id/export': gives<ConversationExport>(),
  'POST communications/conversations/:id/scheduled': takes(ScheduledMessageInput).gives<Unread>(),

  'GET communications/conversations/:id/messages': takes(PageQuery).gives<MessagePage>(),
  'POST communications/conversations/:id/messages': takes(ChatMessageInput).gives<ChatMessage>(),
  'PATCH communications/conversations/:id/messages/:messageId':
    takes(MessageEditInput).gives<ChatMessage>(),
  'DELETE communications/conversations/:id/messages/:messageId': givesMessage,
  'POST communications/conversations/:id/messages/:messageId/reactions':
    takes(ReactionInput).gives<ChatMessage>(),
  'DELETE communications/conversations/:id/messages/:messageId/reactions':
    takes(ReactionInput).gives<ChatMessage>(),
  'POST communications/conversations/:id/messages/:messageId/forward':
    takes(ForwardInput).gives<ChatMessage>(),
  'POST communications/conversations/:id/messages/:messageId/pin': givesMessage,
  'DELETE communications/conversations/:id/messages/:messageId/pin': givesMessage,
  'POST communications/conversations/:id/messages/:messageId/save':
    takes(SaveMessageInput).gives<ChatMessage>(),
  'DELETE communications/conversations/:id/messages/:messageId/save': givesMessage,
  'POST communications/conversations/:id/messages/:messageId/vote':
    takes(PollVoteInput).gives<ChatMessage>(),
  'POST communications/conversations/:id/messages/:messageId/ack': givesMessage,

  'GET communications/chat/drafts': gives<ChatDrafts>(),
  'GET communications/chat/people': gives<ChatPerson[]>(),
  'POST communications/chat/presence': gives<Unread>(),
  'GET communications/chat/search': takes(MessageSearchQuery).gives<MessageSearchHit[]>(),
  'GET communications/chat/saved': gives<SavedMessageEntry[]>(),
  'GET communications/chat/scheduled': gives<ScheduledMessageEntry[]>(),
  'DELETE communications/chat/scheduled/:id': gives<Unread>(),
  'GET communications/chat/settings': gives<ChatMemberSettings>(),
  'PATCH communications/chat/settings': takes(ChatMemberSettingsInput).gives<Unread>(),
};

/**
 * Taken from the table itself, so that each route keeps its own input and answer. Annotating the
 * table as CallTable would widen the routes to any string and lose both. Being a type, it can be
 * imported without loading the schemas.
 */
export type ChatCalls = typeof CHAT_CALLS;
