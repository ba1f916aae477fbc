/*
 * Lets a member decide the actions that wait for approval, singly or all at once. The page holds
 * the list, the assistant's status and one shared useDecisions, and each button passes its ids
 * through that same decide function. When a decision is settled, the list and the status are
 * fetched again, so the list is never edited by hand. The sidebar receives the same status and so
 * follows the reload.
 */
import { ShieldCheck } from 'lucide-react';
import { type ComponentProps, useId } from 'react';
import { useAssistantText } from '#assistant/assistant-texts.ts';
import { useAssistantSidebar } from '#assistant/threads/assistant-sidebar.tsx';
import { useThreadList } from '#assistant/threads/use-thread-list.ts';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import type { ActionRisk, AssistantApproval, Decision } from '#contracts/assistant/assistant.ts';
import { useFocusReturn } from '#core/kit/layers/use-focus-trap.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Page, PageHeader } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { DecisionButtons } from './decision-buttons.tsx';
import { useDecisions } from './use-decisions.ts';
import './member-approvals-page.css';

/**
 * Only these two risks are coloured; for the others the lookup gives undefined and the chip keeps
 * its default tone.
 */
const RISK_TONES: Partial<Record<ActionRisk, Tone>> = { high: 'danger', medium: 'warning' };

export function MemberApprovalsPage() {
  const { z } = useAssistantText();
  const api = useAssistantApi();
  const approvals = useResource(() => api.approvals('pending'), [api]);
  const status = useResource(api.status, [api]);
  useAssistantSidebar({ page: 'approvals', list: useThreadList(api), status: status.data });
  // Runs after a refusal too, so an approval that a colleague has decided meanwhile leaves the
  // list. The outcomes are not needed, because both reloads fetch the current state.
  const { decide, busy, error } = useDecisions(() => {
    approvals.reload();
    status.reload();
  });
  // Only what this person may decide is collected. With 5 approvals of which 3 can be decided, the
  // header offers those 3; with just one, the header stays empty because the item has its own
  // buttons.
  const ids = (approvals.data ?? []).filter(({ canDecide }) => canDecide).map(({ id }) => id);
  const actions = ids.length > 1 && (
    <AllDecisions
      count={ids.length}
      disabled={busy}
      onDecide={(decision) => decide(ids, decision)}
    />
  );
  return (
    <Page className="ai-approvals">
      <PageHeader title={z('approvals')} lead={z('approvalsLead')} actions={actions} />
      {error && <Callout tone="error">{error.message}</Callout>}
      <ResourceView resource={approvals} keep>
        {(items) =>
          items.length === 0 ? (
            <EmptyState icon={<ShieldCheck />} title={z('noApprovals')} />
          ) : (
            <div ref={keepFocusInList} className="ai-approval-list">
              {items.map((item) => (
                <ApprovalItem
                  key={item.id}
                  approval={item}
                  busy={busy}
                  onDecide={(decision) => decide([item.id], decision)}
                />
              ))}
            </div>
          )
        }
      </ResourceView>
    </Page>
  );
}

/**
 * A component of its own so that the focus hook lives exactly as long as these buttons. They
 * vanish when fewer than two approvals remain, and a hook cannot be called under that condition in
 * the page itself.
 */
function AllDecisions(props: ComponentProps<typeof DecisionButtons>) {
  useFocusReturn();
  return <DecisionButtons {...props} />;
}

interface ApprovalItemProps {
  approval: AssistantApproval;
  /**
   * Shared by all items: while one decision is being sent, the buttons of every item are disabled.
   */
  busy: boolean;
  onDecide(decision: Decision): void;
}

/**
 * Retry and decide are independent, as each follows its own flag. A retry sends the decision
 * "approved" once more through the same callback. The heading's id describes the decision buttons,
 * so that equal buttons in a long list can be told apart.
 */
function ApprovalItem({ approval, busy, onDecide }: ApprovalItemProps) {
  const { z, language } = useAssistantText();
  const summaryId = useId();
  // Sources are keyed by type and id together, since a file and a task, for instance, could carry
  // the same id.
  const { summary, agent, risk, createdAt, reason, sources, canRetry, canDecide } = approval;
  return (
    <Card className="ai-approval">
      <div>
        <h2 id={summaryId}>
          <bdi>{summary}</bdi>
        </h2>
        <p className="app-note">
          <bdi>{agent.name}</bdi> · <Chip tone={RISK_TONES[risk]}>{z(`risk_${risk}`)}</Chip> ·{' '}
          {formatMediumDate(createdAt, language)}
        </p>
        {reason && (
          <p className="app-lead">
            <bdi>{reason}</bdi>
          </p>
        )}
        {sources.length > 0 && (
          <p>
            {sources.map(({ type, id, label }) => (
              <Chip key={`${type} ${id}`}>
                <bdi>{label}</bdi>
              </Chip>
            ))}
          </p>
        )}
      </div>
      {canRetry && (
        <p className="app-note">
          {z('actionStuck')}
          <SecondaryButton size="sm" disabled={busy} onClick={() => onDecide('approved')}>
            {z('retryAction')}
          </SecondaryButton>
        </p>
      )}
      {canDecide && (
        <p>
          <DecisionButtons disabled={busy} describedBy={summaryId} onDecide={onDecide} />
        </p>
      )}
    </Card>
  );
}
