/*
 * Shows the company's working week and lets those who may manage it change the time zone and the
 * hours of each day. `weekOf` turns the loaded schedule into one entry per weekday, open or
 * closed, and the versioned form edits that. `openDays` turns it back into a list of slots, which
 * is both what gets validated and what gets sent.
 */
import type { FormEvent } from 'react';
import { WEEKDAYS, type Weekday } from '#contracts/calendar-days.ts';
import type { CompanyWorkingHours, ScheduleSlot } from '#contracts/people/work-schedules.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { useAdminText } from '#core/administration/admin-texts.ts';
import { TimeSelect } from '#core/kit/dates/date-fields.tsx';
import { TimezoneSelect } from '#core/kit/dates/timezone-select.tsx';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import './people-admin.css';

/**
 * Sets the order of the rows and of the slots that are sent, and pairs each day with its text key.
 * A day left out here would have no row and would never be saved as open.
 */
const WORKING_HOURS_DAYS = [
  ['mon', 'dayMon'],
  ['tue', 'dayTue'],
  ['wed', 'dayWed'],
  ['thu', 'dayThu'],
  ['fri', 'dayFri'],
  ['sat', 'daySat'],
  ['sun', 'daySun'],
] as const;

/**
 * A closed day keeps its times: unticking a day set to 10:00–15:00 and ticking it again brings the
 * same hours back.
 */
type DayHours = Omit<ScheduleSlot, 'day'> & { isOpen: boolean };

/** Each day is a field of its own, so that saving one leaves a colleague's others alone. */
type Week = Record<Weekday, DayHours> & { timezone: string };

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

function WorkingHoursForm({ hours, reload }: { hours: CompanyWorkingHours; reload(): void }) {
  const { ta } = useAdminText();
  const api = productApi.admin(useWorkspace().organizationId);
  const form = useVersionedForm({
    values: weekOf(hours),
    version: hours.version,
    loaded: hours,
    keptAs: 'working-hours',
    // Only open days are sent, so a closed day is expressed by its absence from the list.
    save: (week, version) =>
      api.setWorkingHours({ timezone: week.timezone, days: openDays(week) }, { seen: { version } }),
    reload,
  });
  const week = form.values;
  // The fields are locked for viewers who may only look, and for everyone while a save is running.
  const isLocked = !hours.canManage || form.busy;
  const days = openDays(week);
  // Times are compared as text, which agrees with the clock as long as hours have two digits:
  // '09:00' to '17:00' passes, '09:00' to '09:00' does not. Hours past midnight, such as 22:00 to
  // 06:00, are refused as well. Closed days are not in `days`, so their times cannot block saving.
  const isInvalid = days.length === 0 || days.some(({ start, end }) => end <= start);

  // Without `preventDefault` the browser would submit the form itself and load the page anew.
  function submit(event: FormEvent) {
    event.preventDefault();
    void form.save();
  }

  return (
    <form className="app-form pp-hours-form" onSubmit={submit}>
      <Field label={ta('timezone')}>
        <TimezoneSelect
          label={ta('timezone')}
          value={week.timezone}
          disabled={isLocked}
          onChange={(timezone) => form.change({ timezone })}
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
          {WORKING_HOURS_DAYS.map(([day, label]) => (
            <DayFields
              key={day}
              label={ta(label)}
              hours={week[day]}
              disabled={isLocked}
              onChange={(changes) => form.change({ [day]: { ...week[day], ...changes } })}
            />
          ))}
        </tbody>
      </table>
      {isInvalid ? (
        <InlineError error={{ message: ta('hoursInvalid') }} />
      ) : (
        <FormProblem form={form} />
      )}
      {hours.canManage ? (
        <PrimaryButton type="submit" disabled={form.busy || isInvalid}>
          {form.busy ? ta('saving') : ta(form.isSaved ? 'saved' : 'save')}
        </PrimaryButton>
      ) : (
        <p className="app-note">{ta('readOnly')}</p>
      )}
    </form>
  );
}

interface DayFieldsProps {
  label: string;
  hours: DayHours;
  disabled: boolean;
  /**
   * Carries only what changed. The form lays it over the day's other values, so a new start leaves
   * the end and the open state as they were.
   */
  onChange(changes: Partial<DayHours>): void;
}

function DayFields({ label, hours, disabled, onChange }: DayFieldsProps) {
  const { ta } = useAdminText();
  // A plain function and not a component: a component defined in here would be a new type on each
  // render, and React would mount the select anew. `end` names the property to edit, which may be
  // 'start' too.
  const time = (end: 'start' | 'end', word: 'from' | 'to') => (
    <TimeSelect
      label={`${label} ${ta(word)}`}
      value={hours[end]}
      disabled={disabled}
      onChange={(value) => onChange({ [end]: value })}
    />
  );
  return (
    <tr>
      <th scope="row">
        <CheckField
          label={label}
          checked={hours.isOpen}
          disabled={disabled}
          onChange={(isOpen) => onChange({ isOpen })}
        />
      </th>
      <td>{hours.isOpen ? time('start', 'from') : ta('closed')}</td>
      <td>{hours.isOpen ? time('end', 'to') : '—'}</td>
    </tr>
  );
}

/**
 * `flatMap` lets a closed day vanish, since its [] adds nothing. With only Monday and Friday open
 * the result is two slots, Monday first.
 */
function openDays(week: Week): ScheduleSlot[] {
  return WORKING_HOURS_DAYS.flatMap(([day]) => {
    const { isOpen, start, end } = week[day];
    return isOpen ? { day, start, end } : [];
  });
}

/**
 * Gives every day in `WEEKDAYS` an entry, so the form never meets a missing one. Days without a
 * saved slot get 09:00 to 17:00, ready for when they are opened.
 */
function weekOf({ timezone, days, scheduleId }: CompanyWorkingHours): Week {
  const hoursOn = (day: Weekday): DayHours => {
    const saved = days.find((slot) => slot.day === day);
    // Once a schedule is saved, a day is open exactly when it has a slot. Before that, Monday to
    // Friday are suggested as open and the weekend as closed.
    const isOpen = scheduleId ? saved !== undefined : day !== 'sat' && day !== 'sun';
    return { isOpen, start: saved?.start ?? '09:00', end: saved?.end ?? '17:00' };
  };
  // `Object.fromEntries` loses the key names in its type, hence the cast below, which holds only
  // while `WEEKDAYS` lists every `Weekday`.
  const week = Object.fromEntries(WEEKDAYS.map((day) => [day, hoursOn(day)]));
  return { timezone, ...(week as Record<Weekday, DayHours>) };
}
