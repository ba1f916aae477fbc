/*
 * Decides which conversations the list shows and in what order. The wider filter is first reduced
 * to one of three tabs, then tab and search text are applied, and duplicates are dropped before
 * sorting.
 */
import type { Conversation } from '#contracts/communications/chat.ts';
import { containsFolded } from '#rules/texts/search-matching.ts';

export type ConversationTab = 'all' | 'unread' | 'rooms';
export type ConversationFilter = ConversationTab | 'starred' | 'archived';

type NameOf = (conversation: Conversation) => string;

export function filterConversations(
  conversations: readonly Conversation[],
  tab: ConversationTab,
  query: string,
  nameOf: NameOf,
  opened: readonly string[] = [],
): Conversation[] {
  // The default covers a chat without a last message, whose body is undefined.
  const holdsQuery = (text = '') => containsFolded(text, query.trim());
  return conversations.filter(
    (one) =>
      (tab !== 'unread' || one.unreadCount > 0 || opened.includes(one.id)) &&
      (tab !== 'rooms' || one.kind !== 'direct') &&
      (holdsQuery(nameOf(one)) || holdsQuery(one.lastMessage?.body)),
  );
}

/** The rows of the list: each once, the starred ones first. Those `opened` count as unread still. */
export function visibleConversations(
  conversations: readonly Conversation[],
  filter: ConversationFilter,
  query: string,
  nameOf: NameOf,
  opened: readonly string[] = [],
): Conversation[] {
  // Archived chats appear under `archived` alone: one that is both starred and archived is missing
  // from `starred`.
  const base = conversations.filter(
    ({ archivedAt, starred }) =>
      Boolean(archivedAt) === (filter === 'archived') && (starred || filter !== 'starred'),
  );
  const tab = filter === 'starred' || filter === 'archived' ? 'all' : filter;
  const seen = new Set<string>();
  // `seen.add` returns the set, which is truthy, so the first of each id passes. Sorting is stable
  // and works on the filtered copy, so the given list keeps its order.
  return filterConversations(base, tab, query, nameOf, opened)
    .filter(({ id }) => !seen.has(id) && seen.add(id))
    .sort((one, other) => Number(other.starred) - Number(one.starred));
}
