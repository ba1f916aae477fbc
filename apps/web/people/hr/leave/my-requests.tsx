/*
 * Lists a person's own leave requests with their dates, days and status, and lets them cancel
 * those that have not begun. A submitted request is cancelled at once, an approved one only after
 * a question. Both ways go through one action, which supplies the busy state and the error for the
 * whole card and is given the parent's reload. The rows come from the parent, so a cancelled
 * request changes here only when new ones are passed in.
 */
import { CalendarDays, Plus, X } from 'lucide-react';
import type { LeaveRequest, LeaveStatus } from '#contracts/people/hr.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { hrApi } from '#people/hr/hr-api.ts';
import { describeHrError, leaveTypeName, useHrText } from '#people/hr/hr-texts.ts';
import { LeaveDates } from '#people/hr/leave-dates.tsx';
import { formatDays } from '#rules/people/first-and-last-day.ts';

/**
 * The Record type demands a tone for every status: one added to LeaveStatus fails to compile until
 * it has its own here.
 */
const LEAVE_STATUS_TONES: Record<LeaveStatus, Tone> = {
  submitted: 'info',
  approved: 'success',
  rejected: 'danger',
  cancelled: 'muted',
  draft: 'muted',
};

interface MyRequestsProps {
  requests: readonly LeaveRequest[];
  onAsk(): void;
  onChanged(): void;
}

export function MyRequests({ requests, onAsk, onChanged }: MyRequestsProps) {
  const { h, language } = useHrText();
  const api = hrApi(useWorkspace().organizationId);
  // One busy flag for all rows: while one cancellation runs, the cancel buttons of the others are
  // disabled too.
  const { run, busy, error } = useAction({ reload: onChanged, describe: describeHrError });
  const { ask, dialog } = useConfirm();

  // Does not check again whether the request can still be cancelled; isCancellable decided that
  // when the row was drawn.
  function cancel({ id, version, status }: LeaveRequest): void {
    // The version of the row on screen goes along with the id, so the call says which state of the
    // request is meant.
    const send = () => void run(() => api.cancelLeave(id, version));
    // The title is also the label of the confirming button, and the button that backs out says
    // that the leave is kept.
    const [title, lead, keep] = [h('cancelRequest'), h('cancelApproved'), h('keepLeave')];
    if (status === 'approved')
      ask({ title, lead, confirm: title, cancel: keep, danger: true }, send);
    else send();
  }

  const columns: TableColumn<LeaveRequest>[] = [
    {
      key: 'type',
      label: h('leaveType'),
      // The type's name is picked for the reader's language, which is why the column needs more
      // than the row itself.
      render: ({ type_name }) => <b className="hr-name">{leaveTypeName(type_name, language)}</b>,
    },
    { key: 'dates', label: h('dates'), render: (request) => <LeaveDates leave={request} /> },
    {
      key: 'days',
      label: h('days'),
      className: 'app-td-num',
      render: ({ days }) => formatDays(days),
    },
    { key: 'status', label: h('status'), render: (request) => <Status request={request} /> },
  ];
  // Used only in the empty state, so it is gone as soon as there is a first request.
  const askButton = (
    <SecondaryButton size="sm" icon={<Plus />} onClick={onAsk}>
      {h('requestLeave')}
    </SecondaryButton>
  );

  return (
    <Card flush className="hr-table-card" title={h('myRequests')}>
      <InlineError error={error} />
      {dialog}
      <DataTable
        label={h('myRequests')}
        rows={requests}
        columns={columns}
        empty={<EmptyState icon={<CalendarDays />} title={h('noRequests')} action={askButton} />}
        rowActions={(request) =>
          isCancellable(request) && (
            <Button size="sm" icon={<X />} disabled={busy} onClick={() => cancel(request)}>
              {h('cancelRequest')}
            </Button>
          )
        }
      />
    </Card>
  );
}

/**
 * The name and the note are shown independently of each other: a request may have either, both or
 * none. The note is free text, so bdi keeps its writing direction from reordering what stands
 * around it.
 */
function Status({
  request: { status, decided_by_name, decision_note },
}: {
  request: LeaveRequest;
}) {
  const { h } = useHrText();
  return (
    <div className="hr-leave-status">
      <Chip dot tone={LEAVE_STATUS_TONES[status]}>
        {h(`status_${status}`)}
      </Chip>
      {decided_by_name && (
        <small className="app-note">{h('decidedBy', { name: decided_by_name })}</small>
      )}
      {decision_note && (
        <small className="app-note">
          <bdi>{decision_note}</bdi>
        </small>
      )}
    </div>
  );
}

/**
 * Compares moments, not days: leave that starts this very moment can no longer be cancelled. A
 * start that cannot be parsed gives NaN, which is greater than nothing, so that request gets no
 * button either.
 */
function isCancellable({ status, starts_at }: LeaveRequest): boolean {
  return (status === 'submitted' || status === 'approved') && Date.parse(starts_at) > Date.now();
}
