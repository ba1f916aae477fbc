/*
 * Decides whether a customer may rate the ticket behind a conversation, and stores the score. The
 * page asks isAskedToRate whether to show the stars, and customerRates checks the same condition
 * again when a score arrives, since the ticket may have changed in between.
 */
import type { SupportTicket } from '#contracts/support/tickets.ts';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import { type StoredConversation, ticketsOf } from '#service/areas/support/desk-records.ts';
import { asksForRatings } from '#service/areas/support/settings/support-settings.ts';
import { recordEvent, saveTicket } from '#service/areas/support/tickets.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';

/** Once for each finished ticket, unless the company or the widget does without ratings. */
export function isAskedToRate(
  company: CompanyContext,
  { ticketId, channelId }: StoredConversation,
) {
  const ticket = ticketsOf(company).get(ticketId);
  return asksForRatings(company, channelId) && isFinished(ticket) && !ticket.csat;
}

export function customerRates(
  company: CompanyContext,
  conversation: StoredConversation,
  score: number,
): SupportTicket {
  // A ticket rated 4 answers another 4 with the stored ticket and no second event. A 5 after that
  // 4 fails the check below and is refused as a conflict, so the first score stands.
  const ticket = ticketsOf(company).get(conversation.ticketId);
  // Pressed twice, or again after a lost answer.
  if (ticket.csat?.score === score) return ticket;
  if (!isAskedToRate(company, conversation)) throw conflict('NOT_RATEABLE', 'Nothing to rate.');
  // The event is recorded in the customer's name, while the ticket is saved under the company
  // context as it came in.
  const author = { kind: 'customer', name: ticket.customerName, userId: null } as const;
  recordEvent({ ...company, author }, ticket.id, 'csat_received', { score });
  return saveTicket(company, {
    ...ticket,
    csat: { score, comment: '', at: timestamp(company.clock) },
  });
}
