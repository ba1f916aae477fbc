/*
 * Lays out the three kinds of waiting HR requests as tables with the same pair of decision
 * buttons. Each exported section builds the columns for its own row type and hands the rest of its
 * props on to `Section`, which draws the card and the table. A click passes the whole row and the
 * decision up through `onDecide`; nothing is sent from here.
 */
import { Check, X } from 'lucide-react';
import { BookedThen } from '#business/bookings/booked-then.tsx';
import type { AttendanceCorrection } from '#contracts/people/attendance.ts';
import type { ApprovalRequest, Decision, WaitingLeave } from '#contracts/people/hr.ts';
import { useMarksOfNamesakes } from '#core/kit/forms/use-namesakes.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Person } from '#core/kit/page/avatar.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { CorrectionTimes } from '#people/hr/correction-times.tsx';
import { HR_TEXTS, leaveTypeName, useHrText } from '#people/hr/hr-texts.ts';
import { LeaveDates } from '#people/hr/leave-dates.tsx';
import { formatDays, leaveFirstDay, leaveLastDay } from '#rules/people/first-and-last-day.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';

/** So that the dates of one section stand under those of the other. */
const PERSON_WIDTH = '45%';

interface SectionProps<Row> {
  rows: readonly Row[];
  /**
   * Disables the buttons of all rows in the section, not just those of the row that was clicked.
   */
  busy: boolean;
  onDecide(row: Row, decision: Decision): void;
}

/** So that nobody decides on a namesake's request. */
function useIsolatedMarks(names: readonly unknown[]) {
  const markOf = useMarksOfNamesakes(names);
  return (userId: string, name: string) => {
    // An empty mark is returned as it is, so that `filter(Boolean)` drops it; wrapped, it could
    // count as text and leave a stray separator.
    const mark = markOf(userId, name);
    return mark && isolateText(mark);
  };
}

export function LeaveSection(props: SectionProps<WaitingLeave>) {
  const { h, language } = useHrText();
  const markOf = useIsolatedMarks(props.rows.map(({ requester_name }) => requester_name));
  // Joins the parts that exist: with no mark and no reason, the type name stands alone without a
  // dot. The mark and the reason are isolated one by one, so that text in the other writing
  // direction does not reorder its neighbours.
  const detailOf = ({ requester_user_id, requester_name, type_name, reason }: WaitingLeave) =>
    [
      markOf(requester_user_id ?? '', requester_name),
      leaveTypeName(type_name, language),
      reason && isolateText(reason),
    ]
      .filter(Boolean)
      .join(' · ');
  const columns: TableColumn<WaitingLeave>[] = [
    {
      key: 'person',
      label: h('person'),
      width: PERSON_WIDTH,
      render: (leave) => (
        <Person name={leave.requester_name} seed={leave.requester_user_id} meta={detailOf(leave)} />
      ),
    },
    {
      key: 'dates',
      label: h('dates'),
      // Bookings are looked up by host, so they are left out when the request has no user id. The
      // start and end of the leave are turned into its first and last day for that.
      render: (leave) => (
        <>
          <LeaveDates leave={leave} />
          {leave.requester_user_id && (
            <BookedThen
              from={leaveFirstDay(leave.starts_at)}
              to={leaveLastDay(leave.ends_at)}
              hostUserId={leave.requester_user_id}
            />
          )}
        </>
      ),
    },
    {
      key: 'days',
      label: h('days'),
      className: 'app-td-num',
      render: ({ days }) => formatDays(days),
    },
  ];
  return <Section title={h('leaveToDecide')} columns={columns} {...props} />;
}

export function CorrectionSection(props: SectionProps<AttendanceCorrection>) {
  const { h, language } = useHrText();
  // Marks are worked out from the names of all rows in this section, so namesakes in another
  // section are not compared.
  const markOf = useIsolatedMarks(props.rows.map(({ name }) => name));
  const columns: TableColumn<AttendanceCorrection>[] = [
    {
      key: 'person',
      label: h('person'),
      width: PERSON_WIDTH,
      // A correction can lack a name or a user id; the name then becomes empty, and the row's own
      // id serves as the seed.
      render: ({ id, user_id, name, reason }) => (
        <Person
          name={name ?? ''}
          seed={user_id ?? id}
          meta={
            <bdi>{[markOf(user_id ?? '', name ?? ''), reason].filter(Boolean).join(' · ')}</bdi>
          }
        />
      ),
    },
    {
      key: 'dates',
      label: h('dates'),
      // The times are shown in the correction's own time zone rather than the viewer's.
      render: (correction) => (
        <span>
          <bdi>{formatMediumDate(correction.work_date, language)}</bdi>{' '}
          <CorrectionTimes correction={correction} zone={correction.timezone} />
        </span>
      ),
    },
  ];
  return <Section title={h('correctionsToDecide')} columns={columns} {...props} />;
}

export function OtherSection(props: SectionProps<ApprovalRequest>) {
  const { h, language } = useHrText();

  function detailOf({ entity_type, requested_by_name: name }: ApprovalRequest) {
    // The text key is built from the entity type, so it may not exist. Unknown types are shown by
    // their raw name instead of being looked up.
    const key = `entity_${entity_type}`;
    const kind = HR_TEXTS.has(key) ? h(key) : entity_type;
    return name ? `${kind} · ${h('requestedBy', { name })}` : kind;
  }

  // These headings are hidden from sight but remain for screen readers.
  const unseen = (heading: string) => <span className="vk-visually-hidden">{heading}</span>;
  const columns: TableColumn<ApprovalRequest>[] = [
    {
      key: 'what',
      label: unseen(h('description')),
      width: PERSON_WIDTH,
      render: (request) => (
        <div>
          <b className="hr-name">
            <bdi>{request.entity_name}</bdi>
          </b>
          <small className="app-note">{detailOf(request)}</small>
        </div>
      ),
    },
    {
      key: 'when',
      label: unseen(h('dates')),
      className: 'app-td-muted',
      render: ({ created_at }) => formatMediumDate(created_at, language),
    },
  ];
  return <Section title={h('otherApprovals')} columns={columns} {...props} />;
}

/**
 * The row type needs an `id` here and nothing else; what the cells show is up to the columns.
 */
function Section<Row extends { id: string }>({
  title,
  columns,
  rows,
  busy,
  onDecide,
}: SectionProps<Row> & { title: string; columns: TableColumn<Row>[] }) {
  // An empty section leaves no heading behind; the inbox shows one shared empty state instead.
  if (rows.length === 0) return null;
  return (
    <Card flush className="hr-table-card hr-inbox-section" title={title}>
      <DataTable
        label={title}
        rows={rows}
        columns={columns}
        rowActions={(row) => (
          <DecisionButtons
            busy={busy}
            onApprove={() => onDecide(row, 'approved')}
            onReject={() => onDecide(row, 'rejected')}
          />
        )}
      />
    </Card>
  );
}

interface DecisionButtonsProps {
  busy: boolean;
  onApprove(): void;
  onReject(): void;
}

/**
 * Knows nothing of the row: `Section` binds row and decision into the two handlers.
 */
function DecisionButtons({ busy, onApprove, onReject }: DecisionButtonsProps) {
  const { h } = useHrText();
  return (
    <>
      <PrimaryButton size="sm" icon={<Check />} disabled={busy} onClick={onApprove}>
        {h('approve')}
      </PrimaryButton>
      <SecondaryButton size="sm" icon={<X />} disabled={busy} onClick={onReject}>
        {h('reject')}
      </SecondaryButton>
    </>
  );
}
