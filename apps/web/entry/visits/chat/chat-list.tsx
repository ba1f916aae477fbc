/*
 * Lists whom a visitor can talk to: conversations first, then the contacts who are in none of
 * them. Choosing a conversation hands it over whole, while choosing a contact passes only the user
 * id, since no conversation is known for that person yet.
 */
import { MessageCircle } from 'lucide-react';
import type { Conversation } from '#contracts/communications/chat.ts';
import type { VisitContact } from '#contracts/visitors/visits.ts';
import { OverlayAvatar } from '#core/kit/overlay/avatar.tsx';
import { Badge } from '#core/kit/overlay/badge.tsx';
import { OverlayEmptyState } from '#core/kit/overlay/states.tsx';
import { useVisitText } from '#entry/visits/visit-texts.ts';
import type { VisitChatView } from './visit-chat-session.ts';

interface ChatListProps extends Pick<VisitChatView, 'contacts' | 'conversations'> {
  onOpen(conversation: Conversation): void;
  onWrite(userId: string): void;
}

export function ChatList({ contacts, conversations, onOpen, onWrite }: ChatListProps) {
  const { v } = useVisitText();
  // Contacts are null until the first answer, and undefined === 0 is false, so the empty state
  // does not flash up while the lists are loading.
  if (contacts?.length === 0 && conversations.length === 0) {
    return (
      <OverlayEmptyState
        icon={<MessageCircle />}
        title={v('visitChatEmpty')}
        lead={v('visitChatEmptyLead')}
      />
    );
  }
  // Participants of all conversations are pooled. With conversations holding A and B and contacts
  // A, B and C, only C remains as a separate row, so nobody is offered twice.
  const spokenTo = conversations.flatMap(({ participants }) => participants);
  const others = contacts?.filter(({ userId }) => !spokenTo.some((one) => one.userId === userId));
  return (
    <div className="visit-chat-list">
      {conversations.map((conversation) => (
        <button
          key={conversation.id}
          type="button"
          className="visit-row"
          onClick={() => onOpen(conversation)}
        >
          <OverlayAvatar name={conversation.name} seed={conversation.name} />
          <span>
            <bdi>{conversation.name}</bdi>
            <bdi className="vk-note">{conversation.lastMessage?.body}</bdi>
          </span>
          {conversation.unreadCount > 0 && <Badge accent>{conversation.unreadCount}</Badge>}
        </button>
      ))}
      {others?.map((contact) => (
        <Contact key={contact.userId} {...contact} onWrite={onWrite} />
      ))}
    </div>
  );
}

/**
 * Starts a conversation on click. The note joins the parts that apply with a dot: a present host
 * gets both, and a contact who is neither host nor of known presence gets an empty note.
 */
function Contact(props: VisitContact & { onWrite(userId: string): void }) {
  const { userId, name, host, present, onWrite } = props;
  const { v } = useVisitText();
  const presence = present
    ? ({ status: 'online', text: 'visitChatHere' } as const)
    : ({ status: 'offline', text: 'visitChatAway' } as const);
  // Presence has three cases: true, false and undefined. Undefined falls into the offline branch
  // above, so this flag must hide both the status and its text, or an unknown person would be
  // shown as away.
  const isTold = present !== undefined;
  return (
    <button type="button" className="visit-row" onClick={() => onWrite(userId)}>
      <OverlayAvatar name={name} seed={name} status={isTold ? presence.status : null} />
      <span>
        <bdi>{name}</bdi>
        <small className="vk-note">
          {[host && v('visitChatHost'), isTold && v(presence.text)].filter(Boolean).join(' · ')}
        </small>
      </span>
    </button>
  );
}
