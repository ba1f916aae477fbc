/*
 * Shows the rules of a schedule as a read-only list of weekdays, each with its time slots or a
 * day-off text.
 */
import type { ScheduleRules } from '#contracts/people/work-schedules.ts';
import { useWeekdayName } from '#core/texts/use-weekday-name.ts';
import { useAttendanceText } from '#people/hr/attendance-texts.ts';
import { rulesToWeek, SCHEDULE_WEEK_DAYS } from '#rules/people/schedule-rules.ts';
import './week-view.css';

export function WeekView({ rules }: { rules: ScheduleRules }) {
  const { a } = useAttendanceText();
  const weekdayName = useWeekdayName();
  // A day with no slots is marked with data-off. On a working day the value has to be undefined,
  // since React would write false out as an attribute and a selector for data-off would match it.
  const week = rulesToWeek(rules);
  return (
    <ul className="hr-week-view">
      {SCHEDULE_WEEK_DAYS.map((day) => (
        <li key={day} data-off={week[day].length === 0 || undefined}>
          <b>{weekdayName(day)}</b>
          <span>
            {week[day].map(({ start, end }) => (
              <bdi key={start} dir="ltr">{`${start}–${end}`}</bdi>
            ))}
            {week[day].length === 0 && a('dayOff')}
          </span>
        </li>
      ))}
    </ul>
  );
}
