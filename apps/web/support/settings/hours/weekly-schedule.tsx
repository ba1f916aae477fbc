import { Plus, X } from 'lucide-react';
import { WEEKDAYS } from '#contracts/calendar-days.ts';
import {
  checkIntervals,
  type HoursInterval,
  MAX_INTERVALS_A_DAY,
  type WeeklyHours,
  wholeWeek,
} from '#contracts/weekly-hours.ts';
import { TimeSelect } from '#core/kit/dates/date-fields.tsx';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { Button, IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { weekdayName } from '#rules/texts/weekday-name.ts';
import { FieldGroup } from '#support/settings/kit/field-group.tsx';
import { FieldProblem } from '#support/settings/kit/lines.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { EVENING, OFFICE_DAY, presetMonFri, presetSunThu } from './schedule-rules.ts';

const STEP_MINUTES = 5;

export function WeeklySchedule({
  schedule,
  onChange,
}: {
  schedule: WeeklyHours;
  /** Of the days that change. */
  onChange(days: WeeklyHours): void;
}) {
  const { sa, language } = useSupportAdminText();
  return (
    <FieldGroup title={sa('weeklySchedule')}>
      <div className="sups-inline">
        <SecondaryButton size="sm" onClick={() => onChange(wholeWeek(presetSunThu()))}>
          {sa('presetSunThu')}
        </SecondaryButton>
        <SecondaryButton size="sm" onClick={() => onChange(wholeWeek(presetMonFri()))}>
          {sa('presetMonFri')}
        </SecondaryButton>
      </div>
      <div>
        {WEEKDAYS.map((day) => (
          <DayRow
            key={day}
            name={weekdayName(day, language, 'long')}
            intervals={schedule[day] ?? []}
            onChange={(intervals) => onChange({ [day]: intervals })}
          />
        ))}
      </div>
    </FieldGroup>
  );
}

interface DayRowProps {
  name: string;
  intervals: readonly HoursInterval[];
  onChange(intervals: HoursInterval[]): void;
}

function DayRow({ name, intervals, onChange }: DayRowProps) {
  const { sa } = useSupportAdminText();
  const isOpen = intervals.length > 0;
  const problem = checkIntervals(intervals);
  return (
    <div className="sups-day">
      <CheckField
        label={name}
        checked={isOpen}
        onChange={(open) => onChange(open ? [OFFICE_DAY] : [])}
      />
      <div ref={keepFocusInList} className="sups-field">
        {!isOpen && <span className="sups-muted">{sa('closed')}</span>}
        {intervals.map(([from, to], index) => (
          <div key={index} className="sups-interval">
            <TimeSelect
              label={`${name} ${sa('from')}`}
              step={STEP_MINUTES}
              value={from}
              onChange={(time) => onChange(intervals.with(index, [time, to]))}
            />
            –
            <TimeSelect
              label={`${name} ${sa('to')}`}
              step={STEP_MINUTES}
              value={to === '24:00' ? '23:59' : to}
              onChange={(time) => onChange(intervals.with(index, [from, time]))}
            />
            <IconButton
              size="sm"
              label={sa('itemAction', {
                action: sa('removeInterval'),
                name: `${name} ${from}–${to}`,
              })}
              icon={<X />}
              onClick={() => onChange(intervals.toSpliced(index, 1))}
            />
          </div>
        ))}
        <FieldProblem message={problem && sa(`interval_${problem}`)} />
      </div>
      {isOpen && intervals.length < MAX_INTERVALS_A_DAY && (
        <Button
          size="sm"
          icon={<Plus />}
          aria-label={sa('itemAction', { action: sa('addInterval'), name })}
          onClick={() => onChange([...intervals, EVENING])}
        >
          {sa('addInterval')}
        </Button>
      )}
    </div>
  );
}
