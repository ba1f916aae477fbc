import { useRef } from 'react';
import type { TicketChange } from '#contracts/support/ticket-calls.ts';
import { useRetryKeys } from '#core/async/use-retry-keys.ts';
import { useSupportPermissions } from '#support/frame/support-context.ts';
import { useConversationAction } from '#support/live/support-actions.ts';
import { useSupportResource } from '#support/live/use-support-resource.ts';
import { useSupportApi } from '#support/support-api.ts';

export type TicketEditor = ReturnType<typeof useTicket>['editor'];

export function useTicket(id: string, onChanged?: () => void) {
  const api = useSupportApi();
  const keys = useRetryKeys();
  const own = useRef(0);
  const { update } = useSupportPermissions();
  const resource = useSupportResource(
    () => api.ticket(id),
    [api, id],
    ({ ticketId, conversationId }) => ticketId === id || (!ticketId && !conversationId),
  );
  const { run, busy, error } = useConversationAction(() => resource.reload());
  const ticket = resource.data?.ticket;

  function refresh(): void {
    resource.reload();
    onChanged?.();
  }

  /**
   * Repeated after a lost answer, it succeeds again, and is not taken for a colleague's change.
   * With `madeTo`, the change is meant for that version only.
   */
  function change(one: TicketChange, onSuccess?: () => void, madeTo?: number): void {
    if (!ticket) return;
    // Until the reload has come, the last answer knows the newer version.
    const body = { version: madeTo ?? Math.max(ticket.version, own.current), ...one };
    void run(
      () => api.updateTicket(id, body, { key: keys.keyFor(body) }),
      ({ version }) => {
        own.current = version;
        refresh();
        onSuccess?.();
      },
    );
  }

  const isEditable = update && !ticket?.mergedIntoId;
  return { resource, refresh, editor: { isEditable, busy, error, change } };
}
