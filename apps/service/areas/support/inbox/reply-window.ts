/*
 * Decides whether a reply can reach the customer and names the reason if not. whyBlocked derives
 * it from the identity, the channel and the window's end; demandDeliverable turns a reason into a
 * thrown conflict and lets null pass.
 */
import type { ChannelType } from '#contracts/support/support.ts';
import { identitiesOf, type StoredConversation } from '#service/areas/support/desk-records.ts';
import { channelsOf } from '#service/areas/support/setup-records.ts';
import { DAY_MS, hasPassed, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';

const REFUSALS = {
  identity_blocked: 'This customer is blocked.',
  channel_unavailable: 'This channel is not connected.',
  window_closed: 'The reply window for this customer has closed.',
};
type Blocked = keyof typeof REFUSALS;

export function demandDeliverable({
  replyBlockedReason: reason,
}: {
  replyBlockedReason: Blocked | null;
}): void {
  // The reason window_closed is thrown with the code WINDOW_CLOSED.
  if (reason) throw conflict(reason.toUpperCase(), REFUSALS[reason]);
}

export function whyBlocked(
  company: CompanyContext,
  conversation: StoredConversation,
): Blocked | null {
  const { identityId, channelId, customerWindowExpiresAt: windowEnd } = conversation;
  const { blocked, erased } = identitiesOf(company).get(identityId);
  // The first match wins: a blocked customer on a disconnected channel is reported as blocked.
  if (blocked) return 'identity_blocked';
  const status = channelsOf(company).find(channelId)?.status;
  // A channel that needs attention still sends; one that is not found does not.
  const isConnected = status === 'connected' || status === 'needs_attention';
  if (erased || !isConnected) return 'channel_unavailable';
  // Without a window end the reply is never too late.
  return windowEnd && hasPassed(company.clock, windowEnd) ? 'window_closed' : null;
}

const WITH_REPLY_WINDOW: readonly ChannelType[] = ['whatsapp', 'instagram', 'messenger'];

/** These channels take answers only for a day after the customer's last message. */
export function replyWindowEnd({ clock }: CompanyContext, channel: ChannelType): string | null {
  return WITH_REPLY_WINDOW.includes(channel) ? timestamp(clock, DAY_MS) : null;
}
