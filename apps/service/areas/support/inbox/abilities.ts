/*
 * Works out what a member may do with one conversation, and guards the actions on it. The rights
 * come from permissions or from membership in the conversation's queue, while the channel adds its
 * own limits on replies. openConversation checks reading first and then the right needed, so its
 * callers get a conversation already cleared for them.
 */
import { MAX_ATTACHMENT_BYTES } from '#contracts/uploads.ts';
import type { StoredConversation } from '#service/areas/support/desk-records.ts';
import { readConversation } from '#service/areas/support/inbox-readers.ts';
import { queuesOf } from '#service/areas/support/setup-records.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { forbidden } from '#service/frame/refusals.ts';
import { may } from '#service/frame/route.ts';
import { whyBlocked } from './reply-window.ts';

export function abilitiesOf(member: MemberContext, conversation: StoredConversation) {
  const { assignee, channelType, queueId, status } = conversation;
  const manage = may(member, 'support.approve', 'support.admin');
  // Being in the queue is enough to work a conversation, even without the permission to update
  // support.
  const works =
    manage || may(member, 'support.update') || isInQueue(member, queueId, member.account.id);
  const replyBlockedReason = whyBlocked(member, conversation);
  // The right to reply and replyAllowed are separate: with a closed reply window an agent may
  // still write notes, take the conversation and pass it on.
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
  const conversation = readConversation(member, id);
  const abilities = abilitiesOf(member, conversation);
  if (!abilities[needs]) throw forbidden();
  return { conversation, abilities };
}

/**
 * No queue, or one that is not found, has no members, so the answer is false.
 */
export function isInQueue(company: CompanyContext, queueId: string | null, userId: string) {
  const queue = queueId ? queuesOf(company).find(queueId) : undefined;
  return queue?.members.some((member) => member.userId === userId) ?? false;
}
