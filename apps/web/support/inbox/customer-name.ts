/*
 * Gives the customer's name without direction marks and outer spaces, or the channel's text for
 * unnamed customers when nothing is left.
 */
import type { SupportConversation } from '#contracts/support/conversations.ts';
import { withoutDirections } from '#rules/texts/bidi.ts';
import type { SupportText } from '#support/support-texts.ts';

export function customerDisplayName(
  { customer, channelType }: Pick<SupportConversation, 'customer' | 'channelType'>,
  s: SupportText,
): string {
  return withoutDirections(customer.name ?? '').trim() || s(`ixUnnamed_${channelType}`);
}
