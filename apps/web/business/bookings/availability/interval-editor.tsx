/*
 * Edits the working intervals of one day as rows of two time selects, with buttons to remove a row
 * or add one. It holds no state: each change hands a new list to the parent, and the given one is
 * left untouched. Invalid rows are passed on too and only marked here, so whoever saves has to
 * check them.
 */
import { Plus, X } from 'lucide-react';
import { useBookingsText } from '#business/bookings/booking-texts.ts';
import { type HoursInterval, MAX_INTERVALS_A_DAY } from '#contracts/weekly-hours.ts';
import { TimeSelect } from '#core/kit/dates/date-fields.tsx';
import { Button, IconButton } from '#core/kit/overlay/buttons.tsx';
import { fromPickerEnd, isValidInterval, nextInterval, toPickerEnd } from './interval-rules.ts';

interface BookingIntervalEditorProps {
  value: readonly HoursInterval[];
  onChange(intervals: HoursInterval[]): void;
  disabled?: boolean;
  /** The day's name. */
  label: string;
}

export function BookingIntervalEditor({
  value,
  onChange,
  disabled = false,
  label,
}: BookingIntervalEditorProps) {
  const { b } = useBookingsText();
  const last = value.at(-1);
  // Falsy for an empty list, a full one, or a day with no full hour left, and the add button is
  // then missing. After 17:00 it suggests 18:00 to 20:00, after 22:15 it is 23:00 to 24:00, and
  // after 23:00 nothing.
  const next = last && value.length < MAX_INTERVALS_A_DAY && nextInterval(last[1]);
  return (
    <div className="bk-intervals">
      {value.map(([start, end], index) => {
        // Intervals have no id, so the position, counted from 1, serves as the row's key and in
        // its labels.
        const place = { day: label, n: index + 1 };
        // Works on the stored form, where midnight as an end is 24:00 and so sorts after every
        // start; the picker's 00:00 would fail.
        const isValid = isValidInterval([start, end]);
        return (
          <div key={place.n} className="bk-row" data-invalid={!isValid || undefined}>
            <TimeSelect
              label={b('intervalFrom', place)}
              step={5}
              disabled={disabled}
              value={start}
              onChange={(time) => onChange(value.with(index, [time, end]))}
            />
            –
            <TimeSelect
              label={b('intervalTo', place)}
              step={5}
              disabled={disabled}
              value={toPickerEnd(end)}
              onChange={(time) => onChange(value.with(index, [start, fromPickerEnd(time)]))}
            />
            {!disabled && (
              <IconButton
                size="sm"
                label={b('removeInterval', place)}
                icon={<X />}
                onClick={() => onChange(value.toSpliced(index, 1))}
              />
            )}
            {!isValid && (
              <span className="bk-problem" role="alert">
                {b('errInterval')}
              </span>
            )}
          </div>
        );
      })}
      {next && !disabled && (
        <Button size="sm" icon={<Plus />} onClick={() => onChange([...value, next])}>
          {b('addInterval')}
        </Button>
      )}
    </div>
  );
}
