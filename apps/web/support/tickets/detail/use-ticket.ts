/*
 * Loads one ticket, keeps it fresh on live events and gives the views an editor for it. A change
 * takes its version from the loaded ticket, goes through update and, once it succeeds, reloads the
 * ticket and tells the caller through onChanged.
 */
import { useState } from 'react';
import type { TicketChange } from '#contracts/support/ticket-calls.ts';
import { useOwnChanges } from '#core/async/use-own-changes.ts';
import { useKeptBelow } from '#core/kit/forms/use-question-before-closing.ts';
import { useSupportPermissions } from '#support/frame/support-context.ts';
import { useSupportAction } from '#support/live/support-actions.ts';
import { useSupportResource } from '#support/live/use-support-resource.ts';
import { useSupportApi } from '#support/support-api.ts';

export type TicketEditor = ReturnType<typeof useTicket>['editor'];

export function useTicket(id: string, onChanged?: () => void) {
  const api = useSupportApi();
  const [isUpdating, setUpdating] = useState(false);
  const kept = useKeptBelow(`ticket/${id}`);
  const { update: mayUpdate } = useSupportPermissions();
  // An event that names only a conversation, or another ticket, causes no reload. One that names
  // neither may concern this ticket too, so it does.
  const resource = useSupportResource(
    async () => {
      const detail = await api.ticket(id);
      if (detail.ticket.mergedIntoId) kept.forget();
      return detail;
    },
    [api, id, kept],
    ({ ticketId, conversationId }) => ticketId === id || (!ticketId && !conversationId),
  );
  const { run, busy, error } = useSupportAction({ onStale: () => resource.reload() });
  const ticket = resource.data?.ticket;

  function refresh(): void {
    resource.reload();
    onChanged?.();
  }

  const changeOver = useOwnChanges(async () => (await api.ticket(id)).ticket);

  // Failures are passed on to whoever calls this directly; only the flag is reset here. The
  // version sent is the one that changeOver hands to the callback, not simply the one shown.
  async function update({ version: shown, ...one }: TicketChange & { version: number }) {
    setUpdating(true);
    try {
      await changeOver({ id, version: shown }, (version) =>
        api.updateTicket(id, { version, ...one }),
      );
    } finally {
      setUpdating(false);
    }
  }

  function change(one: TicketChange, onSuccess?: () => void): void {
    // Until the ticket is loaded there is no version to send, so the change is dropped.
    if (!ticket) return;
    void run(() => update({ version: ticket.version, ...one }), {
      onDone() {
        refresh();
        onSuccess?.();
      },
    });
  }

  const isEditable = mayUpdate && !ticket?.mergedIntoId;
  // A direct call of update does not pass through run, so busy needs both flags.
  const editor = { isEditable, busy: busy || isUpdating, error, change, update, refresh };
  return { resource, refresh, editor };
}
