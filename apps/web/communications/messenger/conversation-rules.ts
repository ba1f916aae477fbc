import {
  type ChatPresence,
  type Conversation,
  type ConversationParticipant,
  GENERAL_CHANNEL_KEY,
  type LastMessageSummary,
} from '#contracts/communications/chat.ts';
import type { MeetingInput } from '#contracts/communications/meeting-forms.ts';
import { MOST_INVITEES } from '#contracts/communications/meeting-limits.ts';
import { richTextToPlain } from '#rules/communications/rich-text/parse-rich-text.ts';
import type { TextValues } from '#rules/texts/text-table.ts';
import { withOwnInvitation } from './call-invitation.ts';
import type { MessengerText } from './messenger-texts.ts';

type WithStatus = Pick<ConversationParticipant, 'statusText' | 'statusEmoji'>;

export function isGeneral({ kind, channelKey }: Conversation): boolean {
  return kind === 'channel' && channelKey === GENERAL_CHANNEL_KEY;
}

export function conversationTitle(conversation: Conversation, t: MessengerText): string {
  return isGeneral(conversation) ? t('general') : conversation.name;
}

/** In a conversation with oneself, that is oneself. */
export function otherParticipant(
  { participants }: Conversation,
  userId: string,
): ConversationParticipant | undefined {
  return participants.find((person) => person.userId !== userId) ?? participants[0];
}

/** Visitors have no way to answer a call. */
export function canBeCalled({ kind, participants }: Conversation, ownId: string): boolean {
  return kind !== 'direct' || participants.some(({ userId }) => userId && userId !== ownId);
}

/** The quick meeting of a group or channel. */
export function huddleOf(conversation: Conversation, ownId: string): MeetingInput {
  const ids = conversation.participants.flatMap(({ userId }) => userId ?? []);
  return {
    title: isGeneral(conversation) ? 'General' : conversation.name || 'Huddle',
    type: 'huddle',
    // Everybody else finds its link in the chat, and asks at its door.
    invitees: ids.filter((id) => id !== ownId).slice(0, MOST_INVITEES),
    waitingRoom: false,
  };
}

/** Empty without a text: an emoji alone is not shown. */
export function statusOf({ statusEmoji, statusText }: WithStatus): string {
  return statusText ? `${statusEmoji ?? ''} ${statusText}`.trim() : '';
}

export function presenceDot(presence: ChatPresence | undefined): ChatPresence | undefined {
  return presence === 'offline' ? undefined : presence;
}

export function messageContent(
  { kind, body }: Pick<LastMessageSummary, 'kind' | 'body'>,
  t: (key: 'voiceNote' | 'poll' | 'attachment' | 'joinCall', values?: TextValues) => string,
): string {
  if (kind === 'voice') return `🎤 ${t('voiceNote')}`;
  if (kind === 'poll') return `📊 ${t('poll')}`;
  return richTextToPlain(withOwnInvitation(body, t)) || `📎 ${t('attachment')}`;
}

/** The author stands apart, whose name may be written the other way than the text. */
export function lastMessagePreview(
  conversation: Conversation,
  t: MessengerText,
): { author?: string; text: string } {
  const { lastMessage, topic, participants, kind } = conversation;
  if (!lastMessage) return { text: topic || t('members', { n: participants.length }) };
  if (lastMessage.deleted) return { text: t('deletedMessage') };
  const body = messageContent(lastMessage, t);
  if (lastMessage.mine) return { text: t('youPrefix', { body }) };
  return kind === 'direct' ? { text: body } : { author: lastMessage.name, text: body };
}
