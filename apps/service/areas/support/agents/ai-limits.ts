import { answersCustomers, type StoredAiEmployee } from '#service/areas/assistant/ai-employees.ts';
import { customers } from '#service/areas/customers/customers.ts';
import {
  identitiesOf,
  messagesOf,
  type StoredConversation,
  ticketEventsOf,
} from '#service/areas/support/desk-records.ts';
import { foldText } from '#service/areas/support/knowledge/wording.ts';
import type { CompanyContext } from '#service/frame/context.ts';

const VIP_TAG = 'vip';

/** One that only drafts, or does not work this channel, leaves the talking to people. */
export function speaksIn(
  company: CompanyContext,
  { channelType }: StoredConversation,
  { id, channels }: StoredAiEmployee,
): boolean {
  return answersCustomers(company, id) && channels.includes(channelType);
}

/** What this AI Employee leaves to people from the start. */
export function isForPeople(
  company: CompanyContext,
  { identityId, channelType }: StoredConversation,
  { channels, escalation: { vipEscalate, vipCustomerIds } }: StoredAiEmployee,
): boolean {
  if (!channels.includes(channelType)) return true;
  const { customerId } = identitiesOf(company).get(identityId);
  if (!customerId || !vipEscalate) return false;
  const tags = customers.find(company, customerId)?.tags ?? [];
  return vipCustomerIds.includes(customerId) || tags.some((tag) => foldText(tag) === VIP_TAG);
}

/** The customer used a word that calls a person, or has had all the replies that they may get. */
export function callsForPerson(
  company: CompanyContext,
  { id: conversationId, ticketId, waitingSince }: StoredConversation,
  { id: agentId, escalation }: StoredAiEmployee,
): boolean {
  const asked = messagesOf(company)
    .where({ conversationId, direction: 'inbound', sentAt: { from: waitingSince ?? '' } })
    .map(({ body }) => foldText(body));
  const words = escalation.keywords.map(foldText);
  if (asked.some((text) => words.some((word) => text.includes(word)))) return true;

  // Who gives it back a conversation gives it a new start.
  const given = ticketEventsOf(company)
    .where({ ticketId, type: 'assigned' }, { orderBy: 'at' })
    .findLast(({ payload }) => payload.to === agentId);
  const replies = messagesOf(company)
    .where({ conversationId, kind: 'message', sentAt: { from: given?.at ?? '' } })
    .filter(({ author }) => author.agentId === agentId);
  return replies.length >= escalation.maxAiReplies;
}
