import { useState } from 'react';
import type { ScheduleDraft } from '#contracts/people/hr-calls.ts';
import {
  MAX_SCHEDULE_NAME_LENGTH,
  SCHEDULE_KINDS,
  type ScheduleKind,
  type WorkSchedule,
} from '#contracts/people/work-schedules.ts';
import { TimezoneSelect } from '#core/kit/dates/timezone-select.tsx';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useAttendanceText } from '#people/hr/attendance-texts.ts';
import { hrApi } from '#people/hr/hr-api.ts';
import { useAttendanceRunner } from '#people/hr/use-attendance-runner.ts';
import {
  DEFAULT_HOURS_PER_DAY,
  DEFAULT_HOURS_PER_WEEK,
  hasBadSlots,
  rulesToWeek,
  type Week,
  weekToDays,
} from '#rules/people/schedule-rules.ts';
import { WeekEditor } from './week-editor.tsx';

const HOURS_FIELDS = {
  fixed: null,
  flexible_daily: { field: 'hoursPerDay', min: 0.5, max: 24 },
  flexible_weekly: { field: 'hoursPerWeek', min: 1, max: 168 },
} as const;

interface ScheduleForm {
  name: string;
  timezone: string;
  kind: ScheduleKind;
  hoursPerDay: number | null;
  hoursPerWeek: number | null;
  week: Week;
}

interface ScheduleEditorProps {
  schedule?: WorkSchedule;
  /** It edits the company week, which may never have been saved. */
  companyDefault?: boolean;
  fallbackTz: string;
  onClose(): void;
  onSaved(): void;
}

export function ScheduleEditor(props: ScheduleEditorProps) {
  const { schedule, companyDefault, onClose, onSaved } = props;
  const { a } = useAttendanceText();
  const api = hrApi(useWorkspace().organizationId);
  const { run, busy, error } = useAttendanceRunner();
  const [form, setForm] = useState<ScheduleForm>(() => ({
    name: schedule?.name ?? (companyDefault ? a('companySchedule') : ''),
    timezone: schedule?.timezone ?? props.fallbackTz,
    kind: schedule?.rules.kind ?? 'fixed',
    hoursPerDay: schedule?.rules.hoursPerDay ?? DEFAULT_HOURS_PER_DAY,
    hoursPerWeek: schedule?.rules.hoursPerWeek ?? DEFAULT_HOURS_PER_WEEK,
    week: rulesToWeek(schedule?.rules),
  }));
  const change = (changes: Partial<ScheduleForm>) => setForm({ ...form, ...changes });
  const hours = HOURS_FIELDS[form.kind];
  const days = weekToDays(form.week);
  const isWeekInvalid = hasBadSlots(form.week) || days.length === 0;

  function save() {
    const draft: ScheduleDraft = {
      name: form.name.trim(),
      timezone: form.timezone,
      rules: { kind: form.kind, days, ...(hours && { [hours.field]: form[hours.field] }) },
      companyDefault: companyDefault && !schedule ? true : undefined,
    };
    void run(() => api.saveSchedule(schedule?.id ?? null, draft), onSaved);
  }

  return (
    <ConfirmDialog
      size="lg"
      title={a(companyDefault ? 'companySchedule' : schedule ? 'editSchedule' : 'newSchedule')}
      lead={a('weekEditorLead')}
      confirm={a('save')}
      disabled={isWeekInvalid || (hours !== null && form[hours.field] === null)}
      busy={busy}
      error={error}
      onConfirm={save}
      onClose={onClose}
    >
      {!companyDefault && (
        <Field label={a('name')}>
          <TextInput
            required
            maxLength={MAX_SCHEDULE_NAME_LENGTH}
            value={form.name}
            onChange={(name) => change({ name })}
            data-autofocus
          />
        </Field>
      )}
      <div className="hr-pair">
        <Field label={a('timezone')}>
          <TimezoneSelect
            label={a('timezone')}
            value={form.timezone}
            onChange={(timezone) => change({ timezone })}
          />
        </Field>
        <Field label={a('kind')}>
          <Select
            label={a('kind')}
            options={SCHEDULE_KINDS.map((value) => ({ value, label: a(`kind_${value}`) }))}
            value={form.kind}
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
              value={form[hours.field]}
              onChange={(typed) => change({ [hours.field]: typed && toHalfHours(typed) })}
            />
          </Field>
        )}
      </div>
      <WeekEditor week={form.week} onChange={(week) => change({ week })} />
      <InlineError error={isWeekInvalid ? { message: a('slotsInvalid') } : null} />
    </ConfirmDialog>
  );
}

function toHalfHours(hours: number): number {
  return Math.round(hours * 2) / 2;
}
