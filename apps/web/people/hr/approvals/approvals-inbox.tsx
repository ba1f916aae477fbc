/*
 * Shows the HR requests that wait for a decision and sends the answers. A click in a section
 * becomes a `PendingDecision`, which is either sent at once or held in state while the dialog asks
 * for a reason. Both ways end in the same `reload`, which remembers the lists on screen and
 * fetches them again. Buttons stay disabled while a decision runs and while a list it was made in
 * is being refreshed.
 */
import { Check } from 'lucide-react';
import { useState } from 'react';
import { Link } from 'react-router';
import type { AttendanceCorrection } from '#contracts/people/attendance.ts';
import type { Decision, HrInbox } from '#contracts/people/hr.ts';
import { serviceSettingsPath } from '#core/administration/admin-paths.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import type { ResourceState } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { describeHrError, useHrText } from '#people/hr/hr-texts.ts';
import {
  DecisionDialog,
  needsReason,
  type PendingDecision,
  useDecisionSender,
} from './decision-dialog.tsx';
import { CorrectionSection, LeaveSection, OtherSection } from './inbox-sections.tsx';
import '#people/hr/hr.css';
import './approvals.css';

interface ApprovalsInboxProps {
  /** The page loads both, since it counts them for the tab. */
  inbox: ResourceState<HrInbox | null>;
  /**
   * Optional: without it, the corrections section gets an empty list and draws nothing.
   */
  corrections?: ResourceState<readonly AttendanceCorrection[] | null>;
}

export function ApprovalsInbox({ inbox, corrections }: ApprovalsInboxProps) {
  const { organizationId } = useWorkspace();
  // Holds the decision whose dialog is open; null means no dialog.
  const [pending, setPending] = useState<PendingDecision | null>(null);
  const send = useDecisionSender(organizationId);
  const { run, clear, busy, error } = useAction({ reload, describe: describeHrError });

  // Until a newer list is back, a row that was just decided still stands in it.
  const [decidedIn, setDecidedIn] = useState<unknown[]>([]);
  // Lists are compared by identity. Once newer data arrives it is not among the remembered ones,
  // so its buttons work even if another refresh begins. If the refresh ends without new data, the
  // old rows can be used again.
  const isOutdated = (list?: ResourceState<unknown>) =>
    list?.isRefreshing === true && decidedIn.includes(list.data);

  // The lists must be remembered as they stand on screen, so that `isOutdated` recognises them
  // during the refresh. Both are fetched, whichever one the decision came from.
  function reload() {
    setDecidedIn([inbox.data, corrections?.data]);
    inbox.reload();
    corrections?.reload();
  }

  function decide(decision: PendingDecision) {
    // Clears the state of the previous action first, so that its error does not stay behind the
    // dialog, which reports its own.
    clear();
    if (needsReason(decision)) setPending(decision);
    else void run(() => send(decision));
  }

  return (
    <div className="hr-stack hr-own-width">
      <InlineError error={error} />
      <ResourceView resource={inbox} keep>
        {(loaded) =>
          loaded && (
            <Waiting
              inbox={loaded}
              corrections={corrections?.data ?? []}
              inboxBusy={busy || isOutdated(inbox)}
              correctionsBusy={busy || isOutdated(corrections)}
              onDecide={decide}
            />
          )
        }
      </ResourceView>
      {pending && (
        <DecisionDialog
          pending={pending}
          organizationId={organizationId}
          onClose={() => setPending(null)}
          reload={reload}
        />
      )}
    </div>
  );
}

interface WaitingProps {
  inbox: HrInbox;
  corrections: readonly AttendanceCorrection[];
  /** Each list by itself: in the one that is back first, a neighbour takes the focus. */
  inboxBusy: boolean;
  correctionsBusy: boolean;
  onDecide(decision: PendingDecision): void;
}

function Waiting({
  inbox: { leave, approvals, canDecideAi },
  corrections,
  inboxBusy,
  correctionsBusy,
  onDecide,
}: WaitingProps) {
  const { h } = useHrText();
  const { organizationId } = useWorkspace();
  // Called once per section with the kind and a way to name the row, it returns the section's
  // `onDecide`. The row's `id` and `version` are copied as listed, and the title is what the
  // dialog shows above the reason.
  const deciding =
    <Row extends { id: string; version: number }>(
      kind: PendingDecision['kind'],
      titleOf: (row: Row) => string,
    ) =>
    (row: Row, decision: Decision) =>
      onDecide({ kind, id: row.id, version: row.version, decision, title: titleOf(row) });

  // The empty card needs all three lists to be empty, because each section hides itself when it
  // has no rows.
  return (
    <>
      {leave.length + approvals.length + corrections.length === 0 && (
        <Card>
          <EmptyState icon={<Check />} title={h('inboxEmpty')} />
        </Card>
      )}
      <LeaveSection
        rows={leave}
        busy={inboxBusy}
        onDecide={deciding('leave', (row) => row.requester_name)}
      />
      <CorrectionSection
        rows={corrections}
        busy={correctionsBusy}
        onDecide={deciding('correction', (row) => row.name ?? '')}
      />
      <OtherSection
        rows={approvals}
        busy={inboxBusy}
        onDecide={deciding('approval', (row) => row.entity_name)}
      />
      {canDecideAi && (
        <p className="app-note hr-ai-note">
          {h('aiApprovals')}{' '}
          <Link to={`${serviceSettingsPath(organizationId, 'ailune')}/approvals`}>
            {h('openAiApprovals')}
          </Link>
        </p>
      )}
    </>
  );
}
