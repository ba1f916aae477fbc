/*
 * Turns the written stories into conversations, tickets and events by calling the same functions
 * that the desk uses. For each line playStory sets an actor and a clock at that moment, then
 * receives the customer's message or adds the agent's. Afterwards it applies the closing changes,
 * and last of all the rating.
 */
import { receiveMessage } from '#service/areas/support/customer/customer-messages.ts';
import { conversationsOf, ticketsOf } from '#service/areas/support/desk-records.ts';
import { addMessage } from '#service/areas/support/new-messages.ts';
import {
  asHandler,
  changeTicket,
  type DeskContext,
  recordEvent,
  saveTicket,
} from '#service/areas/support/tickets.ts';
import { DAY_MS, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleActor, samplePerson } from '#service/sample/people.ts';
import { STORIES, type Story } from './conversation-stories.ts';
import { supportId } from './sample-setup.ts';

/** Played through the desk's own rules, each step at its time. */
export function addSampleConversations(company: CompanyContext): void {
  for (const [key, story] of Object.entries(STORIES))
    playStory(company, supportId(`conversation ${key}`), story);
}

export function playStory(sample: CompanyContext, conversationId: string, story: Story): void {
  // Marks each step as a replay of the past; the contexts made by agentAt carry the mark along.
  const company = { ...sample, isReplay: true };
  const { channel, from, subject, agent = 'manager', lines, mentions, isSnoozed, rating } = story;
  const agentAt = (minutesAgo: number) =>
    sampleActor(company, agent, { daysAgo: (minutesAgo * MINUTE_MS) / DAY_MS });
  // Read afresh at each use, because the ticket does not exist before the first customer line and
  // changes with later ones.
  const ticket = () =>
    ticketsOf(company).get(conversationsOf(company).get(conversationId).ticketId);
  const { accountId, name } = samplePerson(agent);
  const assignee = asHandler({ id: accountId, name });

  for (const [minutesAgo, who, body] of lines) {
    const desk = agentAt(minutesAgo);
    if (who === 'customer') {
      const channelId = supportId(`channel ${channel}`);
      receiveMessage(
        { ...company, clock: desk.clock },
        { conversationId, channelId, from, subject, body },
      );
    } else {
      changeTicket(agentAt(minutesAgo + 1), ticket(), { assignee }, { source: 'take' });
      const details =
        who === 'note' ? { kind: 'note' as const } : { delivery: { status: 'read' as const } };
      addMessage(desk, conversationId, { body, ...details });
    }
  }

  const [endedMinutesAgo = 1] = lines.at(-1) ?? [];
  // One minute after the last line, so a story ending 14 minutes ago gets its changes at 13.
  const last = changeTicket(agentAt(endedMinutesAgo - 1), ticket(), story.ticket ?? {});
  conversationsOf(company).update(conversationId, {
    mentionedIds: mentions ? [samplePerson(mentions).accountId] : [],
    snoozedUntil: isSnoozed ? timestamp(company.clock, DAY_MS) : null,
  });
  if (!rating) return;
  const [score, comment] = rating;
  const later = agentAt(endedMinutesAgo - 30);
  const customer: DeskContext = {
    ...later,
    author: { kind: 'customer', name: last.customerName, userId: null },
  };
  recordEvent(customer, last.id, 'csat_received', { score });
  // Built on the ticket as the closing changes left it; an earlier copy would undo them.
  saveTicket(customer, { ...last, csat: { score, comment, at: timestamp(later.clock) } });
}
