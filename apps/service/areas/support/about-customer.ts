/*
 * Gathers what support knows of a customer: the number of open conversations, the latest ones and
 * moments for a timeline. Conversations are reached through the customer's identities, tickets
 * directly by customer. Both are filtered by tests made for the caller before they are counted or
 * listed.
 */
import type { CustomerFacts } from '#contracts/customers/customers.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { momentsOf } from '#service/records/activity.ts';
import { newestFirst } from '#service/records/listing.ts';
import { conversationsOf, identitiesOf, ticketsOf } from './desk-records.ts';
import { conversationTest, ticketTest } from './inbox-readers.ts';

const MOST_LISTED = 10;

export function conversationsOfCustomer(caller: MemberContext, customerId: string): CustomerFacts {
  // A caller without the right gets no facts instead of a refusal.
  if (!may(caller, 'support.read')) return {};
  const own = identitiesOf(caller)
    .where({ customerId })
    .flatMap(({ id }) => conversationsOf(caller).where({ identityId: id }))
    .filter(conversationTest(caller, caller.account.id));
  const open = own.filter(({ status }) => status !== 'resolved' && status !== 'closed');
  // A conversation without a message yet is placed by its creation.
  const latest = newestFirst(own, ({ lastMessageAt, createdAt }) => lastMessageAt ?? createdAt);
  // The limit applies to the `support` list alone: with 14 open conversations the summary says 14
  // and the list holds 10.
  return {
    summary: { openConversations: open.length },
    support: latest
      .slice(0, MOST_LISTED)
      .map(({ id, subject, channelType, lastMessageAt, status }) => ({
        ...{ id, subject, status },
        channel_type: channelType,
        last_message_at: lastMessageAt,
      })),
    timeline: [
      ...own.flatMap(({ id, subject, createdAt }) =>
        momentsOf({ id, name: subject }, { 'support_conversation.created': createdAt }),
      ),
      ...ticketsOf(caller)
        .where({ customerId })
        .filter(ticketTest(caller, caller.account.id))
        .flatMap(({ id, number, subject, createdAt, resolvedAt, conversationId }) =>
          momentsOf(
            { id, name: subject || `#${number}` },
            // A conversation opens its ticket by itself, which is no second news.
            { 'ticket.resolved': resolvedAt, 'ticket.created': conversationId ? null : createdAt },
          ),
        ),
    ],
  };
}
