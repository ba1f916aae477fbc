/*
 * Lists requests for approval and leads an administrator through a decision. A button on a card
 * opens a dialog for the reason, confirming sends the decision, and a notice reports the result.
 * Three states carry this: the filter chooses what is loaded, deciding holds the open dialog, and
 * decided remembers the last decision that went through. The hook useDecisions supplies busy and
 * error, which the cards, the dialog and the page share.
 */
import { ShieldCheck } from 'lucide-react';
import { useState } from 'react';
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import { ProblemLine } from '#assistant/admin/kit/fields.tsx';
import { AiNotice } from '#assistant/admin/kit/parts.tsx';
import { useDecisions } from '#assistant/approvals/use-decisions.ts';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import type { AssistantApproval, Decision } from '#contracts/assistant/assistant.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { ReasonDialog, type ReasonDialogProps } from '#core/kit/forms/confirm-dialog.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { ApprovalCard } from './approval-card.tsx';

interface Deciding {
  approval: AssistantApproval;
  decision: Decision;
}

export function AiApprovalsPage() {
  const { tx } = useAiEmployeeText();
  const api = useAssistantApi();
  const [filter, setFilter] = useState<'pending' | 'all'>('pending');
  const [deciding, setDeciding] = useState<Deciding | null>(null);
  // Set only after decide reports success. It also settles where an error appears: an open dialog
  // shows the error itself, and the line on the page needs both decided and error.
  const [decided, setDecided] = useState<Decision | null>(null);
  // The filter is among the dependencies, so switching between pending and all loads the list
  // anew.
  const approvals = useResource(() => api.approvals(filter), [api, filter]);
  const { decide, clear, busy, error } = useDecisions(approvals.reload);

  // The old error and notice go first. Otherwise the new dialog would open with the failure of the
  // request before it.
  function open(approval: AssistantApproval, decision: Decision) {
    clear();
    setDecided(null);
    setDeciding({ approval, decision });
  }

  async function confirm({ approval: { id }, decision }: Deciding, reason: string) {
    // On failure the function stops here, so the dialog stays open with its error and the
    // administrator can try again. Decide takes a list of ids, and this page sends one at a time.
    if (!(await decide([id], decision, reason))) return;
    setDeciding(null);
    setDecided(decision);
  }

  // Busy covers the whole page, so while one decision is on its way the buttons on the other cards
  // rest too. The dialog draws from the approval kept in deciding, and does not depend on that
  // approval still being in the list.
  return (
    <AdminPageFrame path="ai/approvals" title={tx('pApprovals')} lead={tx('approvalsLead')}>
      <Toolbar>
        <SegmentedControl
          label={tx('pApprovals')}
          items={[
            { value: 'pending', label: tx('filterPending') },
            { value: 'all', label: tx('filterAll') },
          ]}
          value={filter}
          onChange={setFilter}
        />
      </Toolbar>
      {decided && error && <ProblemLine problem="err_ACTION_FAILED" />}
      {decided && !error && (
        <AiNotice message={tx(decided === 'approved' ? 'approvedNotice' : 'rejectedNotice')} />
      )}
      <ResourceView resource={approvals} keep>
        {(list) =>
          list.length === 0 ? (
            <Card>
              <EmptyState
                icon={<ShieldCheck />}
                title={tx(filter === 'pending' ? 'noPending' : 'noApprovals')}
                lead={tx('approvalsEmptyLead')}
              />
            </Card>
          ) : (
            list.map((approval) => (
              <ApprovalCard
                key={approval.id}
                approval={approval}
                busy={busy}
                onDecide={(decision) => open(approval, decision)}
              />
            ))
          )
        }
      </ResourceView>
      {deciding && (
        <DecisionDialog
          {...deciding}
          busy={busy}
          error={error}
          onConfirm={(reason) => confirm(deciding, reason)}
          onClose={() => setDeciding(null)}
        />
      )}
    </AdminPageFrame>
  );
}

type DecisionDialogProps = Deciding &
  Pick<ReasonDialogProps, 'busy' | 'error' | 'onConfirm' | 'onClose'>;

function DecisionDialog({ approval, decision, ...dialog }: DecisionDialogProps) {
  const { tx } = useAiEmployeeText();
  // The verb is also the stem of the text keys: 'approve' gives approveTitle and approveReason.
  // Renaming it means renaming those texts.
  const verb = decision === 'approved' ? 'approve' : 'reject';
  // A minimum length of 0 lets a decision go out without a reason.
  return (
    <ReasonDialog
      {...dialog}
      title={tx(`${verb}Title`)}
      lead={approval.summary}
      label={tx(`${verb}Reason`)}
      minLength={0}
      danger={verb === 'reject'}
      confirm={tx(dialog.busy ? 'working' : verb)}
    >
      {approval.expectedEffect && (
        <p className="app-note">
          {tx('expectedEffect')}: {approval.expectedEffect}
        </p>
      )}
    </ReasonDialog>
  );
}
