import type { FormEvent } from 'react';
import type { CompanyWorkingHours, ScheduleSlot } from '#contracts/people/work-schedules.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { useAdminText } from '#core/administration/admin-texts.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { TimeSelect } from '#core/kit/dates/date-fields.tsx';
import { TimezoneSelect } from '#core/kit/dates/timezone-select.tsx';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import './people-admin.css';

const WORKING_HOURS_DAYS = [
  ['mon', 'dayMon'],
  ['tue', 'dayTue'],
  ['wed', 'dayWed'],
  ['thu', 'dayThu'],
  ['fri', 'dayFri'],
  ['sat', 'daySat'],
  ['sun', 'daySun'],
] as const;

interface DayRow extends ScheduleSlot {
  label: (typeof WORKING_HOURS_DAYS)[number][1];
  isOpen: boolean;
}

export function WorkingHoursPage({ embedded }: { embedded?: boolean }) {
  const { ta } = useAdminText();
  const { organizationId } = useWorkspace();
  const hours = useResource(
    () => productApi.admin(organizationId).workingHours(),
    [organizationId],
  );
  return (
    <AdminPageFrame path="people/working-hours" lead={ta('workingHoursLead')} embedded={embedded}>
      <ResourceView resource={hours} keep>
        {(loaded) => (
          <Card title={ta('scheduleTitle')} lead={!loaded.scheduleId && ta('notSaved')}>
            <WorkingHoursForm hours={loaded} reload={hours.reload} />
          </Card>
        )}
      </ResourceView>
    </AdminPageFrame>
  );
}

interface Week {
  timezone: string;
  rows: DayRow[];
}

function WorkingHoursForm({ hours, reload }: { hours: CompanyWorkingHours; reload(): void }) {
  const { t } = useText();
  const { ta } = useAdminText();
  const api = productApi.admin(useWorkspace().organizationId);
  const form = useVersionedForm<Week, Promise<unknown>, undefined>({
    values: { timezone: hours.timezone, rows: firstRows(hours) },
    version: undefined,
    loaded: hours,
    keptAs: 'working-hours',
    save: ({ timezone, rows }) => api.setWorkingHours({ timezone, days: openDays(rows) }),
    reload,
  });
  const { timezone, rows } = form.values;
  const isLocked = !hours.canManage || form.busy;
  const days = openDays(rows);
  const isInvalid = days.length === 0 || days.some(({ start, end }) => end <= start);

  function submit(event: FormEvent) {
    event.preventDefault();
    void form.save();
  }

  return (
    <form className="app-form pp-hours-form" onSubmit={submit}>
      <Field label={ta('timezone')}>
        <TimezoneSelect
          label={ta('timezone')}
          value={timezone}
          disabled={isLocked}
          onChange={(chosen) => form.change({ timezone: chosen })}
        />
      </Field>
      <table className="pp-hours" aria-label={ta('scheduleTitle')}>
        <thead>
          <tr>
            <th scope="col">{ta('adDay')}</th>
            <th scope="col">{ta('from')}</th>
            <th scope="col">{ta('to')}</th>
          </tr>
        </thead>
        <tbody>
          {rows.map((row, index) => (
            <DayFields
              key={row.day}
              row={row}
              disabled={isLocked}
              onChange={(changes) =>
                form.change({ rows: rows.with(index, { ...row, ...changes }) })
              }
            />
          ))}
        </tbody>
      </table>
      <ErrorLine error={isInvalid ? { message: ta('hoursInvalid') } : form.error} />
      {hours.canManage ? (
        <PrimaryButton type="submit" disabled={form.busy || isInvalid}>
          {form.busy ? t('saving') : t(form.isSaved ? 'saved' : 'save')}
        </PrimaryButton>
      ) : (
        <p className="app-note">{ta('readOnly')}</p>
      )}
    </form>
  );
}

interface DayFieldsProps {
  row: DayRow;
  disabled: boolean;
  onChange(changes: Partial<DayRow>): void;
}

function DayFields({ row, disabled, onChange }: DayFieldsProps) {
  const { ta } = useAdminText();
  const time = (end: 'start' | 'end', word: 'from' | 'to') => (
    <TimeSelect
      label={`${ta(row.label)} ${ta(word)}`}
      value={row[end]}
      disabled={disabled}
      onChange={(value) => onChange({ [end]: value })}
    />
  );
  return (
    <tr>
      <th scope="row">
        <CheckField
          label={ta(row.label)}
          checked={row.isOpen}
          disabled={disabled}
          onChange={(isOpen) => onChange({ isOpen })}
        />
      </th>
      <td>{row.isOpen ? time('start', 'from') : ta('closed')}</td>
      <td>{row.isOpen ? time('end', 'to') : '—'}</td>
    </tr>
  );
}

function openDays(rows: readonly DayRow[]): ScheduleSlot[] {
  return rows.filter(({ isOpen }) => isOpen).map(({ day, start, end }) => ({ day, start, end }));
}

function firstRows({ days, scheduleId }: CompanyWorkingHours): DayRow[] {
  return WORKING_HOURS_DAYS.map(([day, label]) => {
    const saved = days.find((slot) => slot.day === day);
    const isOpen = scheduleId ? saved !== undefined : day !== 'sat' && day !== 'sun';
    return { day, label, isOpen, start: saved?.start ?? '09:00', end: saved?.end ?? '17:00' };
  });
}
