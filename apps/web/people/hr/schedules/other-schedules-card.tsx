/*
 * Shows the work schedules it is given as a table and, to those who may manage them, offers to
 * create, edit and remove them. Editing is left to the parent, which is told the schedule or gets
 * none for a new one. Removing is done here: a question says how many people it touches, then the
 * schedule is archived and the parent's reload brings the new rows. The columns come from a hook
 * of their own, since their texts need the reader's language.
 */
import { CalendarDays, Pencil, Plus, Trash2 } from 'lucide-react';
import type { ScheduledPerson, WorkSchedule } from '#contracts/people/work-schedules.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { type MenuItem, OverflowMenu } from '#core/kit/menus/menu.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useWeekdayName } from '#core/texts/use-weekday-name.ts';
import { scheduleSummary } from '#people/hr/attendance-formats.ts';
import { describeAttendanceError, useAttendanceText } from '#people/hr/attendance-texts.ts';
import { hrApi } from '#people/hr/hr-api.ts';

interface OtherSchedulesCardProps {
  schedules: readonly WorkSchedule[];
  people: readonly ScheduledPerson[];
  canManage: boolean;
  /** Without a schedule, for a new one. */
  onEdit(schedule?: WorkSchedule): void;
  onChanged(): void;
}

export function OtherSchedulesCard({
  schedules,
  people,
  canManage,
  onEdit,
  onChanged,
}: OtherSchedulesCardProps) {
  const { a } = useAttendanceText();
  const api = hrApi(useWorkspace().organizationId);
  // Only removal runs through this action, so busy and error never speak of an edit.
  const { run, busy, error } = useAction({ reload: onChanged, describe: describeAttendanceError });
  const { ask, dialog } = useConfirm();
  const columns = useScheduleColumns();

  // Counts the people for whom this schedule is in effect, whether chosen for them or reached
  // through their department. With three people, two of them on this schedule, the question says
  // 2. A count of 0 still asks.
  function askToRemove({ id, name }: WorkSchedule) {
    const count = people.filter(({ effective }) => effective.id === id).length;
    ask(
      {
        title: a('removeQuestion', { name }),
        lead: a('removeScheduleLead', { count }),
        confirm: a('remove'),
        danger: true,
      },
      () => void run(() => api.archiveSchedule(id)),
    );
  }

  // Built anew on each render, so that the remove entry follows busy. Editing stays possible while
  // a removal runs.
  const itemsFor = (schedule: WorkSchedule): MenuItem[] => [
    { key: 'edit', label: a('editSchedule'), icon: <Pencil />, onSelect: () => onEdit(schedule) },
    {
      key: 'remove',
      label: a('remove'),
      icon: <Trash2 />,
      tone: 'danger',
      disabled: busy,
      // Opens the question only; nothing is sent until it is confirmed.
      onSelect: () => askToRemove(schedule),
    },
  ];
  const menuFor = (schedule: WorkSchedule) => (
    <OverflowMenu label={a('editSchedule')} items={itemsFor(schedule)} />
  );
  // The arrow function matters: passed directly, onEdit would get the click event as its schedule
  // and take a new schedule for an existing one.
  const newButton = (
    <SecondaryButton size="sm" icon={<Plus />} onClick={() => onEdit()}>
      {a('newSchedule')}
    </SecondaryButton>
  );

  // Without the right to manage, rowActions is undefined and not a function that returns nothing,
  // so the table is told that there are no actions at all.
  return (
    <Card
      flush
      className="hr-table-card"
      title={a('otherSchedules')}
      action={canManage && newButton}
    >
      <DataTable
        label={a('otherSchedules')}
        rows={schedules}
        columns={columns}
        rowActions={canManage ? menuFor : undefined}
        empty={<EmptyState icon={<CalendarDays />} title={a('noSchedules')} />}
      />
      <InlineError error={error} />
      {dialog}
    </Card>
  );
}

/**
 * Calls hooks itself, so it has to be called unconditionally at the top of a component.
 */
function useScheduleColumns(): TableColumn<WorkSchedule>[] {
  const { a } = useAttendanceText();
  const weekdayName = useWeekdayName();
  return [
    {
      key: 'name',
      label: a('name'),
      render: ({ name }) => (
        <b className="hr-name">
          <bdi>{name}</bdi>
        </b>
      ),
    },
    { key: 'kind', label: a('kind'), render: ({ rules }) => a(`kind_${rules.kind}`) },
    {
      key: 'days',
      label: a('workDays'),
      className: 'app-td-muted',
      // The summary gets the text function and the weekday names passed in, as it is a plain
      // function that cannot call hooks.
      render: ({ rules }) => scheduleSummary(rules, a, weekdayName),
    },
    {
      key: 'zone',
      label: a('timezone'),
      className: 'app-td-muted',
      // Zone names such as Africa/Cairo are Latin text with a slash; the fixed direction keeps
      // their parts in order on a right-to-left page.
      render: ({ timezone }) => <bdi dir="ltr">{timezone}</bdi>,
    },
  ];
}
