/*
 * Merges, marks, orders and counts messages and conversations, returning results without changing
 * the lists passed in. Arriving messages are first filled up to their full shape, so that they can
 * be compared with held ones; then outdated and confirmed copies drop out and the rest is sorted.
 * News of a conversation is checked for age, joined with the held participants and put in its
 * place by activity. Times are compared as text, which needs them all in one ISO format.
 */
import { encoded } from '#contracts/calling/api-paths.ts';
import type {
  ChatAttachment,
  ChatMessage,
  Conversation,
  ReplyQuote,
} from '#contracts/communications/chat.ts';
import { activeAt } from '#rules/communications/conversation-order.ts';

const FOR_EVERYONE = /(?<![\p{L}\p{N}])@(?:everyone|all|here|الكل)(?![\p{L}\p{N}])/iu;

type MayBeLeftOut = 'attachments' | 'reactions' | 'replyTo' | 'editedAt' | 'deletedAt';

/**
 * What the service sends may lack these fields; `normalise` fills them in before a message is
 * held.
 */
export type ArrivingMessage = Omit<ChatMessage, MayBeLeftOut> &
  Partial<Pick<ChatMessage, MayBeLeftOut>>;

export interface PendingDraft {
  conversationId: string;
  clientId: string;
  body: string;
  name: string;
  userId?: string | null;
  attachments?: ChatAttachment[];
  replyTo?: ReplyQuote | null;
  /** Now, unless given. */
  sentAt?: string;
}

/** Oldest first. */
function compareMessages(one: ChatMessage, other: ChatMessage): number {
  return compareText(one.sentAt, other.sentAt) || compareText(one.id, other.id);
}

/**
 * An unchanged message keeps its object, and an unchanged list its array, so that rows can skip
 * drawing. A local copy gives way to the confirmed one with its client id.
 */
export function mergeMessages(
  current: readonly ChatMessage[],
  incoming: readonly ArrivingMessage[],
): readonly ChatMessage[] {
  // Keyed by id, so when one id arrives twice the later one counts.
  const arrived = new Map(incoming.map((message) => [message.id, normalise(message)]));
  const clientIds = new Set(incoming.map(({ clientId }) => clientId));
  const kept: ChatMessage[] = [];
  for (const held of current) {
    const newer = arrived.get(held.id);
    // The held object takes the place of its equal, which keeps its identity through the merge. A
    // local copy is excluded, so the arrived one replaces it.
    if (newer && !isLocal(held) && isSame(held, newer)) arrived.set(held.id, held);
    // Only a local copy gives way: a client id is unique for one sender, not among all.
    const isConfirmed = isLocal(held) && held.clientId && clientIds.has(held.clientId);
    // A message with a newer version is left out here because it comes in through `arrived`.
    if (!newer && !isConfirmed) kept.push(held);
  }
  const merged = [...kept, ...arrived.values()].sort(compareMessages);
  // Compares objects by position, so a mere change of order also yields the new array.
  const isUnchanged =
    merged.length === current.length && merged.every((message, at) => message === current[at]);
  return isUnchanged ? current : merged;
}

/** Pending or failed: the service may not have it. */
export function isLocal(message: ChatMessage): boolean {
  return Boolean(message.pending || message.failed);
}

export function addPendingMessage(
  list: readonly ChatMessage[],
  { userId, attachments = [], replyTo = null, ...draft }: PendingDraft,
): readonly ChatMessage[] {
  // A client id already in the list, whether pending, failed or confirmed, adds nothing, so one
  // text is not shown twice.
  if (list.some(({ clientId }) => clientId === draft.clientId)) return [...list];
  const copy: ChatMessage = {
    ...draft,
    id: `local:${draft.clientId}`,
    senderUserId: userId,
    sentAt: draft.sentAt ?? new Date().toISOString(),
    attachments,
    reactions: [],
    replyTo,
    editedAt: null,
    deletedAt: null,
    pending: true,
  };
  // Stands last whatever its `sentAt`; the next merge sorts it in.
  return [...list, copy];
}

export function markMessageFailed(
  list: readonly ChatMessage[],
  clientId: string,
): readonly ChatMessage[] {
  // Only a pending copy can fail, so a confirmed message with this client id stays as it is.
  return list.map((message) =>
    message.clientId === clientId && message.pending
      ? { ...message, pending: false, failed: true }
      : message,
  );
}

/** Latest activity first; among equals, this conversation. */
export function upsertConversation(
  list: readonly Conversation[],
  conversation: Conversation,
): readonly Conversation[] {
  // The sort is stable, so standing in front beforehand is what wins a tie.
  return [conversation, ...list.filter(({ id }) => id !== conversation.id)].sort((one, other) =>
    compareText(activeAt(other), activeAt(one)),
  );
}

/**
 * `news` names only the participants who look different. It can be older than what is held: then a
 * newer one is on its way.
 */
export function updateConversation(
  list: readonly Conversation[],
  news: Conversation,
): readonly Conversation[] {
  const held = list.find(({ id }) => id === news.id);
  // News with an equal time passes, so a changed unread count gets through without a new message.
  if (!held || compareText(lastSentAt(held), lastSentAt(news)) > 0) return list;
  const changed = new Map(news.participants.map((person) => [person.personId, person]));
  // Goes through the held participants, so their order stays and those the news leaves out are
  // kept.
  const participants = held.participants.map((person) => changed.get(person.personId) ?? person);
  return upsertConversation(list, { ...news, participants });
}

export function unreadTotal(list: readonly Conversation[]): number {
  return list
    .filter(({ mutedUntil, archivedAt }) => !mutedUntil && !archivedAt)
    .reduce((total, { unreadCount }) => total + unreadCount, 0);
}

/** By what the member chose for its notifications. */
export function isNewsFor(
  userId: string,
  { notifyLevel, participants, lastMessage }: Conversation,
): boolean {
  // Any level other than `all` and `mentions` means no news.
  if (notifyLevel !== 'mentions') return notifyLevel === 'all';
  const text = lastMessage?.body ?? '';
  const self = participants.find((person) => person.userId === userId);
  // A member who is not among the participants can be reached only by a word for everyone.
  return FOR_EVERYONE.test(text) || (self !== undefined && text.includes(`@${self.name}`));
}

export function attachmentDownloadUrl(org: string, conversationId: string, fileId: string): string {
  // The tag escapes what is inserted: `../f` becomes `..%2Ff` and cannot climb to another path.
  return encoded`/api/v1/organizations/${org}/communications/conversations/${conversationId}/attachments/${fileId}/download`;
}

function lastSentAt({ lastMessage }: Conversation): string {
  // Empty text sorts before any time, so a conversation without messages counts as the oldest.
  return lastMessage?.sentAt ?? '';
}

function normalise(message: ArrivingMessage): ChatMessage {
  return {
    ...message,
    attachments: message.attachments ?? [],
    reactions: message.reactions ?? [],
    replyTo: message.replyTo ?? null,
    editedAt: message.editedAt ?? null,
    deletedAt: message.deletedAt ?? null,
  };
}

function isSame(one: ChatMessage, other: ChatMessage): boolean {
  // The order of keys matters: equal fields in another order count as a change, which costs no
  // more than a new object.
  return JSON.stringify(one) === JSON.stringify(other);
}

function compareText(one: string, other: string): number {
  // Gives 1, 0 or -1 by code units, independent of the browser's language.
  return Number(one > other) - Number(one < other);
}
