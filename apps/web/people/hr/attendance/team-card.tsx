/*
 * Shows a team's attendance: today's figures by group, a notice about waiting corrections, and a
 * table with one row per person. The picked group is the only view state; it narrows the table,
 * while the figures are still counted over the whole team. The month's export is fetched on demand
 * and saved as a file, with its progress and errors handled by the shared action hook.
 */
import { Download } from 'lucide-react';
import { useState } from 'react';
import type {
  AttendanceStatus,
  TeamAttendance,
  TeamMemberAttendance,
} from '#contracts/people/attendance.ts';
import { useAction } from '#core/async/use-action.ts';
import { saveAnswer } from '#core/browser/files.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Person } from '#core/kit/page/avatar.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useAttendanceFormat } from '#people/hr/attendance-formats.ts';
import { describeAttendanceError, useAttendanceText } from '#people/hr/attendance-texts.ts';
import { fetchAttendanceExport } from '#people/hr/hr-api.ts';
import { type Figure, KpiList } from './kpi-list.tsx';
import { AttendanceStatusChip } from './status-chip.tsx';

type Group = 'working' | 'late' | 'absent' | 'leave';

/**
 * Says which statuses count towards each figure. No status is listed twice, so nobody is counted
 * in two groups: a person who is late appears under late and not under working. Days that are off,
 * a holiday or upcoming belong to no group, so the figures can add up to less than the team.
 */
const TEAM_TODAY_GROUPS: Record<Group, readonly AttendanceStatus[]> = {
  working: ['working', 'present'],
  late: ['late'],
  absent: ['absent'],
  leave: ['leave'],
};

interface TeamAttendanceCardProps {
  team: TeamAttendance;
  /** Of the viewer's schedule. */
  zone: string;
  onOpenApprovals?: () => void;
}

export function TeamAttendanceCard({ team, zone, onOpenApprovals }: TeamAttendanceCardProps) {
  const { a } = useAttendanceText();
  const { organizationId } = useWorkspace();
  // No reload is passed because the export changes nothing that is shown here.
  const { run, busy, error } = useAction({ describe: describeAttendanceError });
  // Null means no group is picked, and the table then lists the whole team.
  const [group, setGroup] = useState<Group | null>(null);
  const columns = useTeamColumns(zone);
  const title = a(team.canManage ? 'teamAll' : 'team');
  const waiting = team.corrections.filter(({ status }) => status === 'submitted').length;
  // People without a record for today match no group. They are left out of the figures and of a
  // narrowed table, but still appear in the full list. Tolerated lateness is counted as late,
  // since only the status is compared.
  const peopleIn = (key: Group) =>
    team.people.filter(({ today }) => today && TEAM_TODAY_GROUPS[key].includes(today.status));
  // The values are left out here and filled in at render from peopleIn, the same function that
  // narrows the table, so a figure and the rows behind it cannot disagree.
  const groups: Omit<Figure<Group>, 'value'>[] = [
    { key: 'working', label: a('working'), tone: 'success' },
    { key: 'late', label: a('late'), tone: 'warning' },
    { key: 'absent', label: a('absent'), tone: 'danger' },
    { key: 'leave', label: a('onLeave'), tone: 'info' },
  ];

  // Runs through run(), which is why it has no error handling of its own. For the month '2025-03'
  // the file is named attendance-2025-03.csv.
  async function exportMonth() {
    const answer = await fetchAttendanceExport(organizationId, team.month);
    await saveAnswer(answer, `attendance-${team.month}.csv`);
  }

  const exportButton = (
    <SecondaryButton size="sm" icon={<Download />} disabled={busy} onClick={() => run(exportMonth)}>
      {a('export')}
    </SecondaryButton>
  );
  return (
    <Card flush className="hr-table-card" title={title} action={exportButton}>
      <KpiList<Group>
        label={a('teamToday')}
        figures={groups.map((figure) => ({ ...figure, value: peopleIn(figure.key).length }))}
        active={group}
        onPick={setGroup}
      />
      {waiting > 0 && (
        <div className="hr-waiting-corrections" role="status">
          <Chip tone="warning">{a('needsAction', { n: waiting })}</Chip>
          {onOpenApprovals && (
            <Button variant="tertiary" size="sm" onClick={onOpenApprovals}>
              {a('openApprovals')}
            </Button>
          )}
        </div>
      )}
      <InlineError error={error} />
      <DataTable
        label={title}
        rows={(group ? peopleIn(group) : team.people).map((one) => ({ ...one, id: one.userId }))}
        columns={columns}
        empty={<EmptyState title={a(group ? 'noneMatch' : 'noTeam')} />}
      />
    </Card>
  );
}

/**
 * Expects rows with an id, which the card copies from userId. Arrival times are shown in the zone
 * passed in, the viewer's, and not in each person's own.
 */
function useTeamColumns(zone: string): TableColumn<TeamMemberAttendance & { id: string }>[] {
  const { a } = useAttendanceText();
  const { time, hours } = useAttendanceFormat();
  return [
    {
      key: 'person',
      label: a('person'),
      render: ({ userId, name, department }) => (
        <Person name={name} seed={userId} meta={department} />
      ),
    },
    {
      key: 'today',
      label: a('teamToday'),
      // A person with no record today gets a dash. The arrival time is added only when there is a
      // first clock-in, so an absent day shows the chip alone.
      render: ({ today }) =>
        today ? (
          <span className="hr-unbroken">
            <AttendanceStatusChip day={today} />{' '}
            {today.firstIn && <small>{time(today.firstIn, zone)}</small>}
          </span>
        ) : (
          '—'
        ),
    },
    {
      key: 'month',
      label: a('thisMonthCol'),
      className: 'app-td-muted',
      // The late figure is lateCounted, a separate total from the month's record, not a count made
      // from the statuses shown here.
      render: ({ totals }) =>
        a('monthSummary', { p: totals.present, l: totals.lateCounted, a: totals.absent }),
    },
    {
      key: 'worked',
      label: a('worked'),
      className: 'app-td-num hr-unbroken',
      render: ({ totals }) =>
        `${a('hours', { h: hours(totals.workedMinutes) })} / ${hours(totals.expectedMinutes)}`,
    },
  ];
}
