import { messagesOf } from '#service/areas/support/desk-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';

/** Who resolves a conversation or puts it to sleep has read what the customer wrote last. */
export function refuseUnseenMessage(
  company: CompanyContext,
  conversationId: string | null,
  seen: { newestInbound?: string | null | undefined },
): void {
  if (!conversationId) return;
  const last = { orderBy: 'sentAt', descending: true, limit: 1 } as const;
  const [newest] = messagesOf(company).where({ conversationId, direction: 'inbound' }, last);
  if (seen.newestInbound === undefined || seen.newestInbound === (newest?.id ?? null)) return;
  throw conflict('CUSTOMER_WROTE', 'The customer has written meanwhile.');
}
