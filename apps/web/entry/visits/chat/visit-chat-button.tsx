/*
 * Opens the visit chat from elsewhere on the page and shows the unread count, both through the
 * shared chat store.
 */
import type { ReactNode } from 'react';
import { Badge } from '#core/kit/overlay/badge.tsx';
import { openVisitChat, visitChatStore } from './visit-chat-store.ts';

interface VisitChatButtonProps {
  /** The member to write to. */
  actorId?: string;
  className: string;
  onOpen?(): void;
  children: ReactNode;
}

/** Nothing beside a member to whom the visit may not write. */
export function VisitChatButton({ actorId, className, onOpen, children }: VisitChatButtonProps) {
  const unread = visitChatStore((chat) => chat.unread);
  const contacts = visitChatStore((chat) => chat.contacts);
  // While contacts are null the button stays, and without an actorId it is shown regardless,
  // opening the chat with no target.
  if (actorId && contacts && !contacts.includes(actorId)) return null;

  function open() {
    onOpen?.();
    openVisitChat(actorId);
  }

  return (
    <button type="button" className={className} onClick={open}>
      {children}
      {unread > 0 && <Badge accent>{unread}</Badge>}
    </button>
  );
}
