/*
 * Assigns work schedules to departments and to single people. Both are first brought into one
 * shape, so the same columns and the same call serve the two tables. A choice is sent at once,
 * without a save button, and the select goes on showing the schedule from the view until the
 * parent has loaded again.
 */
import type { ScheduleAssignment } from '#contracts/people/hr-calls.ts';
import type {
  ScheduledPerson,
  SchedulesView,
  WorkSchedule,
} from '#contracts/people/work-schedules.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Person } from '#core/kit/page/avatar.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { describeAttendanceError, useAttendanceText } from '#people/hr/attendance-texts.ts';
import { hrApi } from '#people/hr/hr-api.ts';

/**
 * One row of either table. The target tells which kind of record the id belongs to, so the two
 * must be sent together.
 */
interface Follower extends ScheduleAssignment {
  name: string;
  department?: string | null;
  /** Names what holds when no schedule is chosen. */
  fallback: string;
}

interface ScheduleAssignmentsProps {
  view: SchedulesView;
  others: readonly WorkSchedule[];
  onChanged(): void;
}

export function ScheduleAssignments({ view, others, onChanged }: ScheduleAssignmentsProps) {
  const { a } = useAttendanceText();
  const api = hrApi(useWorkspace().organizationId);
  const { run, busy, error } = useAction({ reload: onChanged, describe: describeAttendanceError });
  // Following no schedule of one's own is not among the options; the placeholder stands for it.
  const options = others.map(({ id, name }) => ({ value: id, label: name }));
  // If a person follows "Night shift" through their department, the fallback names it in brackets
  // after the department text.
  const fallbackOf = ({ effective: { source, name } }: ScheduledPerson) =>
    source === 'department' ? `${a('useDepartment')} (${name})` : a('useCompany');

  const departments = view.departments.map<Follower>(({ id, name, work_schedule_id }) => ({
    target: 'department',
    id,
    name,
    scheduleId: work_schedule_id,
    fallback: a('useCompany'),
  }));
  // The spread has to come first: it brings the name and the other fields, and the lines after it
  // set what a follower needs on top, with the user's id as the id.
  const people = view.people.map<Follower>((person) => ({
    ...person,
    target: 'person',
    id: person.userId,
    scheduleId: person.personalScheduleId,
    fallback: fallbackOf(person),
  }));

  // Only the heading of the first column differs between the two tables.
  const columnsUnder = (label: string): TableColumn<Follower>[] => [
    { key: 'name', label, width: '50%', render: (follower) => <FollowerName {...follower} /> },
    {
      key: 'follows',
      label: a('follows'),
      // No schedule is null in the data but an empty string in the select, so it is converted both
      // ways: choosing the placeholder sends null. Those who may not manage still see the value,
      // in a disabled select.
      render: ({ target, id, name, scheduleId, fallback }) => (
        <Select
          actsAtOnce
          size="sm"
          label={`${a('follows')}: ${name}`}
          placeholder={fallback}
          options={options}
          value={scheduleId ?? ''}
          disabled={!view.canManage || busy}
          onChange={(chosen) =>
            run(() => api.assignSchedule({ target, id, scheduleId: chosen || null }))
          }
        />
      ),
    },
  ];

  return (
    <Card flush className="hr-table-card hr-assignments" title={a('assignTitle')}>
      <InlineError error={error} />
      {departments.length > 0 && (
        <DataTable
          label={a('departments')}
          rows={departments}
          columns={columnsUnder(a('departments'))}
        />
      )}
      <DataTable label={a('people')} rows={people} columns={columnsUnder(a('people'))} />
    </Card>
  );
}

/**
 * The id serves as the seed for a person; a department has no avatar and shows its name alone.
 */
function FollowerName({ target, id, name, department }: Follower) {
  if (target === 'person') return <Person name={name} seed={id} meta={department} />;
  return (
    <b className="hr-name">
      <bdi>{name}</bdi>
    </b>
  );
}
