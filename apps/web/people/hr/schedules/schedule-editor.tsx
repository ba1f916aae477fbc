/*
 * Edits one work schedule in a dialog: the company week, another existing schedule, or a new one.
 * The form holds a flat copy of the rules, with each weekday as a field beside the name, timezone,
 * kind and hours. Opening spreads the saved rules into that shape through rulesToWeek, and saving
 * folds them back through weekToDays. The chosen kind decides which hours field is shown, checked
 * and sent. WeekEditor changes the days through the same change function as the other inputs.
 */
import { MAX_SCHEDULE_NAME_LENGTH } from '#contracts/people/hr-limits.ts';
import {
  SCHEDULE_KINDS,
  type ScheduleKind,
  type SchedulesView,
  type WorkSchedule,
} from '#contracts/people/work-schedules.ts';
import { TimezoneSelect } from '#core/kit/dates/timezone-select.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { findAdded } from '#core/kit/forms/new-record.ts';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { describeAttendanceError, useAttendanceText } from '#people/hr/attendance-texts.ts';
import { hrApi } from '#people/hr/hr-api.ts';
import {
  DEFAULT_HOURS_PER_DAY,
  DEFAULT_HOURS_PER_WEEK,
  hasBadSlots,
  rulesToWeek,
  type Week,
  weekToDays,
} from '#rules/people/schedule-rules.ts';
import { WeekEditor } from './week-editor.tsx';

/**
 * Names the hours value that goes with a kind, and the range its input takes. Null means the kind
 * has none: no input is shown, nothing is demanded before saving and no hours are sent. The top of
 * 168 is 7 × 24, a whole week.
 */
const HOURS_FIELDS = {
  fixed: null,
  flexible_daily: { field: 'hoursPerDay', min: 0.5, max: 24 },
  flexible_weekly: { field: 'hoursPerWeek', min: 1, max: 168 },
} as const;

/** Each day is a field of its own, so that saving one leaves a colleague's others alone. */
interface ScheduleForm extends Week {
  name: string;
  timezone: string;
  kind: ScheduleKind;
  /**
   * Null means that no number is given. It holds up saving only while the chosen kind uses this
   * field.
   */
  hoursPerDay: number | null;
  hoursPerWeek: number | null;
}

interface ScheduleEditorProps {
  /**
   * Absent for a new schedule and for a company week that was not saved before.
   */
  schedule?: WorkSchedule;
  /** It edits the company week, which may never have been saved. */
  companyDefault?: boolean;
  /** What was loaded with it. */
  view: SchedulesView;
  reload(): void;
  onClose(): void;
}

export function ScheduleEditor(props: ScheduleEditorProps) {
  const { schedule, companyDefault, view, reload, onClose } = props;
  const { a } = useAttendanceText();
  const api = hrApi(useWorkspace().organizationId);
  // What a schedule lacks is filled from the view's timezone and the default hours. The version is
  // the schedule's own if there is one, undefined for a company week not yet saved, and 0 for a
  // new schedule. The keptAs key keeps the company week, each schedule id and "new" apart.
  const form = useVersionedForm<ScheduleForm, Promise<unknown>, number | undefined>({
    values: {
      name: schedule?.name ?? (companyDefault ? a('companySchedule') : ''),
      timezone: schedule?.timezone ?? view.timezone,
      kind: schedule?.rules.kind ?? 'fixed',
      hoursPerDay: schedule?.rules.hoursPerDay ?? DEFAULT_HOURS_PER_DAY,
      hoursPerWeek: schedule?.rules.hoursPerWeek ?? DEFAULT_HOURS_PER_WEEK,
      ...rulesToWeek(schedule?.rules),
    },
    version: schedule || companyDefault ? schedule?.version : 0,
    keptAs: `schedule/${companyDefault ? 'company' : (schedule?.id ?? 'new')}`,
    loaded: view,
    // The id falls back to that of the opened schedule, but a caller can name another record. With
    // neither, saveSchedule gets null.
    save(values, version, id = schedule?.id) {
      const { name, timezone, kind } = values;
      const hours = HOURS_FIELDS[kind];
      const days = weekToDays(values);
      // Spreading a null adds nothing, so a fixed week is sent with its kind and days alone. With
      // flexible_daily and 7.5 typed, the rules also carry hoursPerDay 7.5, while hoursPerWeek
      // stays behind in the form. The companyDefault flag is true only when the company week has
      // no record yet, and undefined in every other case.
      const draft = {
        name: name.trim(),
        timezone,
        rules: { kind, days, ...(hours && { [hours.field]: values[hours.field] }) },
        companyDefault: companyDefault && !schedule ? true : undefined,
      };
      return api.saveSchedule(id ?? null, draft, { version });
    },
    findMade: findAdded(view.schedules, async () => (await api.schedules()).schedules),
    reload,
    describe: describeAttendanceError,
  });
  const { values, change } = form;
  // Follows the kind now selected, not the saved one, so the hours input changes as soon as the
  // kind does.
  const hours = HOURS_FIELDS[values.kind];
  // A week without a single working day counts as invalid, just like one with bad slots. Both
  // block saving and show the same error, but the night shift hint appears only for bad slots.
  const isWeekInvalid = hasBadSlots(values) || weekToDays(values).length === 0;

  // The hours field is keyed by its name, so going from daily to weekly hours mounts a new input
  // instead of reusing the old one's state. WeekEditor hands back everything it was given with its
  // days replaced, which is why change can be its handler directly.
  return (
    <RecordDialog
      size="lg"
      title={a(companyDefault ? 'companySchedule' : schedule ? 'editSchedule' : 'newSchedule')}
      lead={a('weekEditorLead')}
      confirm={a('save')}
      disabled={isWeekInvalid || (hours !== null && values[hours.field] === null)}
      form={form}
      onClose={onClose}
    >
      {!companyDefault && (
        <Field label={a('name')}>
          <TextInput
            required
            maxLength={MAX_SCHEDULE_NAME_LENGTH}
            value={values.name}
            onChange={(name) => change({ name })}
            data-autofocus
          />
        </Field>
      )}
      <div className="hr-pair">
        <Field label={a('timezone')}>
          <TimezoneSelect
            label={a('timezone')}
            value={values.timezone}
            onChange={(timezone) => change({ timezone })}
          />
        </Field>
        <Field label={a('kind')}>
          <Select
            label={a('kind')}
            options={SCHEDULE_KINDS.map((value) => ({ value, label: a(`kind_${value}`) }))}
            value={values.kind}
            onChange={(kind) => change({ kind })}
          />
        </Field>
        {hours && (
          <Field key={hours.field} label={a(hours.field)}>
            <NumberInput
              decimal
              required
              min={hours.min}
              max={hours.max}
              value={values[hours.field]}
              onChange={(typed) => change({ [hours.field]: toHalfHours(typed) })}
            />
          </Field>
        )}
      </div>
      <WeekEditor week={values} onChange={change} />
      {isWeekInvalid && <InlineError error={{ message: a('slotsInvalid') }} />}
      {hasBadSlots(values) && <p className="app-note">{a('nightShiftHint')}</p>}
    </RecordDialog>
  );
}

/**
 * Doubling, rounding and halving gives the nearest half hour: 7.3 becomes 14.6, then 15, then 7.5,
 * while 7.2 ends at 7. A tie goes up, so 7.25 gives 7.5.
 */
function toHalfHours(hours: number): number {
  return Math.round(hours * 2) / 2;
}
