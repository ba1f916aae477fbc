/*
 * Shows a small notice of a conversation's latest message, with one button to open it and another
 * to dismiss it. It has no timer, so the parent decides how long it stays.
 */
import { X } from 'lucide-react';
import { ConversationAvatar } from '#communications/messenger/conversation-avatar.tsx';
import { conversationTitle, messageContent } from '#communications/messenger/conversation-rules.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { TwoLines } from '#communications/messenger/pane.tsx';
import type { Conversation } from '#contracts/communications/chat.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import './chat-toast.css';

interface ChatToastProps {
  conversation: Conversation;
  userId: string;
  /** Another chat, which it leaves free. */
  over: 'dock' | 'page' | false;
  onOpen(): void;
  onClose(): void;
}

export function ChatToast({ conversation, userId, over, onOpen, onClose }: ChatToastProps) {
  const t = useMessengerText();
  const { lastMessage, kind } = conversation;
  const title = conversationTitle(conversation, t);
  // An empty or missing sender name falls back to the conversation's title.
  const sender = lastMessage?.name || title;
  const preview = lastMessage ? messageContent(lastMessage, t) : '';
  // A direct chat shows the sender above the message. Elsewhere the title comes first and the
  // sender moves into the note, as in 'Ann: hello'. When over is false, data-over is left off
  // altogether, so a style that tests for the attribute does not match.
  return (
    <div className="vk-app app-chat-toast" data-over={over || undefined} role="status">
      <span className="vk-visually-hidden">{t('newFrom', { name: sender })}</span>
      <button type="button" className="app-chat-item" onClick={() => onOpen()}>
        <ConversationAvatar conversation={conversation} userId={userId} />
        {kind === 'direct' ? (
          <TwoLines name={sender} note={preview} />
        ) : (
          <TwoLines name={title} note={`${sender}: ${preview}`} />
        )}
      </button>
      <IconButton size="sm" label={t('dismiss')} icon={<X />} onClick={() => onClose()} />
    </div>
  );
}
