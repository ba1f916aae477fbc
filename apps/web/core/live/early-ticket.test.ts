/*
 * Stubs `fetch` and checks that an early ticket is handed out once, and just for the world version
 * it was issued for; a refused request and a second take both give undefined.
 */
import { expect, test, vi } from 'vitest';
import { askForTicketEarly, takeEarlyTicket } from './early-ticket.ts';

const ticket = { ticket: 'ticket', socketPath: '/socket', worldVersion: 2 };

test.each([
  ['a ticket for the version that is opened', () => Response.json(ticket), 2, ticket],
  ['one that was issued before a publication', () => Response.json(ticket), 3, undefined],
  ['a refusal', () => new Response('{}', { status: 403 }), 2, undefined],
])('%s', async (_case, answer, version, expected) => {
  vi.stubGlobal('fetch', async () => answer());
  askForTicketEarly('org', 'world');
  expect(await takeEarlyTicket('org', 'world', version)).toEqual(expected);
  expect(await takeEarlyTicket('org', 'world', version)).toBeUndefined();
});
