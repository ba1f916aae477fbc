/*
 * Edits the time slots of a week, one row per day, without any state of its own. The week comes in
 * from the caller, and each edit goes back out as a new week object: Slots builds a new list for
 * its day, DayRow passes it up, and WeekEditor puts it into a copy of the week. A day is a working
 * day exactly when its list has a slot, so there is no separate flag to keep in step.
 */
import { Copy, Plus, X } from 'lucide-react';
import { MAX_SLOTS_PER_DAY } from '#contracts/people/hr-limits.ts';
import { TimeSelect } from '#core/kit/dates/date-fields.tsx';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { useWeekdayName } from '#core/texts/use-weekday-name.ts';
import { useAttendanceText } from '#people/hr/attendance-texts.ts';
import {
  copyToWorkingDays,
  DEFAULT_SLOT,
  SCHEDULE_WEEK_DAYS,
  type Slot,
  type Week,
  withSlotAdded,
} from '#rules/people/schedule-rules.ts';
import './week-editor.css';

/**
 * Only the edited day is replaced and other properties of the given object are carried along.
 * Copying is handled here and not in the row, because it changes more than one day.
 */
export function WeekEditor({ week, onChange }: { week: Week; onChange(week: Week): void }) {
  const { a } = useAttendanceText();
  const weekdayName = useWeekdayName();
  return (
    <fieldset className="hr-week-editor">
      <legend>{a('workDays')}</legend>
      {SCHEDULE_WEEK_DAYS.map((day) => (
        <DayRow
          key={day}
          name={weekdayName(day)}
          slots={week[day]}
          onChange={(slots) => onChange({ ...week, [day]: slots })}
          onCopy={() => onChange(copyToWorkingDays(week, day))}
        />
      ))}
    </fieldset>
  );
}

interface DayProps {
  name: string;
  /**
   * An empty list is a day off.
   */
  slots: readonly Slot[];
  onChange(slots: readonly Slot[]): void;
}

/**
 * The day's own props stay together in one object so that they can be passed on to Slots whole,
 * while onCopy is for the row alone.
 */
function DayRow({ onCopy, ...day }: DayProps & { onCopy(): void }) {
  const { a } = useAttendanceText();
  const { name, slots, onChange } = day;
  // Unticking the day empties its list, so the typed times are dropped. Ticking it again starts
  // with the single DEFAULT_SLOT. The add button disappears once the day has MAX_SLOTS_PER_DAY
  // slots.
  const isWorking = slots.length > 0;
  return (
    <div className="hr-day-row">
      <CheckField
        label={name}
        checked={isWorking}
        onChange={(checked) => onChange(checked ? [DEFAULT_SLOT] : [])}
      />
      {isWorking ? <Slots {...day} /> : <span className="app-lead">{a('dayOff')}</span>}
      {isWorking && (
        <div className="hr-day-tools">
          {slots.length < MAX_SLOTS_PER_DAY && (
            <IconButton
              size="sm"
              label={`${a('addSlot')} · ${name}`}
              icon={<Plus />}
              onClick={() => onChange(withSlotAdded(slots))}
            />
          )}
          <IconButton
            size="sm"
            label={`${a('copyToAll')} · ${name}`}
            icon={<Copy />}
            onClick={onCopy}
          />
        </div>
      )}
    </div>
  );
}

/**
 * Both with and toSpliced return a new array, so the caller's readonly list stays as it was.
 * Changing the end of the second of two slots replaces index 1 and keeps its start. A lone slot
 * has no remove button, because emptying the day is the checkbox's job.
 */
function Slots({ name, slots, onChange }: DayProps) {
  const { a } = useAttendanceText();
  return (
    <div className="hr-slots">
      {slots.map((slot, index) => (
        <span key={index}>
          <TimeSelect
            label={`${name} ${a('checkIn')} ${index + 1}`}
            value={slot.start}
            onChange={(start) => onChange(slots.with(index, { ...slot, start }))}
          />
          –
          <TimeSelect
            label={`${name} ${a('checkOut')} ${index + 1}`}
            value={slot.end}
            onChange={(end) => onChange(slots.with(index, { ...slot, end }))}
          />
          {slots.length > 1 && (
            <IconButton
              size="sm"
              label={`${a('removeSlot')} ${name} ${index + 1}`}
              icon={<X />}
              onClick={() => onChange(slots.toSpliced(index, 1))}
            />
          )}
        </span>
      ))}
    </div>
  );
}
