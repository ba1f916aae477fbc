import {
  type ConversationAbilities,
  MAX_ATTACHMENT_BYTES,
} from '#contracts/support/conversations.ts';
import {
  conversationsOf,
  identitiesOf,
  type StoredConversation,
} from '#service/areas/support/desk-records.ts';
import { channelsOf, queuesOf } from '#service/areas/support/setup-records.ts';
import { hasPassed } from '#service/frame/clock.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict, forbidden } from '#service/frame/refusals.ts';
import { may } from '#service/frame/route.ts';

type Blocked = NonNullable<ConversationAbilities['replyBlockedReason']>;

const REFUSALS: Record<Blocked, string> = {
  identity_blocked: 'This customer is blocked.',
  channel_unavailable: 'This channel is not connected.',
  window_closed: 'The reply window for this customer has closed.',
};

export function abilitiesOf(
  member: MemberContext,
  conversation: StoredConversation,
): ConversationAbilities {
  const { assignee, channelType, queueId, status } = conversation;
  const manage = may(member, 'support.approve', 'support.admin');
  const works =
    manage || may(member, 'support.update') || isInQueue(member, queueId, member.account.id);
  const replyBlockedReason = whyBlocked(member, conversation);
  return {
    reply: works,
    note: works,
    take: works && status !== 'closed' && assignee?.userId !== member.account.id,
    assign: manage,
    manage,
    replyAllowed: !replyBlockedReason,
    replyBlockedReason,
    templatesRequired: channelType === 'whatsapp' && replyBlockedReason === 'window_closed',
    attachmentsAllowed: channelType !== 'instagram',
    maxAttachmentBytes: MAX_ATTACHMENT_BYTES,
  };
}

/** The way in for everything that an agent does to a conversation. */
export function openConversation(
  member: MemberContext,
  id: string,
  needs: 'reply' | 'note' | 'assign' = 'reply',
) {
  const conversation = conversationsOf(member).get(id);
  const abilities = abilitiesOf(member, conversation);
  if (!abilities[needs]) throw forbidden();
  return { conversation, abilities };
}

export function demandDeliverable({ replyBlockedReason: reason }: ConversationAbilities): void {
  if (reason) throw conflict(reason.toUpperCase(), REFUSALS[reason]);
}

export function isInQueue(company: CompanyContext, queueId: string | null, userId: string) {
  const queue = queueId ? queuesOf(company).find(queueId) : undefined;
  return queue?.members.some((member) => member.userId === userId) ?? false;
}

export function whyBlocked(
  company: CompanyContext,
  conversation: StoredConversation,
): Blocked | null {
  const { identityId, channelId, customerWindowExpiresAt: windowEnd } = conversation;
  const { blocked, erased } = identitiesOf(company).get(identityId);
  if (blocked) return 'identity_blocked';
  const status = channelsOf(company).find(channelId)?.status;
  const isConnected = status === 'connected' || status === 'needs_attention';
  if (erased || !isConnected) return 'channel_unavailable';
  return windowEnd && hasPassed(company.clock, windowEnd) ? 'window_closed' : null;
}
