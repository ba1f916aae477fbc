/*
 * Serves single website visitors to the desk: their visit with earlier ones, a first message from
 * an agent, and each member's own alert mode. Greeting joins a visit to the ticket desk: it finds
 * or starts the conversation, assigns its ticket to the agent and then adds the message. Refusals
 * come before the first write.
 */
import type { Hono } from 'hono';
import { WEBSITE_VISITOR_CALLS } from '#contracts/support/visitor-calls.ts';
import type { VisitAnswer, VisitorAlertMode } from '#contracts/support/website-visitors.ts';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import { latestConversation, startConversation } from '#service/areas/support/conversations.ts';
import {
  identitiesOf,
  messagesOf,
  type StoredVisit,
  ticketsOf,
  visitsOf,
} from '#service/areas/support/desk-records.ts';
import { conversationTest } from '#service/areas/support/inbox-readers.ts';
import { addMessage } from '#service/areas/support/new-messages.ts';
import { channelsOf, widgetsOf } from '#service/areas/support/setup-records.ts';
import { asHandler, changeTicket } from '#service/areas/support/tickets.ts';
import { SECOND_MS } from '#service/frame/clock.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict, forbidden } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { companyCollection } from '#service/store/collection.ts';
import { visitorOf } from './visitor-list.ts';

const MOST_EARLIER_VISITS = 10;

/** By account. */
const alertsOf = companyCollection<{ id: string; mode: VisitorAlertMode }>(
  'support-visitor-alerts',
);

export function serveWebsiteVisitors(company: Hono<ServiceEnv>): void {
  const serve = serving(company, WEBSITE_VISITOR_CALLS);
  const reads = requires('support.read');

  serve('GET support/visitors/:id', reads, (c, { id }) =>
    describeVisit(c.var, visitsOf(c.var).get(id)),
  );
  serve('POST support/visitors/:id/message', requires('support.update'), (c, { id, input }) => ({
    conversationId: greet(c.var, visitsOf(c.var).get(id), input),
  }));
  // A member who has saved no mode gets 'off'.
  serve('GET support/visitor-alerts', reads, (c) => ({
    mode: alertsOf(c.var).find(c.var.account.id)?.mode ?? 'off',
  }));
  // Stored under the account's id, so a member has one record, which the next save replaces.
  serve('PUT support/visitor-alerts', reads, (c, { input }) => {
    alertsOf(c.var).save({ id: c.var.account.id, ...input });
    return input;
  });
}

function describeVisit(company: CompanyContext, visit: StoredVisit): VisitAnswer {
  const visitor = visitorOf(company, visit);
  // Starting strictly before this visit leaves out the visit itself and later ones; of the rest,
  // the ten latest are taken.
  const previous = visitsOf(company)
    .where(
      { identityId: visit.identityId, startedAt: { below: visit.startedAt } },
      { orderBy: 'startedAt', descending: true, limit: MOST_EARLIER_VISITS },
    )
    .map(({ id, startedAt, endedAt, pages, referrer }) => {
      // An earlier visit that has not ended is measured up to now.
      const end = endedAt ? Date.parse(endedAt) : company.clock.now();
      const seconds = Math.round((end - Date.parse(startedAt)) / SECOND_MS);
      return { id, startedAt, pages: pages.length, referrer, seconds };
    });
  const conversation = visitor.conversationId ? { id: visitor.conversationId } : null;
  return { visitor, pages: visit.pages, previous, conversation };
}

/** Who writes first takes the conversation. A repeated message succeeds also after they left. */
function greet(
  agent: MemberContext,
  { identityId, widgetId, endedAt }: StoredVisit,
  message: { body: string; clientId: string },
): string {
  const identity = identitiesOf(agent).get(identityId);
  const channel = channelsOf(agent).get(widgetsOf(agent).get(widgetId).channelId);
  const known = latestConversation(agent, identityId, channel.id);
  const { clientId, body: text } = message;
  // Must stay ahead of the refusals: a client that resends a message already stored gets its
  // conversation back, with no second message and no error.
  if (known && messagesOf(agent).count({ conversationId: known.id, clientId }) > 0) return known.id;

  // Whoever takes a conversation reads all of it.
  if (known && !conversationTest(agent, agent.account.id)(known)) throw forbidden();
  if (identity.blocked) throw conflict('IDENTITY_BLOCKED', 'This customer is blocked.');
  if (endedAt) throw conflict('VISITOR_OFFLINE', 'This visitor has left.');
  // A finished conversation holds nobody back, and neither does an assignee without a userId, so
  // an agent can take over from those. The present holder may go on writing.
  const holderId = known && !isFinished(known) && known.assignee?.userId;
  if (holderId && holderId !== agent.account.id)
    throw conflict('VISITOR_IN_CONVERSATION', 'A colleague is talking to this visitor.');

  // The latest conversation is reused even if finished; a new one starts only where this visitor
  // has none on the channel. It is marked as taken, so that it is not dealt to someone else first.
  const { id, ticketId } =
    known ?? startConversation(agent, { channel, identity, text, isTaken: true });
  const assignee = asHandler(agent.account);
  // Changes nothing and writes no event if the agent already holds the ticket.
  changeTicket(agent, ticketsOf(agent).get(ticketId), { assignee }, { source: 'take' });
  // Stores the clientId with the message, which is what the check for a repeat looks up.
  addMessage(agent, id, message);
  return id;
}
