import { type KeyboardEvent, useState } from 'react';
import type { SupportConversation } from '#contracts/support/conversations.ts';
import { ConversationRow } from './conversation-row.tsx';

interface InboxListProps {
  items: readonly SupportConversation[];
  selectedId: string | null;
  onOpen(conversation: SupportConversation): void;
  label: string;
}

/** One stop for Tab, so that the conversation is a key away; the arrows walk the rows. */
export function InboxList({ items, selectedId, onOpen, label }: InboxListProps) {
  const [focusedId, setFocusedId] = useState<string | null>(null);
  const stopId =
    [focusedId, selectedId].find((wanted) => items.some(({ id }) => id === wanted)) ?? items[0]?.id;
  return (
    <ul className="sup-rows" aria-label={label} onKeyDown={moveRowFocus}>
      {items.map((conversation) => (
        <ConversationRow
          key={conversation.id}
          conversation={conversation}
          selected={conversation.id === selectedId}
          isTabStop={conversation.id === stopId}
          onOpen={onOpen}
          onFocus={setFocusedId}
        />
      ))}
    </ul>
  );
}

function moveRowFocus(event: KeyboardEvent<HTMLElement>): void {
  const rows = [...event.currentTarget.querySelectorAll<HTMLElement>('.sup-row')];
  const at = rows.indexOf(event.target as HTMLElement);
  const to = { ArrowDown: at + 1, ArrowUp: at - 1, Home: 0, End: rows.length - 1 }[event.key];
  if (at < 0 || to === undefined) return;
  event.preventDefault();
  rows[to]?.focus();
}
