import { useState } from 'react';
import type { TicketChange } from '#contracts/support/ticket-calls.ts';
import { useKeptBelow } from '#core/kit/forms/use-question-before-closing.ts';
import { useSupportPermissions } from '#support/frame/support-context.ts';
import { useConversationAction } from '#support/live/support-actions.ts';
import { useSupportResource } from '#support/live/use-support-resource.ts';
import { useSupportApi } from '#support/support-api.ts';

export type TicketEditor = ReturnType<typeof useTicket>['editor'];

export function useTicket(id: string, onChanged?: () => void) {
  const api = useSupportApi();
  const [own, setOwn] = useState(0);
  const [isUpdating, setUpdating] = useState(false);
  const kept = useKeptBelow(`ticket/${id}`);
  const { update: mayUpdate } = useSupportPermissions();
  const resource = useSupportResource(
    async () => {
      const detail = await api.ticket(id);
      if (detail.ticket.mergedIntoId) kept.forget();
      return detail;
    },
    [api, id, kept],
    ({ ticketId, conversationId }) => ticketId === id || (!ticketId && !conversationId),
  );
  const { run, busy, error } = useConversationAction(() => resource.reload());
  const ticket = resource.data?.ticket;

  function refresh(): void {
    resource.reload();
    onChanged?.();
  }

  async function update(one: TicketChange & { version: number }) {
    setUpdating(true);
    try {
      const updated = await api.updateTicket(id, one);
      setOwn(updated.version);
      return updated;
    } finally {
      setUpdating(false);
    }
  }

  function change(one: TicketChange, onSuccess?: () => void): void {
    if (!ticket) return;
    // Until the reload has come, the last answer knows the newer version.
    const body = { version: Math.max(ticket.version, own), ...one };
    void run(
      () => update(body),
      () => {
        refresh();
        onSuccess?.();
      },
    );
  }

  const isEditable = mayUpdate && !ticket?.mergedIntoId;
  const editor = { isEditable, busy: busy || isUpdating, error, change, update, refresh };
  return { resource, refresh, editor };
}
