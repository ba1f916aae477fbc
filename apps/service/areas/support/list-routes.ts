/*
 * Registers the read routes of the support desk on the company's router. Each route names the
 * permissions it asks for, then reads the records of the company in the request's context. Open
 * counts and inbox names are worked out for each request rather than stored, so they follow the
 * records without any upkeep.
 */
import type { Hono } from 'hono';
import { SUPPORT_CALLS } from '#contracts/support/support-calls.ts';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { conversationsOf, ticketsOf } from './desk-records.ts';
import { listInbox, searchConversations } from './inbox/inbox-list.ts';
import { deskStream } from './notices/desk-stream.ts';
import { keepStrolling } from './sample/sample-visitors.ts';
import {
  businessHoursOf,
  cannedRepliesOf,
  channelsOf,
  IN_USE,
  inboxesOf,
  queuesOf,
  slasOf,
} from './setup-records.ts';
import { listVisitors } from './visitors/visitor-list.ts';

/** What every page of the desk reads. */
export function serveLists(company: Hono<ServiceEnv>): void {
  const serve = serving(company, SUPPORT_CALLS);
  const reads = requires('support.read');
  const looksUp = requires('support.read', 'support.approve', 'support.admin');

  // Registered on the router itself, since the handler returns a streaming response. Only the
  // exact value "0" makes the reader quiet; a missing parameter leaves the signals on.
  company.get('/support/stream', reads, (c) =>
    deskStream(c.var, { isQuiet: c.req.query('presence') === '0' }),
  );

  serve('GET support/inbox', reads, (c, { input }) => listInbox(c.var, input, c.req.query()));
  serve('GET support/search', reads, (c, { input }) => searchConversations(c.var, input.q));
  serve('GET support/visitors', reads, (c, { input }) => {
    keepStrolling(c.var);
    return listVisitors(c.var, input.limit);
  });

  serve('GET support/inboxes', looksUp, (c) =>
    inboxesOf(c.var)
      .where(IN_USE)
      .map((inbox) => ({
        ...inbox,
        openCount: countOpen(conversationsOf(c.var).where({ inboxId: inbox.id })),
      })),
  );

  // Counts tickets, where the inbox list counts conversations. Two open conversations merged into
  // one ticket therefore count once here but twice among the inboxes.
  serve('GET support/queues', looksUp, (c) =>
    queuesOf(c.var)
      .where(IN_USE)
      .map((queue) => ({
        ...queue,
        openCount: countOpen(ticketsOf(c.var).where({ queueId: queue.id })),
      })),
  );

  // Unlike the other lists, this one is not narrowed to records in use. The inbox name is null
  // both for a channel without an inbox and for one whose inbox is not found.
  serve('GET support/channels', looksUp, (c) =>
    channelsOf(c.var)
      .all()
      .map((channel) => ({
        ...channel,
        inboxName: channel.inboxId && (inboxesOf(c.var).find(channel.inboxId)?.name ?? null),
      })),
  );

  serve('GET support/slas', looksUp, (c) => slasOf(c.var).where(IN_USE));
  serve('GET support/business-hours', looksUp, (c) => businessHoursOf(c.var).where(IN_USE));
  serve('GET support/canned-replies', looksUp, (c) => cannedRepliesOf(c.var).where(IN_USE));
}

/**
 * Needs only a status, so conversations and tickets are counted by the same rule.
 */
function countOpen(records: readonly { status: string }[]): number {
  return records.filter((record) => !isFinished(record)).length;
}
