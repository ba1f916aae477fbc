/*
 * Turns the start and end of a leave into its first and last day and shows them as a range.
 */
import type { LeaveSpan } from '#contracts/people/hr.ts';
import { leaveFirstDay, leaveLastDay } from '#rules/people/first-and-last-day.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { useHrText } from './hr-texts.ts';
import './hr.css';

export function LeaveDates({ leave }: { leave: LeaveSpan }) {
  const { language } = useHrText();
  const shown = (day: string) => (
    <bdi className="hr-unbroken">{formatMediumDate(day, language)}</bdi>
  );
  const [first, last] = [leaveFirstDay(leave.starts_at), leaveLastDay(leave.ends_at)];
  // Compares whole days and not the raw moments, so a leave within one day shows a single date.
  if (first === last) return shown(first);
  return (
    <span>
      {shown(first)} – {shown(last)}
    </span>
  );
}
