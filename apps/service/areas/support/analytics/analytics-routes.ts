/*
 * Answers a member's request for the support figures of a period of days. It first gathers the
 * tickets and conversations that the member may read, and the totals, days, channels, queues and
 * agents are counted from that one set of records. Breaches, reopenings and failed deliveries are
 * fetched for the whole company and then checked against the ids in that set. Conversations count
 * by the day they began and resolved tickets by the day they were resolved, while open tickets are
 * those open now, whatever the period.
 */
import type { Hono } from 'hono';
import { addDays, daysBetween } from '#contracts/calendar-days.ts';
import type { Period, SupportAnalytics } from '#contracts/support/analytics.ts';
import { ANALYTICS_CALLS } from '#contracts/support/analytics-calls.ts';
import { SUPPORT_CHANNELS } from '#contracts/support/support.ts';
import type { SupportTicket } from '#contracts/support/tickets.ts';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import { messagesOf, ticketEventsOf, ticketsOf } from '#service/areas/support/desk-records.ts';
import { conversationsFor, ticketTest } from '#service/areas/support/inbox-readers.ts';
import { IN_USE, queuesOf, widgetsOf } from '#service/areas/support/setup-records.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { type Answer, answeringFigures, answerTo, waitsOf } from './answering.ts';
import { average, countOf, localDay, median, minutesBetween } from './averages.ts';
import { widgetEventsIn } from './widget-events.ts';

/**
 * Derived from what recordsIn returns, so a field added there reaches the helpers below without a
 * second declaration.
 */
type Records = ReturnType<typeof recordsIn>;

export function serveAnalytics(company: Hono<ServiceEnv>): void {
  const serve = serving(company, ANALYTICS_CALLS);
  serve('GET support/analytics', requires('support.read'), (c, { input }) => analyse(c.var, input));
}

/** Of what the reader's lists hold, so that both agree. */
function analyse(company: MemberContext, period: Period): SupportAnalytics {
  // Read once and handed on, so that the totals, the days and the rows are counted from the same
  // tickets.
  const records = recordsIn(company, period);
  const { conversations } = records;
  // Worked out once and shared by the totals and the answering figures, since each answer reads
  // the messages, the ticket and the events of its conversation.
  const answers = conversations.map((conversation) => answerTo(company, conversation));
  // A null id, or a queue that is not found, gives an empty name instead of failing, so its
  // tickets keep their row.
  const queueName = (id: string | null) => (id && queuesOf(company).find(id)?.name) || '';
  return {
    totals: totalsOf(company, records, answers),
    daily: dailyOf(records, period),
    byChannel: SUPPORT_CHANNELS.map((channelType) => ({
      channelType,
      conversations: countOf(conversations, (one) => one.channelType === channelType),
    })).filter((channel) => channel.conversations > 0),
    byQueue: workloads(records, ({ queueId }) => queueId).map(({ ticket, ...counts }) => ({
      queueId: ticket.queueId,
      name: queueName(ticket.queueId),
      ...counts,
    })),
    byAgent: workloads(records, ({ assignee }) => assignee?.userId).flatMap(
      ({ ticket: { assignee }, ...counts }) =>
        assignee?.userId ? { userId: assignee.userId, name: assignee.name, ...counts } : [],
    ),
    widgets: widgetsOf(company)
      .where(IN_USE)
      .map(({ id, settings, channelId }) => ({
        widgetId: id,
        name: settings.name,
        conversations: countOf(conversations, (one) => one.channelId === channelId),
        ...widgetEventsIn(company, id, period),
      })),
    answering: answeringFigures(company, answers),
  };
}

/** A ticket that was merged away is closed, but nobody resolved it. */
function recordsIn(reader: MemberContext, { from, to }: Period) {
  // Days are compared as text, which needs the year first and a fixed width. Both ends belong to
  // the period, and a missing time lies in none.
  const isInPeriod = (time: string | null | undefined) => {
    const day = time && localDay(time);
    return Boolean(day && day >= from && day <= to);
  };
  // Local days begin and end up to a day away from those of UTC.
  const around = { from: addDays(from, -1), below: addDays(to, 2) };
  // Not narrowed by the period here, because the figures go by different dates: creation,
  // resolution, rating, or none at all for open tickets.
  const tickets = ticketsOf(reader).all().filter(ticketTest(reader, reader.account.id));
  const readable = conversationsFor(reader);
  // Ticket ids and conversation ids share the listed set, because events name a ticket and
  // messages name a conversation.
  return {
    isInPeriod,
    around,
    listed: new Set([...tickets, ...readable].map(({ id }) => id)),
    tickets,
    open: tickets.filter((ticket) => !isFinished(ticket)),
    resolved: tickets.filter(
      ({ resolvedAt, mergedIntoId }) => !mergedIntoId && isInPeriod(resolvedAt),
    ),
    conversations: readable.filter(({ createdAt }) => isInPeriod(createdAt)),
  };
}

