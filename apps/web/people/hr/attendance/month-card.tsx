/*
 * Shows one month of a person's attendance: totals on top, the days in a table below and a select
 * for another month. The card keeps no state; a choice goes up through `onMonth` and comes back as
 * new `mine` and `month`. Totals and days are shown as they arrive, and just the tolerated late
 * arrivals are worked out here.
 */
import type {
  AttendanceDay,
  AttendanceTotals,
  MyAttendance,
} from '#contracts/people/attendance.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { recentMonths, useAttendanceFormat } from '#people/hr/attendance-formats.ts';
import { useAttendanceText } from '#people/hr/attendance-texts.ts';
import { type Figure, KpiList } from './kpi-list.tsx';
import { AttendanceStatusChip } from './status-chip.tsx';

interface MonthCardProps {
  mine: MyAttendance;
  month: string;
  onMonth(month: string): void;
}

export function MonthCard({ mine, month, onMonth }: MonthCardProps) {
  const { a } = useAttendanceText();
  const format = useAttendanceFormat();
  // Counted back from today and not from the month shown, so the choices stay the same after an
  // older one is picked. In June 2026 they run from 2026-06 to 2026-01.
  const months = recentMonths(mine.today.slice(0, 7));
  const monthSelect = (
    <Select
      size="sm"
      label={a('month')}
      value={month}
      onChange={onMonth}
      options={months.map((value) => ({ value, label: format.month(value) }))}
    />
  );
  return (
    <Card flush className="hr-table-card" title={a('thisMonth')} action={monthSelect}>
      <MonthFigures totals={mine.totals} />
      <DayTable days={mine.days} zone={mine.schedule.timezone} />
    </Card>
  );
}

function MonthFigures({ totals }: { totals: AttendanceTotals }) {
  const { a } = useAttendanceText();
  const { hours } = useAttendanceFormat();
  // Five late arrivals of which two count leave three tolerated, and the label reads "Late · 3
  // within allowance".
  const tolerated = totals.late - totals.lateCounted;
  const allowance = tolerated > 0 ? ` · ${a('lateTolerated', { n: tolerated })}` : '';
  const figures: Figure[] = [
    { key: 'present', value: totals.present, label: a('present'), tone: 'success' },
    { key: 'late', value: totals.late, label: a('late') + allowance, tone: 'warning' },
    { key: 'absent', value: totals.absent, label: a('absent'), tone: 'danger' },
    {
      key: 'worked',
      value: a('hours', { h: hours(totals.workedMinutes) }),
      label: `${a('worked')} (${a('expected', { h: hours(totals.expectedMinutes) })})`,
      tone: 'purple',
    },
  ];
  return <KpiList label={a('thisMonth')} figures={figures} />;
}

function DayTable({ days, zone }: { days: readonly AttendanceDay[]; zone: string }) {
  const { a } = useAttendanceText();
  const format = useAttendanceFormat();
  // A day off is listed only if something was worked on it. The rows are a new array by the time
  // they are reversed, so the days passed in keep their order.
  const rows = days
    .filter(({ status, workedMinutes }) => status !== 'off' || workedMinutes > 0)
    .map((day) => ({ ...day, id: day.date }))
    .reverse();
  const columns: TableColumn<(typeof rows)[number]>[] = [
    {
      key: 'date',
      label: a('date'),
      render: ({ date }) => <b className="hr-name hr-unbroken">{format.day(date)}</b>,
    },
    { key: 'status', label: a('status'), render: (day) => <AttendanceStatusChip day={day} /> },
    {
      key: 'in',
      label: a('in'),
      // The day's own zone wins; the schedule's zone steps in when the day has none.
      render: ({ firstIn, timezone = zone }) => format.time(firstIn, timezone),
    },
    {
      key: 'out',
      label: a('out'),
      // An open day may already have a `lastOut` from before a break, which would look like the
      // end of the day.
      render: ({ open, lastOut, timezone = zone }) => (open ? '…' : format.time(lastOut, timezone)),
    },
    {
      key: 'worked',
      label: a('worked'),
      className: 'app-td-num hr-unbroken',
      // 480 minutes read as 8 and 450 as 7.5; a day without work gets a dash instead of a zero.
      render: ({ workedMinutes: minutes }) =>
        minutes > 0 ? a('hours', { h: format.hours(minutes) }) : '—',
    },
    {
      key: 'notes',
      label: a('notes'),
      className: 'app-td-muted',
      render: (day) => dayNotes(day, a),
    },
  ];
  return (
    <DataTable
      label={a('thisMonth')}
      rows={rows}
      columns={columns}
      empty={<EmptyState title={a('noDays')} />}
    />
  );
}

/** A text rather than a component: the table then knows an empty cell, and folds it away. */
function dayNotes(day: AttendanceDay, a: ReturnType<typeof useAttendanceText>['a']): string {
  // Speaks of a single arrival, so no number is given, and the space beside its place in the text
  // is trimmed.
  const allowance = day.lateTolerated ? ` (${a('lateTolerated').trim()})` : '';
  // Each entry is a text or false, and the false ones are dropped before joining. A day 12 minutes
  // late and corrected reads "Late 12 min · Corrected"; with no entry left, the dash stands.
  const notes = [
    day.lateMinutes > 0 && a('lateBy', { m: day.lateMinutes }) + allowance,
    day.earlyLeaveMinutes > 0 && a('leftEarly', { m: day.earlyLeaveMinutes }),
    day.overtimeMinutes > 0 && `${a('overtime')} ${a('minutes', { m: day.overtimeMinutes })}`,
    day.edited && a('edited'),
  ];
  return notes.filter(Boolean).join(' · ') || '—';
}
