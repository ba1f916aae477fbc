/*
 * Edits a set of business hours in a drawer: name, time zone, weekly intervals and closed dates.
 * The API nests the week under schedule, while the form keeps each weekday as a top-level field,
 * so values are flattened on the way in and gathered and sorted again on the way out. Checks run
 * per day, and the weekly editor reports its changes as patches to the same form values.
 */
import { useState } from 'react';
import { WEEKDAYS } from '#contracts/calendar-days.ts';
import type { BusinessHours } from '#contracts/support/desk-setup.ts';
import type { HoursValues } from '#contracts/support/setup-calls.ts';
import { deviceTimeZone, supportTimeZones } from '#contracts/time-zones.ts';
import {
  checkIntervals,
  type HoursInterval,
  sortSchedule,
  wholeWeek,
} from '#contracts/weekly-hours.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { SettingsField, TextField } from '#support/settings/kit/fields.tsx';
import type { Problem } from '#support/settings/kit/lines.tsx';
import { NameField } from '#support/settings/kit/records/name-fields.tsx';
import { RecordDrawer } from '#support/settings/kit/records/record-drawer.tsx';
import {
  type RecordFormProps,
  startingValues,
  useRecordForm,
} from '#support/settings/kit/records/use-record-form.ts';
import { useFieldProblems } from '#support/settings/kit/use-field-problems.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { ClosedDates } from './closed-dates.tsx';
import { presetSunThu, zoneChoices } from './schedule-rules.ts';
import { WeeklySchedule } from './weekly-schedule.tsx';

export function BusinessHoursForm(props: RecordFormProps<BusinessHours>) {
  const { sa } = useSupportAdminText();
  const { required } = useFieldProblems();
  // Passed as an initializer, so the zone list is built on the first render and the same array
  // serves the defaults, the check and the select.
  const [zones] = useState(supportTimeZones);
  // The device's zone is used only when the membership has none.
  const { timezone = deviceTimeZone() } = useWorkspace().membership;
  // Gives the translated problem of one day's intervals, or the empty result of checkIntervals
  // when they are fine.
  const problemIn = (intervals: readonly HoursInterval[]) => {
    const problem = checkIntervals(intervals);
    return problem && sa(`interval_${problem}`);
  };
  const form = useRecordForm(props, {
    calls: useSupportApi().businessHours,
    initial: valuesOf(startingValues(newHours(zones, timezone), props.record)),
    // The rest object still contains closedDates, but only the weekdays are read from it. Each
    // day's problem is stored under that day's own key, next to name and timezone, so it lines up
    // with the form's fields.
    problemsOf: ({ name, timezone, ...days }) => ({
      name: required(name),
      timezone: !zones.includes(timezone) && sa('unknownTimezone'),
      ...Object.fromEntries(WEEKDAYS.map((day) => [day, problemIn(days[day])])),
    }),
    // What remains after taking out name, timezone and closedDates is the week. A further form
    // field that is not a day has to be taken out here as well, or it would end up inside
    // schedule.
    bodyOf: ({ name, timezone, closedDates, ...schedule }): HoursValues => ({
      name: name.trim(),
      timezone,
      closedDates,
      schedule: sortSchedule(schedule),
    }),
  });
  const { values, field, change } = form;
  return (
    <RecordDrawer size="lg" title={sa(props.record ? 'editHours' : 'newHours')} form={form}>
      <NameField placeholder={sa('hoursNamePlaceholder')} {...field('name')} />
      <ZoneFields zones={zones} {...field('timezone')} />
      <WeeklySchedule schedule={values} onChange={change} />
      <ClosedDates dates={values.closedDates} onChange={(closedDates) => change({ closedDates })} />
    </RecordDrawer>
  );
}

/** Each day is a field of its own, so that saving one leaves a colleague's others alone. */
function valuesOf({ schedule, ...others }: HoursValues) {
  return { ...others, ...wholeWeek(schedule) };
}

function newHours(zones: readonly string[], companyZone: string): HoursValues {
  // A company zone that is not among the offered ones would fail the form's own check, so new
  // hours start with UTC instead.
  const timezone = zones.includes(companyZone) ? companyZone : 'UTC';
  return { name: '', timezone, schedule: presetSunThu(), closedDates: [] };
}

interface ZoneFieldsProps {
  zones: readonly string[];
  value: string;
  onChange(zone: string): void;
  problem: Problem;
}

/**
 * The search text is local to this row and is not part of the form's values: typing narrows the
 * options, and the zone changes only when one is selected.
 */
function ZoneFields({ zones, value, onChange, problem }: ZoneFieldsProps) {
  const { sa } = useSupportAdminText();
  const [search, setSearch] = useState('');
  return (
    <div className="sups-field-row">
      <TextField
        label={sa('findTimezone')}
        type="search"
        dir="ltr"
        placeholder="Asia/Baghdad"
        value={search}
        onChange={setSearch}
        // Enter here would save the form with the zone that was to be replaced.
        onKeyDown={(event) => event.key === 'Enter' && event.preventDefault()}
      />
      <SettingsField label={sa('timezone')} problem={problem}>
        <select
          className="app-select"
          dir="ltr"
          aria-label={sa('timezone')}
          value={value}
          onChange={(event) => onChange(event.target.value)}
        >
          {zoneChoices(zones, search, value).map((zone) => (
            <option key={zone}>{zone}</option>
          ))}
        </select>
      </SettingsField>
    </div>
  );
}
