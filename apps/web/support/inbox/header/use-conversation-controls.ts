/*
 * Works out what the current user may do with a conversation and supplies the functions that do
 * it. Every change passes through `act` into one shared runner, which is why a single `busy` and a
 * single `error` cover all the buttons. Reloading the conversation is the usual last step, and
 * ticket changes also carry the version they are based on.
 */
import { useState } from 'react';
import type { Priority, TicketStatus } from '#contracts/support/tickets.ts';
import { useOwnChanges } from '#core/async/use-own-changes.ts';
import { ApiError, codeOf } from '#core/service/api-error.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { agentKey, isAiAgent } from '#rules/support/agent-rules.ts';
import {
  isCustomersTurn,
  isFinished,
  TICKET_ACTION_STATUS,
  type TicketAction,
  ticketActions,
} from '#rules/support/ticket-status-rules.ts';
import { findReturnAgent } from '#rules/support/timeline-rules.ts';
import { newestInbound } from '#support/inbox/data/newest-inbound.ts';
import { endOfOwnReply } from '#support/inbox/data/own-replies.ts';
import type { LoadedConversation } from '#support/inbox/data/use-conversation.ts';
import { useSupportAction } from '#support/live/support-actions.ts';
import { useSupportApi } from '#support/support-api.ts';
import { canTransfer } from './assignee-and-snooze-rules.ts';

export type ConversationControls = ReturnType<typeof useConversationControls>;

export function useConversationControls(
  { detail, messages, reload }: LoadedConversation,
  onFinished?: () => void,
) {
  const api = useSupportApi();
  const { organizationId, membership, me } = useWorkspace();
  const { conversation, ticket, abilities, events } = detail;
  const { id, assignee, aiState, status } = conversation;
  const refresh = () => reload();
  const { run, busy, error, failure } = useSupportAction({ onStale: refresh });
  // A fingerprint of what these controls can change. `join` writes null and undefined as empty
  // text, so a missing ticket or assignee needs no special case.
  const handling = [
    assignee && agentKey(assignee),
    ticket?.status,
    ticket?.priority,
    conversation.snoozedUntil,
  ].join();
  const [pressedOver, setPressedOver] = useState(handling);
  // Remembers the fingerprint at the moment of the press. If a failure without a code is followed
  // by a reload with another fingerprint, `error` is returned as null; a failure with a code stays
  // visible.
  function act(change: () => Promise<unknown>, onDone = refresh): void {
    setPressedOver(handling);
    void run(change, { onDone });
  }

  const isAi = isAiAgent(assignee);
  // A free conversation or one held by an AI needs only `take`. One held by a colleague needs
  // `manage` as well, and one's own is not offered.
  const canTake =
    abilities.take && (!assignee || isAi || (abilities.manage && assignee.userId !== me.user.id));
  const canReturn =
    aiState === 'handed_off' &&
    !isAi &&
    status !== 'closed' &&
    membership.permissions.includes('support.approve');
  const returnAgentId = canReturn ? findReturnAgent(assignee, events, messages) : null;

  const fetchTicket = async (ticketId: string) => (await api.ticket(ticketId)).ticket;
  const changeOver = useOwnChanges(fetchTicket);

  /** For a manager, "Take" and "Take over" are one call: who was quicker is noticed here. */
  async function take(): Promise<void> {
    const { assignee: now } = (await api.conversation(id, { limit: 1 })).conversation;
    // If the page shows nobody and the server now names Lina, that is news and the take stops. If
    // the page already showed Lina, taking over is deliberate and goes ahead.
    const isNews =
      now && now.userId !== me.user.id && agentKey(now) !== (assignee && agentKey(assignee));
    if (isNews) throw new ApiError('ALREADY_ASSIGNED', 'A colleague was quicker.', 409);
    await api.take(id);
  }

  function changeTicket(change: { status: TicketStatus } | { priority: Priority }): void {
    if (!ticket) return;
    const seen = 'status' in change && isCustomersTurn(change) ? newestInbound(detail) : {};
    act(
      async () => {
        // What one has just done oneself is no colleague's change.
        const shown = (await endOfOwnReply(id)) ? await fetchTicket(ticket.id) : ticket;
        // `version` is handed in by `changeOver`, not read from `ticket`, which may be older than
        // the one just fetched.
        await changeOver(shown, (version) =>
          api.updateTicket(ticket.id, { version, ...change }, { seen }),
        );
      },
      () => {
        // A callback of its own replaces the default of `act`, so the reload has to be called here
        // too.
        refresh();
        if ('status' in change && isFinished(change)) onFinished?.();
      },
    );
  }

  return {
    busy,
    // Where only the answer was lost, the conversation itself shows that it was done.
    error: codeOf(failure) || pressedOver === handling ? error : null,
    canTake,
    aiTakeover: canTake && isAi && aiState === 'active',
    returnAgentId,
    canAssign: abilities.assign || canTransfer(detail, me.user.id),
    statuses: ticket && abilities.reply ? ticketActions(ticket.status, abilities.manage) : [],
    take: () => act(take),
    returnToAi: () =>
      returnAgentId && act(() => productApi.ailune(organizationId).returnToAi(returnAgentId, id)),
    setStatus: (action: TicketAction) => changeTicket({ status: TICKET_ACTION_STATUS[action] }),
    setPriority: (priority: Priority) => changeTicket({ priority }),
    // Null ends the snooze. Only setting one sends along the newest inbound message that was on
    // the page.
    snooze(until: Date | null) {
      const seen = until ? newestInbound(detail) : {};
      act(() => api.snooze(id, { until: until?.toISOString() ?? null }, { seen }));
    },
  };
}
