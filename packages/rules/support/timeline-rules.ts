/*
 * Puts a conversation's messages and ticket events into one order by time, and reads from the same
 * data which AI agent had it last. Loaded pages of messages are merged first, and the merged list
 * then goes into the timeline with the events. One string comparison orders everything, so times
 * must share a format in which text order is time order.
 */
import type { SupportMessage } from '#contracts/support/conversations.ts';
import type { SupportHandler } from '#contracts/support/support.ts';
import type { TicketEvent } from '#contracts/support/tickets.ts';
import { isAiAgent } from './agent-rules.ts';

/** The thread tells these by a message of their own, or not at all. */
const UNLISTED_EVENTS = ['note_added', 'description', 'live_session_started', 'csat_requested'];

export type TimelineItem = { id: string; at: string } & (
  | { kind: 'message'; message: SupportMessage }
  | { kind: 'event'; event: TicketEvent }
);

/** Asks the service for the messages before this one. */
export function messageCursor({ sentAt, id }: Pick<SupportMessage, 'sentAt' | 'id'>): string {
  return `${sentAt}|${id}`;
}

export function mergeSupportMessages<Message extends Pick<SupportMessage, 'id' | 'sentAt'>>(
  older: readonly Message[],
  newer: readonly Message[],
): Message[] {
  // A later entry replaces an earlier one with the same id, so the copy from `newer` wins where
  // pages overlap.
  const byId = new Map([...older, ...newer].map((message) => [message.id, message]));
  return [...byId.values()].sort(
    (one, other) => compare(one.sentAt, other.sentAt) || compare(one.id, other.id),
  );
}

/** Events from before the first message wait until the earlier messages are loaded. */
export function buildTimeline(
  messages: readonly SupportMessage[],
  events: readonly TicketEvent[],
  hasEarlier: boolean,
): TimelineItem[] {
  // Takes the first message as the oldest, so `messages` must already be sorted, as
  // `mergeSupportMessages` returns them.
  const cutOff = (hasEarlier && messages[0]?.sentAt) || '';
  const listed = events.filter(({ type, at }) => !UNLISTED_EVENTS.includes(type) && at >= cutOff);
  const items = [
    ...messages.map(
      (message): TimelineItem => ({
        kind: 'message',
        id: `m:${message.id}`,
        at: message.sentAt,
        message,
      }),
    ),
    ...listed.map(
      (event): TimelineItem => ({ kind: 'event', id: `e:${event.id}`, at: event.at, event }),
    ),
  ];
  // At the same time an event comes before a message, since "e:" sorts before "m:". The prefixes
  // also keep equal ids of the two apart.
  return items.sort((one, other) => compare(one.at, other.at) || compare(one.id, other.id));
}

/** The AI Employee that handled the conversation last. */
export function findReturnAgent(
  assignee: SupportHandler | null,
  events: readonly TicketEvent[],
  messages: readonly SupportMessage[],
): string | null {
  if (isAiAgent(assignee) && assignee?.id) return assignee.id;
  // Newest first. Within one event the receiver counts before the giver: a change from agent A to
  // agent B yields B, one from A to a person yields A.
  for (const { type, payload } of events.toSorted((one, other) => compare(other.at, one.at))) {
    if (type !== 'assigned' && type !== 'unassigned') continue;
    if (payload.toKind === 'ai_agent' && payload.to) return payload.to;
    if (payload.fromKind === 'ai_agent' && payload.from) return payload.from;
  }
  return (
    messages.findLast(({ author }) => isAiAgent(author) && author.agentId)?.author.agentId ?? null
  );
}

type Written = Pick<SupportMessage, 'kind' | 'body'>;

export const HANDOFF_MARK = '🤖 AI handoff';

/**
 * Only notes count, so a message of another kind that begins with the mark keeps its full text.
 */
export function isAiHandoffNote({ kind, body }: Written): boolean {
  return kind === 'note' && body.trimStart().startsWith(HANDOFF_MARK);
}

/** Without the mark of a hand-over, for which people see a label in their language. */
export function readableBody(message: Written): string {
  const { body } = message;
  if (!isAiHandoffNote(message)) return body;
  return body.trimStart().slice(HANDOFF_MARK.length).trimStart();
}

function compare(one: string, other: string): number {
  return Number(one > other) - Number(one < other);
}
