import { useMemo, useState } from 'react';
import { useBookingsText } from '#business/bookings/booking-texts.ts';
import { useBookingsApi } from '#business/bookings/bookings-api.ts';
import { submitting } from '#business/bookings/parts/booking-fields.tsx';
import { useBookingsRunner } from '#business/bookings/parts/use-bookings-runner.ts';
import type { AvailabilityView } from '#contracts/bookings/bookings.ts';
import { addDays, WEEKDAYS } from '#contracts/calendar-days.ts';
import { supportTimeZones } from '#contracts/time-zones.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { isolateText } from '#rules/texts/bidi.ts';
import { formatWorkDate } from '#rules/texts/work-formats.ts';
import { BookingIntervalEditor } from './interval-editor.tsx';
import { copyWeek, isValidInterval } from './interval-rules.ts';

const A_SUNDAY = '2023-01-01';

interface WeeklyEditorProps {
  view: AvailabilityView;
  /** None for the viewer. */
  target: string | undefined;
  canEdit: boolean;
  onSaved(): void;
}

export function WeeklyAvailabilityEditor({ view, target, canEdit, onSaved }: WeeklyEditorProps) {
  const { b, language } = useBookingsText();
  const api = useBookingsApi();
  const { run, clear, busy, error, notice } = useBookingsRunner();
  const [week, setWeek] = useEditedWeek(view);
  const { timezone, weekly } = week;
  const zones = useMemo(
    () =>
      [...new Set([view.timezone, ...supportTimeZones()])].map((zone) => ({
        value: zone,
        label: zone.replaceAll('_', ' '),
      })),
    [view.timezone],
  );
  const isValid = Object.values(weekly).flat().every(isValidInterval);
  const save = () =>
    isValid && run(() => api.saveAvailability(week, target), { notice: 'saved', onDone: onSaved });

  function change(changes: Partial<typeof week>) {
    if (notice) clear();
    setWeek({ ...week, ...changes });
  }

  return (
    <Card
      className="bk-week"
      title={b('weeklyHours')}
      action={
        <Select
          size="sm"
          label={b('timezone')}
          disabled={!canEdit}
          options={zones}
          value={timezone}
          onChange={(zone) => change({ timezone: zone })}
        />
      }
    >
      <form className="bk-stack" onSubmit={submitting(save)}>
        {view.inherited && (
          <Callout>
            {target ? b('inheritedOther', { name: isolateText(view.name) }) : b('inherited')}
          </Callout>
        )}
        <div>
          {WEEKDAYS.map((day, index) => (
            <DayHours
              key={day}
              label={formatWorkDate(addDays(A_SUNDAY, index), language, { weekday: 'long' })}
              disabled={!canEdit}
              value={weekly[day]}
              onChange={(intervals) => change({ weekly: { ...weekly, [day]: intervals } })}
            />
          ))}
        </div>
        <InlineError error={error} />
        {notice && (
          <p className="app-note" role="status">
            {b('hoursSaved')}
          </p>
        )}
        {canEdit && (
          <div className="bk-row bk-week-foot">
            <SecondaryButton
              disabled={busy || view.inherited}
              title={view.inherited ? b('alreadyCompanyHours') : undefined}
              onClick={() => run(() => api.resetAvailability(target), { onDone: onSaved })}
            >
              {b('useCompanyHours')}
            </SecondaryButton>
            <PrimaryButton type="submit" disabled={busy || !isValid}>
              {b('saveHours')}
            </PrimaryButton>
          </div>
        )}
      </form>
    </Card>
  );
}

/** Starts afresh when other hours arrive. The same hours, loaded again, leave the edits alone. */
function useEditedWeek({ timezone, weekly, inherited }: AvailabilityView) {
  const stored = { timezone, weekly: copyWeek(weekly) };
  const over = JSON.stringify([stored, inherited]);
  const [edited, setEdited] = useState({ over, week: stored });
  if (edited.over !== over) setEdited({ over, week: stored });
  return [edited.week, (week: typeof stored) => setEdited({ over, week })] as const;
}

function DayHours(day: Parameters<typeof BookingIntervalEditor>[0]) {
  const { b } = useBookingsText();
  const isOn = day.value.length > 0;
  return (
    <fieldset className="bk-weekday" aria-label={day.label}>
      <Toggle
        label={day.label}
        hint={!isOn && b('dayOff')}
        checked={isOn}
        disabled={day.disabled}
        onChange={(works) => day.onChange(works ? [['09:00', '17:00']] : [])}
      />
      {isOn && <BookingIntervalEditor {...day} />}
    </fieldset>
  );
}
