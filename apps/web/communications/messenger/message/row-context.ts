import { type ReactNode, useRef, useState } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import type { ChatMessage, Conversation } from '#contracts/communications/chat.ts';

/** An action without a handler is not offered. */
export interface MessageRowContext {
  engine: ChatEngine;
  org: string;
  userId: string;
  conversation: Conversation;
  onReply?(message: ChatMessage): void;
  onThread?(message: ChatMessage): void;
  onEdit?(message: ChatMessage): void;
  onForward?(message: ChatMessage): void;
  onDelete?(message: ChatMessage): void;
  onOpenImage(url: string, name: string): void;
  onJump(messageId: string): void;
  editing: string | null;
  highlight: string | null;
  renderEditor(message: ChatMessage): ReactNode;
}

export interface MessageProps {
  message: ChatMessage;
  context: MessageRowContext;
}

/**
 * One object for good, whose fields are those of the latest `context`: new handlers draw no row
 * again. Rows therefore read a handler when they call it, not when they are drawn.
 */
export function useSteadyContext(context: MessageRowContext): MessageRowContext {
  const latest = useRef(context);
  latest.current = context;
  const [steady] = useState(
    () => new Proxy({ ...context }, { get: (_, field) => Reflect.get(latest.current, field) }),
  );
  return steady;
}

/** What a row shows of its context: it is drawn again when this changes. */
export function rowViewKey(
  message: ChatMessage,
  context: MessageRowContext,
  editText = '',
): string {
  const { engine, userId, org, conversation, highlight, editing } = context;
  const people = message.mentions?.length ? conversation.participants : [];
  return [
    userId,
    org,
    conversation.id,
    conversation.canManage ? 1 : 0,
    engine.isReadOnly ? 'r' : '',
    highlight === message.id ? 'h' : '',
    editing === message.id ? `e:${editText}` : '',
    people.map((person) => `${person.userId}:${person.name}`).join(','),
  ].join('|');
}
