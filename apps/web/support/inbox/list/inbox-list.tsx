/*
 * Renders the conversations as a list that takes a single Tab stop, with the arrows, Home and End
 * moving focus between rows. The id handed to onFocus is stored with its index, and the next
 * render derives the Tab stop from it.
 */
import { type KeyboardEvent, useState } from 'react';
import type { SupportConversation } from '#contracts/support/conversations.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { ConversationRow, type OpenConversation } from './conversation-row.tsx';

interface InboxListProps {
  items: readonly SupportConversation[];
  selectedId: string | null;
  onOpen: OpenConversation;
  label: string;
}

/** One stop for Tab, so that the conversation is a key away; the arrows walk the rows. */
export function InboxList({ items, selectedId, onOpen, label }: InboxListProps) {
  const [focused, setFocused] = useState<{ id: string; at: number }>();
  const onFocus = useSteadyCallback((id: string) =>
    setFocused({ id, at: items.findIndex((item) => item.id === id) }),
  );
  // A row that has left the list leaves the keyboard at its neighbour.
  const neighbour = items[Math.min(focused?.at ?? 0, items.length - 1)];
  // The last focused row wins, then the open one, each only while still listed. If focus was at
  // index 4 of five rows and that row leaves, min(4, 3) = 3 picks the new last row.
  const stopId =
    [focused?.id, selectedId].find((wanted) => items.some(({ id }) => id === wanted)) ??
    neighbour?.id;
  return (
    <ul className="sup-rows" aria-label={label} onKeyDown={moveRowFocus}>
      {items.map((conversation) => (
        <ConversationRow
          key={conversation.id}
          conversation={conversation}
          selected={conversation.id === selectedId}
          isTabStop={conversation.id === stopId}
          onOpen={onOpen}
          onFocus={onFocus}
        />
      ))}
    </ul>
  );
}

function moveRowFocus(event: KeyboardEvent<HTMLElement>): void {
  const rows = [...event.currentTarget.querySelectorAll<HTMLElement>('.sup-row')];
  const at = rows.indexOf(event.target as HTMLElement);
  const to = { ArrowDown: at + 1, ArrowUp: at - 1, Home: 0, End: rows.length - 1 }[event.key];
  // A key pressed on an element inside a row is left alone. ArrowUp on the first row gives -1:
  // nothing is focused, yet the page does not scroll.
  if (at < 0 || to === undefined) return;
  event.preventDefault();
  rows[to]?.focus();
}
