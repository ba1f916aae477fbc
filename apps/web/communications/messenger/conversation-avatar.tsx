/*
 * Shows a conversation as a picture: the other person's avatar in a direct one, an icon on a
 * tinted mark in groups and channels. The conversation's id seeds a room's tint, so it stays the
 * same wherever the room appears.
 */
import { Hash, Lock, Users } from 'lucide-react';
import type { ReactNode } from 'react';
import type { Conversation } from '#contracts/communications/chat.ts';
import { avatarColor } from '#core/kit/avatar-rules.ts';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { otherParticipant, presenceDot } from './conversation-rules.ts';
import './pane.css';

type Size = 'sm' | 'md' | 'xl';

interface ConversationAvatarProps {
  conversation: Conversation;
  userId: string;
  size?: Size;
}

export function ConversationAvatar({ conversation, userId, size = 'md' }: ConversationAvatarProps) {
  const { id, kind, name, visibility } = conversation;
  if (kind !== 'direct') {
    const Channel = visibility === 'private' ? Lock : Hash;
    return (
      <RoomMark size={size} seed={id}>
        {kind === 'group' ? <Users /> : <Channel />}
      </RoomMark>
    );
  }
  // The other participant may be absent. An empty name also falls back to the conversation's,
  // hence || there, while the seed falls back only if there is no person.
  const other = otherParticipant(conversation, userId);
  return (
    <Avatar
      size={size}
      name={other?.name || name}
      seed={other?.userId ?? id}
      status={presenceDot(other?.presence)}
    />
  );
}

interface RoomMarkProps {
  size?: Size;
  /** Tints the mark, so that rooms can be told apart at a glance. */
  seed?: string;
  children: ReactNode;
}

/**
 * Without a seed the colour property is not set and the stylesheet decides. The mark is hidden
 * from screen readers, so the name must stand beside it.
 */
export function RoomMark({ size = 'md', seed, children }: RoomMarkProps) {
  return (
    <span
      className="app-avatar app-chat-room-avatar"
      data-size={size}
      style={{ '--avatar-bg': seed && avatarColor(seed) }}
      aria-hidden
    >
      {children}
    </span>
  );
}
