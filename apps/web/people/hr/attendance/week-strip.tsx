/*
 * Draws the week around a given day as a list, with a status dot and caption for each date. The
 * dates come from weekAround and not from the records, so a date without a record still gets its
 * place.
 */
import type { AttendanceDay } from '#contracts/people/attendance.ts';
import { useWeekdayName } from '#core/texts/use-weekday-name.ts';
import { weekAround } from '#people/hr/attendance-formats.ts';
import { useAttendanceText } from '#people/hr/attendance-texts.ts';
import { weekdayKeyOf } from '#rules/people/schedule-rules.ts';
import { ATTENDANCE_STATUS_TONES } from './status-chip.tsx';
import './week-strip.css';

export function WeekStrip({ today, days }: { today: string; days: readonly AttendanceDay[] }) {
  const { a } = useAttendanceText();
  const shortName = useWeekdayName();
  // Both forms of the weekday name are rendered. The single letter is hidden from screen readers
  // so that the day isn't read out twice.
  const letter = useWeekdayName('narrow');
  return (
    <ol className="hr-week-strip" aria-label={a('thisWeek')}>
      {weekAround(today).map((date) => {
        // Undefined when the date has no record: the caption is then a dash and no dot is drawn.
        const status = days.find((day) => day.date === date)?.status;
        const caption = status ? a(`st_${status}`) : '—';
        return (
          <li
            key={date}
            title={caption}
            aria-current={date === today ? 'date' : undefined}
            data-status={status}
          >
            <span className="hr-strip-name">{shortName(weekdayKeyOf(date))}</span>
            <span className="hr-strip-letter" aria-hidden="true">
              {letter(weekdayKeyOf(date))}
            </span>
            <b>{Number(date.slice(8))}</b>
            <small>
              {status && <i className="vk-dot" data-tone={ATTENDANCE_STATUS_TONES[status]} />}
              <span className="hr-strip-name">{caption}</span>
            </small>
          </li>
        );
      })}
    </ol>
  );
}
