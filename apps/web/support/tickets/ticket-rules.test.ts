/*
 * Checks the rules behind the ticket list and a ticket's history: how filters in the address
 * become a query, which days an export covers and how an event is put into words. Tables of cases
 * go through plain functions, without rendering anything.
 */
import { expect, test } from 'vitest';
import type { TicketEvent } from '#contracts/support/tickets.ts';
import { buildSupportLookups } from '#support/frame/support-context.ts';
import { SUPPORT_TEXTS, type SupportText } from '#support/support-texts.ts';
import { describeTicketEvent } from './detail/ticket-events.ts';
import { exportPeriod, PLAIN_VIEW, ticketQuery } from './list/ticket-query.ts';

const ME = '11111111-1111-4111-8111-111111111111';
/**
 * The wording is looked up in the real English texts, so changing one of those means changing the
 * expectations here.
 */
const s: SupportText = (key, values) => SUPPORT_TEXTS.text('en', key, values);

// Each case overrides the plain view, and the default sort is added to each expectation. An
// untouched view asks for open tickets, `all` lifts that limit, and unknown values are dropped
// instead of passed on, so the last case leaves the sort alone.
test.each([
  [{}, { open: true }],
  [{ status: 'all', assignee: 'me' }, { assigneeId: ME }],
  [
    { status: 'waiting', assignee: 'unassigned', q: ' a ' },
    { status: 'waiting', unassigned: true, q: 'a' },
  ],
  [{ status: 'x', sort: 'x', queue: 'x', assignee: 'x', sla: 'met', tag: '-x', channel: 'x' }, {}],
])('the address %j asks for %j', (view, query) => {
  expect(ticketQuery({ ...PLAIN_VIEW, ...view }, ME)).toEqual({ sort: 'updated', ...query });
});

// One minute before midnight UTC still counts as 1 March, and 365 days earlier is 1 March 2024, as
// that year's leap day lies before the period.
test('the export covers the last 365 UTC days', () => {
  expect(exportPeriod(Date.parse('2025-03-01T23:59Z'))).toEqual(['2024-03-01', '2025-03-01']);
});

// The optional fourth value is the detail line. A payload that lacks what its sentence needs, such
// as a status change without statuses, falls back to the general wording.
test.each<[TicketEvent['type'], TicketEvent['payload'], string, string?]>([
  [
    'updated',
    { bulk: true, priority: 'high', fields: ['priority', 'subject'] },
    'updated the ticket (bulk change)',
    'Priority: High · Subject',
  ],
  [
    'status_changed',
    { from: 'open', to: 'closed', reason: 'merged' },
    'changed the status from Open to Closed',
  ],
  ['status_changed', {}, 'updated the ticket'],
  ['sla_breached', { resolution: true }, 'resolution missed the SLA'],
  ['csat_requested', {}, 'updated the ticket'],
])('a %s event with %j', (type, payload, text, detail) => {
  expect(describeTicketEvent({ type, payload }, s, buildSupportLookups([], []), 'en')).toEqual({
    text,
    detail,
  });
});
