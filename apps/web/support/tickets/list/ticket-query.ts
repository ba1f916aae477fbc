/*
 * Turns the unchecked values of the address into a filter for the ticket list, and works out the
 * period for an export. A value that is not recognised becomes undefined, so a mistyped address
 * widens the list and does not raise an error.
 */
import type { TicketFilter } from '#contracts/support/ticket-calls.ts';
import {
  SLA_FILTERS,
  TICKET_CHANNELS,
  TICKET_PRIORITIES,
  TICKET_SORTS,
  TICKET_STATUSES,
} from '#contracts/support/tickets.ts';
import { isUuid } from '#core/session/paths.ts';
import { SUPPORT_TAG_PATTERN } from '#rules/support/tag-rules.ts';

const SEARCH_LENGTH = 120;
/**
 * 365 days of 86,400,000 ms. Across a leap day the period starts a day later in the calendar:
 * 2024-03-01 leads back to 2023-03-02.
 */
const YEAR_MS = 31_536_000_000;

export const NO_FILTERS = {
  status: '',
  priority: '',
  queue: '',
  assignee: '',
  sla: '',
  tag: '',
  channel: '',
  q: '',
};
/**
 * The sort order and the new-ticket flag belong to the view but are not filters, so clearing the
 * filters leaves them alone.
 */
export const PLAIN_VIEW = { ...NO_FILTERS, sort: 'updated', new: '' };

/** The address's values, unchecked. */
export type TicketView = typeof PLAIN_VIEW;

export function countFilters(view: TicketView): number {
  return Object.entries(view).filter(([key, value]) => key in NO_FILTERS && value).length;
}

/**
 * An empty status asks for open tickets, whereas "all" matches no status and sets neither field,
 * which lifts the restriction. Likewise "unassigned" is no UUID, so it sets only its own flag.
 */
export function ticketQuery(view: TicketView, userId: string): TicketFilter {
  const assignee = view.assignee === 'me' ? userId : view.assignee;
  return {
    sort: oneOf(TICKET_SORTS, view.sort) ?? 'updated',
    status: oneOf(TICKET_STATUSES, view.status),
    open: !view.status || undefined,
    priority: oneOf(TICKET_PRIORITIES, view.priority),
    queueId: isUuid(view.queue) ? view.queue : undefined,
    assigneeId: isUuid(assignee) ? assignee : undefined,
    unassigned: view.assignee === 'unassigned' || undefined,
    sla: oneOf(SLA_FILTERS, view.sla),
    tag: SUPPORT_TAG_PATTERN.test(view.tag) ? view.tag : undefined,
    channel: oneOf(TICKET_CHANNELS, view.channel),
    q: view.q.trim().slice(0, SEARCH_LENGTH) || undefined,
  };
}

/** The last twelve months, in UTC days. */
export function exportPeriod(now = Date.now()): [from: string, to: string] {
  const dayAt = (ms: number) => new Date(ms).toISOString().slice(0, 10);
  return [dayAt(now - YEAR_MS), dayAt(now)];
}

function oneOf<Value extends string>(values: readonly Value[], text: string): Value | undefined {
  return values.find((value) => value === text);
}
