import { CalendarClock } from 'lucide-react';
import type { Weekday } from '#contracts/calendar-days.ts';
import type { BusinessHours } from '#contracts/support/desk-setup.ts';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { weekdayName } from '#rules/texts/weekday-name.ts';
import { NameCell, RecordPage } from '#support/settings/kit/records/record-page.tsx';
import { useRecordList } from '#support/settings/kit/records/use-record-list.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { BusinessHoursForm } from './business-hours-form.tsx';
import { scheduleRuns } from './schedule-rules.ts';
import './hours.css';

export function BusinessHoursPage() {
  const { sa } = useSupportAdminText();
  const list = useRecordList(useSupportApi().businessHours);
  const columns: TableColumn<BusinessHours>[] = [
    {
      key: 'name',
      label: sa('name'),
      className: 'app-td-title',
      render: ({ name }) => <NameCell name={name} />,
    },
    {
      key: 'zone',
      label: sa('timezone'),
      render: ({ timezone }) => <bdi dir="ltr">{timezone}</bdi>,
    },
    {
      key: 'schedule',
      label: sa('weeklySchedule'),
      render: ({ schedule }) => <ScheduleSummary schedule={schedule} />,
    },
    {
      key: 'closed',
      label: sa('closedDates'),
      className: 'app-td-num',
      render: ({ closedDates }) => closedDates.length,
    },
  ];
  const first = <SecondaryButton onClick={() => list.edit(null)}>{sa('newHours')}</SecondaryButton>;
  return (
    <RecordPage
      path="support/hours"
      title={sa('pHours')}
      lead={sa('hoursLead')}
      newLabel={sa('newHours')}
      list={list}
      columns={columns}
      empty={
        <EmptyState
          icon={<CalendarClock />}
          title={sa('noHours')}
          lead={sa('noHoursLead')}
          action={first}
        />
      }
      archiveTitle={sa('archiveHours')}
      archiveLead={({ name }) => sa('archiveHoursLead', { name })}
      form={(form) => <BusinessHoursForm {...form} />}
    />
  );
}

function ScheduleSummary({ schedule }: Pick<BusinessHours, 'schedule'>) {
  const { sa, language } = useSupportAdminText();
  const runs = scheduleRuns(schedule);
  const name = (day: Weekday) => weekdayName(day, language);
  if (runs.length === 0) return sa('closed');
  return (
    <span className="sups-schedule-summary">
      {runs.map(({ first, last, hours }) => (
        <span key={first}>
          {first === last ? name(first) : `${name(first)}–${name(last)}`}{' '}
          <bdi className="sups-muted" dir="ltr">
            {hours}
          </bdi>
        </span>
      ))}
    </span>
  );
}
