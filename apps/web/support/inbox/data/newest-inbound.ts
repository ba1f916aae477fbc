import type { ConversationDetail } from '#contracts/support/conversations.ts';

/**
 * What the customer wrote last, as far as it is on the screen: what is resolved or put to sleep ends
 * there. Unknown where only earlier pages hold it.
 */
export function newestInbound({ messages, hasEarlier }: ConversationDetail) {
  const newest = messages.findLast(
    ({ kind, direction }) => kind === 'message' && direction === 'inbound',
  );
  return { newestInbound: newest?.id ?? (hasEarlier ? undefined : null) };
}
