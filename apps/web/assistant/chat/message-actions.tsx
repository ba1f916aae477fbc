/*
 * Shows what became of the actions an assistant message proposes, and lets the user decide those
 * still pending. One useDecisions call serves the whole list, so the group buttons and the rows
 * share one busy flag and one error. Outcomes go to the conversation, which rewrites the statuses
 * in its store, and the changed message comes back as a prop.
 */
import { CircleCheck, CircleX, Clock } from 'lucide-react';
import { DecisionButtons } from '#assistant/approvals/decision-buttons.tsx';
import { useDecisions } from '#assistant/approvals/use-decisions.ts';
import { type AssistantTextKey, useAssistantText } from '#assistant/assistant-texts.ts';
import type {
  AssistantAction,
  AssistantMessage,
  Decision,
} from '#contracts/assistant/assistant.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Conversation } from './conversation.ts';
import { decidableIds } from './message-rules.ts';

/**
 * A status without an entry, such as pending, gets no outcome text. The conversation stores an
 * executed action as done, so that is the key here.
 */
const OUTCOMES: Readonly<Record<string, AssistantTextKey>> = {
  done: 'approved',
  rejected: 'rejected',
  failed: 'failedAction',
};
/**
 * Any status not listed, rejected and failed among them, falls back to CircleX in ActionRow.
 */
const ICONS: Readonly<Record<string, typeof Clock>> = { done: CircleCheck, pending: Clock };

interface MessageActionsProps {
  chat: Conversation;
  message: AssistantMessage;
  onDecided(): void;
}

export function MessageActions({ chat, message, onDecided }: MessageActionsProps) {
  const { z } = useAssistantText();
  const { decide, busy, error } = useDecisions((outcomes) => {
    // With outcomes at hand the store is changed before onDecided runs. An empty list makes
    // showOutcomes load the thread again instead, and onDecided does not wait for that.
    void chat.showOutcomes(outcomes);
    onDecided();
  });
  // Only pending actions that have an id count. Of one pending with an id, one pending without and
  // one done, a single id is left, so the group buttons stay away and the row's own are enough.
  const ids = decidableIds(message);
  return (
    <ul className="ai-actions" aria-label={z('actions')}>
      {ids.length > 1 && (
        <li>
          <DecisionButtons
            count={ids.length}
            disabled={busy}
            onDecide={(decision) => decide(ids, decision)}
          />
        </li>
      )}
      {message.actions.map((action, index) => (
        <ActionRow
          key={action.id ?? index}
          action={action}
          busy={busy}
          onDecide={(id, decision) => decide([id], decision)}
        />
      ))}
      {error && (
        <li>
          <InlineError error={error} />
        </li>
      )}
    </ul>
  );
}

interface ActionRowProps {
  action: AssistantAction;
  busy: boolean;
  onDecide(id: string, decision: Decision): void;
}

function ActionRow({ action: { id, summary, status, risk }, busy, onDecide }: ActionRowProps) {
  const { z } = useAssistantText();
  const Icon = ICONS[status] ?? CircleX;
  const outcome = OUTCOMES[status];
  // The risk matters only before the decision, so its chip goes with the pending status. A pending
  // action without an id gets no buttons, since there is nothing to send a decision for.
  const isPending = status === 'pending';
  return (
    <li data-status={status}>
      <Icon />
      <bdi>{summary}</bdi>
      {isPending && risk && (
        <Chip tone={risk === 'high' ? 'danger' : 'warning'}>{z(`risk_${risk}`)}</Chip>
      )}
      {outcome && <span className="app-note">{z(outcome)}</span>}
      {isPending && id && (
        <div>
          <span className="app-note">{z('pendingApproval')}</span>
          <DecisionButtons disabled={busy} onDecide={(decision) => onDecide(id, decision)} />
        </div>
      )}
    </li>
  );
}
