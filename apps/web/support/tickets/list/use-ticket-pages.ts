/*
 * Loads the ticket list page by page for one filter and decides which live events concern it. The
 * key returned with the pages identifies the filter.
 */
import type { ChangeEvent } from '#contracts/support/support.ts';
import type { TicketFilter } from '#contracts/support/ticket-calls.ts';
import { useShownPages } from '#support/live/use-shown-pages.ts';
import { useSupportApi } from '#support/support-api.ts';

const PAGE_SIZE = 50;
const TICKET_REASONS = ['ticket', 'assignment', 'status'];

export type TicketPages = ReturnType<typeof useTicketPages>;

export function useTicketPages(query: TicketFilter) {
  const api = useSupportApi();
  // A filter object built anew with the same content gives the same string, so it does not count
  // as a changed dependency.
  const key = JSON.stringify(query);
  const pages = useShownPages({
    fetchPage: (page) => api.tickets({ ...query, ...page }),
    dependencies: [api, key],
    pageSize: PAGE_SIZE,
    concerns: concernsTickets,
  });
  return { key, ...pages };
}

/**
 * Events that name neither a ticket nor a conversation count too, since they may affect any row.
 */
function concernsTickets({ reason, ticketId, conversationId }: ChangeEvent): boolean {
  return TICKET_REASONS.includes(reason) || (!ticketId && !conversationId);
}
