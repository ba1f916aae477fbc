/*
 * Lets a person ask for other start and end times on one day, and shows beforehand what that day
 * would then read. The form is the one source for both the preview and the request.
 * `timesAfterwards` applies the correction to the recorded stints and writes the outcome as text.
 * The dialog runs it with and without `wholeDay` and offers that choice if the two texts differ.
 */
import { useState } from 'react';
import { addDays } from '#contracts/calendar-days.ts';
import type { MyAttendance } from '#contracts/people/attendance.ts';
import type { NewCorrection } from '#contracts/people/hr-calls.ts';
import { MAX_HR_NOTE_LENGTH, MIN_CORRECTION_REASON_LENGTH } from '#contracts/people/hr-limits.ts';
import { deviceTimeZone, isoToZonedLocal, zonedLocalToIso } from '#contracts/time-zones.ts';
import { useAction } from '#core/async/use-action.ts';
import { DateSelect, TimeSelect } from '#core/kit/dates/date-fields.tsx';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { describeAttendanceError, useAttendanceText } from '#people/hr/attendance-texts.ts';
import { hrApi } from '#people/hr/hr-api.ts';
import { correctedStints } from '#rules/people/corrected-stints.ts';
import { DEFAULT_SLOT } from '#rules/people/schedule-rules.ts';
import { zoneName } from '#rules/texts/formats.ts';

interface CorrectionDialogProps {
  mine: MyAttendance;
  onClose(): void;
  onChanged(): void;
}

export function CorrectionDialog({ mine, onClose, onChanged }: CorrectionDialogProps) {
  const { today, policy, recorded = [], decidesAlone } = mine;
  const { a } = useAttendanceText();
  const api = hrApi(useWorkspace().organizationId);
  const { run, busy, error } = useAction({ describe: describeAttendanceError });
  const [form, setForm] = useState<NewCorrection>({
    workDate: today,
    checkIn: DEFAULT_SLOT.start,
    checkOut: DEFAULT_SLOT.end,
    reason: '',
  });
  // Undefined when nothing is recorded for the chosen date; both previews are then undefined too,
  // so they are equal and nothing is asked.
  const day = recorded.find(({ date }) => date === form.workDate);
  const [alone, besides] = [true, false].map(
    (wholeDay) => day && timesAfterwards(day, { ...form, wholeDay }),
  );
  // Asked only where the answer changes the day.
  const isAsked = alone !== besides;
  // A tick can outlive the day it was made for: ticked on one day, it stays in the form when
  // another date is picked. Where the question is not asked it is therefore left out of the
  // request.
  const correction = { ...form, wholeDay: (isAsked && form.wholeDay) || undefined };
  // The zone recorded with the day goes first, as the schedule may be in another one by now.
  const zone = day?.timezone ?? mine.schedule.timezone;
  // Gives the instant of the chosen start, so that zones are compared by their effect on that date
  // and not by name. 09:00 in two zones that are both three hours ahead of UTC is 06:00 UTC in
  // each, and no note appears.
  const startIn = (timezone: string) =>
    zonedLocalToIso(`${form.workDate}T${form.checkIn}`, timezone);
  // `wholeDay` is left out because these fields pass strings, while that one is a boolean with its
  // own handler.
  const bind = (field: Exclude<keyof NewCorrection, 'wholeDay'>) => ({
    value: form[field],
    onChange: (value: string) => setForm({ ...form, [field]: value }),
  });

  return (
    <ConfirmDialog
      title={a('correction')}
      lead={a(decidesAlone ? 'countsAtOnce' : 'correctionLead')}
      confirm={a('send')}
      disabled={!form.workDate}
      busy={busy}
      error={error}
      onConfirm={() =>
        run(() => api.requestCorrection(correction).finally(onChanged), { onDone: onClose })
      }
      onClose={onClose}
    >
      <Field label={a('workDate')}>
        <DateSelect
          label={a('workDate')}
          min={addDays(today, -policy.correctionDays)}
          max={today}
          {...bind('workDate')}
        />
      </Field>
      <div className="hr-pair" style={{ '--least': '6rem' }}>
        {(['checkIn', 'checkOut'] as const).map((field) => (
          <Field key={field} label={a(field)}>
            <TimeSelect size="md" label={a(field)} {...bind(field)} />
          </Field>
        ))}
      </div>
      {startIn(zone) !== startIn(deviceTimeZone()) && (
        <p className="app-note">{a('timesInZone', { zone: zoneName(zone) })}</p>
      )}
      {day && (
        <div>
          {isAsked && (
            <CheckField
              label={a('wholeDay')}
              checked={form.wholeDay === true}
              onChange={(wholeDay) => setForm({ ...form, wholeDay })}
            />
          )}
          {form.checkIn < form.checkOut && (
            <small className="app-note" role="status">
              {a('dayAfterwards', { times: timesAfterwards(day, correction) })}
            </small>
          )}
        </div>
      )}
      <Field label={a('reason')}>
        <TextArea
          required
          minLength={MIN_CORRECTION_REASON_LENGTH}
          maxLength={MAX_HR_NOTE_LENGTH}
          {...bind('reason')}
        />
      </Field>
    </ConfirmDialog>
  );
}

/**
 * The list may be absent, so that is ruled out before its element type is taken.
 */
type RecordedDay = NonNullable<MyAttendance['recorded']>[number];

/** As it would stand in the record. */
function timesAfterwards({ date, timezone, stints }: RecordedDay, correction: NewCorrection) {
  const at = (time: string) => Date.parse(zonedLocalToIso(`${date}T${time}`, timezone) ?? '');
  const { checkIn, checkOut, wholeDay } = correction;
  const asked = { from: at(checkIn), to: at(checkOut), askedAt: Date.now(), wholeDay };
  // Drops the date and the "T", eleven characters: 2026-06-09T13:00 becomes 13:00.
  const wallTime = (ms: number) => isoToZonedLocal(new Date(ms).toISOString(), timezone).slice(11);
  const stretches = correctedStints(stints, asked).map(
    ({ from, to }) => `${wallTime(from)}–${wallTime(to)}`,
  );
  // Isolated left to right, so that Arabic around it does not swap the times. The dialog compares
  // these texts, so a difference must be visible in hours and minutes to count.
  return `\u2066${stretches.join(' + ')}\u2069`;
}
