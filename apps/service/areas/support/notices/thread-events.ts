/*
 * Saves an event message straight to the thread and announces the change. Because it bypasses
 * `addMessage`, the ticket, preview and waiting time stay untouched and no delivery is scheduled.
 */
import { randomUUID } from 'node:crypto';
import { messagesOf, THE_SYSTEM } from '#service/areas/support/desk-records.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { announceChange } from './desk-stream.ts';

/** Tells the team in the thread. No customer sees it, and it is nobody's last word. */
export function tellInThread(
  company: CompanyContext,
  conversationId: string,
  eventType: 'live_session_started' | 'office_handoff' | 'csat_requested',
  body = '',
): void {
  messagesOf(company).save({
    id: randomUUID(),
    conversationId,
    clientId: null,
    kind: 'event',
    eventType,
    direction: 'outbound',
    author: THE_SYSTEM,
    body,
    content: null,
    attachments: [],
    delivery: { status: 'none' },
    sentAt: timestamp(company.clock),
  });
  // Comes after the save, so a desk that reloads on this finds the event.
  announceChange(company, { conversationId, reason: 'conversation' });
}
