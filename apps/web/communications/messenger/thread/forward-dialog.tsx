/*
 * Offers the conversations to which a message can be forwarded, with a search above them. The
 * engine's conversations are narrowed first by what is a possible target, then by the search, and
 * last to a fixed number. Choosing one starts the forwarding and closes the dialog.
 */
import { useState } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { ConversationAvatar } from '#communications/messenger/conversation-avatar.tsx';
import { conversationTitle } from '#communications/messenger/conversation-rules.ts';
import { filterConversations } from '#communications/messenger/conversations/conversation-list-rules.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { PaneNote, TwoLines } from '#communications/messenger/pane.tsx';
import { usePartnerMark } from '#communications/messenger/use-partner-mark.ts';
import type { ChatMessage } from '#contracts/communications/chat.ts';
import { SearchInput } from '#core/kit/page/fields.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';

/**
 * Applied after the search: of 45 matches the first 30 are drawn, and a longer query brings up the
 * others.
 */
const MOST_OFFERED = 30;

interface ForwardDialogProps {
  engine: ChatEngine;
  message: ChatMessage;
  userId: string;
  onClose(): void;
}

export function ForwardDialog({ engine, message, userId, onClose }: ForwardDialogProps) {
  const t = useMessengerText();
  const [query, setQuery] = useState('');
  // The message's own conversation and archived ones are no targets, not even when searched for.
  const others = engine.conversations.filter(
    ({ id, archivedAt }) => id !== message.conversationId && !archivedAt,
  );
  const markOf = usePartnerMark(engine.conversations, userId);
  // The search is given the title as shown, in the user's language.
  const found = filterConversations(others, 'all', query, (one) => conversationTitle(one, t));

  function forward(to: string): void {
    // Not awaited: the dialog closes at once and shows no outcome itself.
    void engine.forward(message, to);
    onClose();
  }

  return (
    <Dialog size="sm" title={t('forwardTo')} closeLabel={t('close')} onClose={onClose}>
      <SearchInput
        value={query}
        onChange={setQuery}
        label={t('searchChats')}
        placeholder={t('searchChats')}
        autoFocus
      />
      <div className="app-chat-targets">
        {found.slice(0, MOST_OFFERED).map((conversation) => (
          <button
            key={conversation.id}
            type="button"
            className="app-chat-item"
            onClick={() => forward(conversation.id)}
          >
            <ConversationAvatar conversation={conversation} userId={userId} size="sm" />
            <TwoLines name={conversationTitle(conversation, t)} note={markOf(conversation)} />
          </button>
        ))}
        {found.length === 0 && <PaneNote>{t('noResults')}</PaneNote>}
      </div>
    </Dialog>
  );
}
