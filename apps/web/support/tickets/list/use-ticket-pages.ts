import { useMemo, useState } from 'react';
import type { ChangeEvent } from '#contracts/support/support.ts';
import type { TicketFilter } from '#contracts/support/ticket-calls.ts';
import type { SupportTicket } from '#contracts/support/tickets.ts';
import { useSupportResource } from '#support/live/use-support-resource.ts';
import { useSupportApi } from '#support/support-api.ts';

const PAGE_SIZE = 50;
const TICKET_REASONS = ['ticket', 'assignment', 'status'];

interface Rows {
  items: SupportTicket[];
  nextCursor: string | null;
}

export type TicketPages = ReturnType<typeof useTicketPages>;

/** A reload asks for as many rows as are shown: else a row could fall between two pages. */
export function useTicketPages(query: TicketFilter) {
  const api = useSupportApi();
  const key = JSON.stringify(query);
  const wanted = useMemo(() => ({ key, count: PAGE_SIZE }), [key]);

  async function fetchRows(): Promise<Rows> {
    let rows = await api.tickets({ ...query, limit: wanted.count });
    while (rows.nextCursor && rows.items.length < wanted.count)
      rows = await extended(rows, wanted.count - rows.items.length);
    return rows;
  }

  async function extended({ items, nextCursor }: Rows, limit: number): Promise<Rows> {
    const page = await api.tickets({ ...query, limit, cursor: nextCursor ?? undefined });
    const known = new Set(items.map(({ id }) => id));
    return { ...page, items: [...items, ...page.items.filter(({ id }) => !known.has(id))] };
  }

  const resource = useSupportResource(fetchRows, [api, wanted], concernsTickets);
  // Further pages belong to the answer that they continue; a newer answer has none.
  const [grown, setGrown] = useState<{ from: Rows; rows: Rows }>();
  const rows = grown?.from === resource.data ? grown.rows : resource.data;

  async function more(): Promise<void> {
    const from = resource.data;
    if (resource.state !== 'ready' || !from || !rows) return;
    wanted.count = rows.items.length + PAGE_SIZE;
    setGrown({ from, rows: await extended(rows, PAGE_SIZE) });
  }

  function startOver(): void {
    wanted.count = PAGE_SIZE;
    resource.reload();
  }

  return {
    key,
    resource,
    items: rows?.items ?? [],
    hasMore: Boolean(rows?.nextCursor),
    more,
    startOver,
  };
}

function concernsTickets({ reason, ticketId, conversationId }: ChangeEvent): boolean {
  return TICKET_REASONS.includes(reason) || (!ticketId && !conversationId);
}