function totalsOf(company: MemberContext, records: Records, answers: readonly Answer[]) {
  const { tickets, open, resolved, conversations, isInPeriod, around, listed } = records;
  // The store is asked for the wider range, and the local day decides when counting. For 10 to 12
  // May it fetches from 9 May to before 14 May.
  const breaches = ticketEventsOf(company).where({ type: 'sla_breached', at: around });
  // Only a step from a finished status to an unfinished one counts; a change between two finished
  // ones reopens nothing.
  const reopenings = ticketEventsOf(company)
    .where({ type: 'status_changed', at: around })
    .filter(
      ({ payload: { from, to } }) =>
        isFinished({ status: from ?? '' }) && !isFinished({ status: to ?? '' }),
    );
  // Tickets without an SLA stay out, or they would count as 0 in the average below. Of four with
  // one, three met give 75.
  const withSla = resolved.filter(({ sla }) => sla.state !== 'none');
  // A rating belongs to the day it was given, not to the day its ticket was resolved. The empty
  // array drops a ticket from the list, while a score of 0 would stay.
  const scores = tickets.flatMap(({ csat }) => (csat && isInPeriod(csat.at) ? csat.score : []));
  return {
    newConversations: conversations.length,
    openTickets: open.length,
    backlog: countOf(open, ({ status }) => status !== 'waiting'),
    unassigned: countOf(open, ({ assignee }) => !assignee),
    firstResponseMedianMinutes: median(waitsOf(answers, 'first')),
    resolutionMedianMinutes: median(
      resolved.flatMap(({ createdAt, resolvedAt }) =>
        resolvedAt ? minutesBetween(createdAt, resolvedAt) : [],
      ),
    ),
    slaCompliance: average(withSla.map(({ sla }) => (sla.state === 'met' ? 100 : 0))),
    slaBreaches: countOf(breaches, ({ ticketId, at }) => listed.has(ticketId) && isInPeriod(at)),
    resolved: resolved.length,
    reopened: countOf(reopenings, ({ ticketId, at }) => listed.has(ticketId) && isInPeriod(at)),
    csatAverage: average(scores),
    csatResponses: scores.length,
    deliveryFailures: countOf(
      messagesOf(company).where({ direction: 'outbound', kind: 'message', sentAt: around }),
      ({ conversationId, delivery, sentAt }) =>
        delivery.status === 'failed' && listed.has(conversationId) && isInPeriod(sentAt),
    ),
  };
}

/**
 * A day without tickets keeps its entry with zeros. The extra one in the length is for the last
 * day: 10 to 12 May are two days apart, but make three entries.
 */
function dailyOf({ tickets, resolved }: Records, { from, to }: Period) {
  const daily = Array.from({ length: daysBetween(from, to) + 1 }, (_, index) => ({
    day: addDays(from, index),
    created: 0,
    resolved: 0,
  }));
  // The distance from the first day is the index. A day before or after the period finds no entry
  // and is skipped.
  const count = (kind: 'created' | 'resolved', time: string | null) => {
    const entry = time && daily[daysBetween(from, localDay(time))];
    if (entry) entry[kind]++;
  };
  // These tickets come from any time, so this loop relies on count to skip the days outside. The
  // resolved ones were narrowed to the period before.
  for (const { createdAt } of tickets) count('created', createdAt);
  for (const { resolvedAt } of resolved) count('resolved', resolvedAt);
  return daily;
}

/** One row for each key, with one of its tickets; the busiest first. */
function workloads({ open, resolved }: Records, keyOf: (ticket: SupportTicket) => unknown) {
  // For a key that occurs twice the later ticket wins, so an open ticket is the example wherever
  // there is one, and the names in a row come from it. Tickets without a queue share a row under
  // null; those without an assigned user are dropped by the caller.
  const examples = new Map([...resolved, ...open].map((ticket) => [keyOf(ticket), ticket]));
  return [...examples]
    .map(([key, ticket]) => ({
      ticket,
      open: countOf(open, (one) => keyOf(one) === key),
      resolved: countOf(resolved, (one) => keyOf(one) === key),
    }))
    .sort((one, other) => other.open - one.open || other.resolved - one.resolved);
}
