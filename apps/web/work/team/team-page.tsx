/*
 * Shows how much work each member of the team has, the busiest first, with counts of overloaded
 * members and unassigned tasks above the table. Two requests feed it: one for the team's rows and
 * one for the number of tasks without an assignee. Loads are worked out here from the rows, and
 * memberLoad serves the sorting, the overload count and the meter alike, so that they agree.
 * Pressing the unassigned count or a row leads to the tasks page with matching filters in its
 * address.
 */
import { Users } from 'lucide-react';
import type { TeamRow } from '#contracts/work/work.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Person } from '#core/kit/page/avatar.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { ProgressBar } from '#core/kit/page/progress-bar.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { type DictionaryKey, useText } from '#core/texts/dictionary.ts';
import { formatCount } from '#rules/texts/formats.ts';
import { CountLink, CountsBar } from '#work/layout/counts-bar.tsx';
import { WorkEmptyState } from '#work/layout/work-sections.tsx';
import { useWorkNavigate } from '#work/model/task-address.ts';
import { useWorkApi } from '#work/model/work-hooks.ts';
import { useWorkText } from '#work/texts/work-texts.ts';
import './team-page.css';

const TEAM_CAPACITY = 8;

export function Team() {
  const { w } = useWorkText();
  const api = useWorkApi();
  const go = useWorkNavigate();
  const columns = useColumns();
  const team = useResource(() => api.team(), [api]);
  // Only the total is wanted, so the request asks for a single task. Until an answer is there the
  // count is 0 and raises no alarm.
  const unassigned =
    useResource(() => api.tasks({ scope: 'all', unassigned: true, limit: 1 }), [api]).data?.total ??
    0;
  // The map makes a new array, so sorting does not reorder the fetched items. Each row also gets
  // an id, taken from memberId, as the columns' row type requires. Members with equal loads keep
  // the order they came in.
  const rows = (team.data?.items ?? [])
    .map((row) => ({ ...row, id: row.memberId }))
    .sort((one, other) => memberLoad(other) - memberLoad(one));
  // Exactly eight tasks is still within capacity; the ninth makes a member overloaded.
  const overloaded = rows.filter((row) => memberLoad(row) > TEAM_CAPACITY).length;

  return (
    <div className="wk-stack">
      <CountsBar label={w('teamWorkload')}>
        <CountLink isAlarming={overloaded > 0}>{w('wkOverCapacity', { n: overloaded })}</CountLink>
        <CountLink isAlarming={unassigned > 0} onPress={() => go('tasks?scope=all&unassigned=1')}>
          {w('wkUnassignedCount', { n: unassigned })}
        </CountLink>
      </CountsBar>
      <Card flush className="wk-team">
        <ResourceView resource={team} keep>
          {() => (
            <DataTable
              label={w('teamWorkload')}
              {...{ rows, columns }}
              empty={<WorkEmptyState icon={<Users />} title="noTeamData" />}
              onRowClick={({ userId }) =>
                go(`tasks?scope=all&assignee=${encodeURIComponent(userId)}`)
              }
            />
          )}
        </ResourceView>
      </Card>
    </div>
  );
}

/**
 * The counts that figure can format straight from a row; the load is not among them because it has
 * to be summed.
 */
type Count = 'in_progress' | 'blocked' | 'overdue' | 'completed30' | 'projects';

function useColumns(): TableColumn<TeamRow & { id: string }>[] {
  const { t, language } = useText();
  // Builds a column for one count. Without an alarm the number is plain, zero included. With one,
  // zero becomes a dash and other numbers are set in bold with the tone, so that trouble stands
  // out.
  const figure = (key: Count, head: DictionaryKey, alarm?: Tone): TableColumn<TeamRow> => ({
    key,
    label: t(head),
    className: 'app-td-num',
    render(row) {
      const text = formatCount(row[key], language);
      if (!alarm) return text;
      if (row[key] === 0) return '—';
      return (
        <b className="wk-team-figure" data-tone={alarm}>
          {text}
        </b>
      );
    },
  });
  return [
    {
      key: 'member',
      label: t('member'),
      // Filtering first means a missing position or department leaves no stray dot in the line.
      render: ({ name, userId, position, department }) => (
        <Person
          name={name}
          seed={userId}
          meta={[position, department].filter(Boolean).join(' · ')}
        />
      ),
    },
    { key: 'load', label: t('workload'), width: 260, render: (row) => <LoadMeter row={row} /> },
    figure('in_progress', 'taskInProgress'),
    figure('blocked', 'taskBlocked', 'warning'),
    figure('overdue', 'overdue', 'danger'),
    figure('completed30', 'completed30'),
    figure('projects', 'projects'),
  ];
}

/**
 * A load of 10 gives the bar 1.25 and the text 10/8, so the text shows by how much the capacity is
 * exceeded. The bar's own value is turned off because this text stands beside it.
 */
function LoadMeter({ row }: { row: TeamRow }) {
  const load = memberLoad(row);
  const tone = loadTone(load);
  return (
    <div className="wk-team-load">
      <ProgressBar value={load / TEAM_CAPACITY} tone={tone} label={row.name} showValue={false} />
      <b className="wk-team-figure" data-tone={tone}>{`${load}/${TEAM_CAPACITY}`}</b>
    </div>
  );
}

function memberLoad(row: TeamRow): number {
  return row.open + row.in_progress + row.blocked;
}

/**
 * Three quarters of eight is 6, and both limits are strict: 6 is still 'success', 7 and 8 are
 * 'warning', and 9 is 'danger'.
 */
function loadTone(load: number) {
  if (load > TEAM_CAPACITY) return 'danger';
  return load > TEAM_CAPACITY * 0.75 ? 'warning' : 'success';
}
