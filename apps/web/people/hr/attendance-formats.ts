import { addDays, type Weekday, weekdayOf } from '#contracts/calendar-days.ts';
import type { MyAttendance } from '#contracts/people/attendance.ts';
import type { ScheduleRules } from '#contracts/people/work-schedules.ts';
import {
  DEFAULT_HOURS_PER_DAY,
  DEFAULT_HOURS_PER_WEEK,
  rulesToWeek,
  type Slot,
  workingDaysOf,
} from '#rules/people/schedule-rules.ts';
import { useAttendanceText } from './attendance-texts.ts';

const NOTHING = '—';

export function useAttendanceFormat() {
  const locale = useAttendanceText().language === 'ar' ? 'ar-u-nu-latn' : 'en-GB';
  const ofDay = (day: string, options: Intl.DateTimeFormatOptions) =>
    new Date(day).toLocaleDateString(locale, { ...options, timeZone: 'UTC' });
  return {
    /** Without a zone, in the device's. */
    time: (timestamp: string | null, timeZone?: string) =>
      timestamp
        ? new Date(timestamp).toLocaleTimeString(locale, {
            hour: '2-digit',
            minute: '2-digit',
            hourCycle: 'h23', // as the schedules beside it are written
            timeZone,
          })
        : NOTHING,
    day: (day: string) => ofDay(day, { weekday: 'short', day: 'numeric', month: 'short' }),
    longDay: (day: string) =>
      ofDay(day, { weekday: 'short', day: 'numeric', month: 'long', year: 'numeric' }),
    month: (month: string) => ofDay(`${month}-01`, { month: 'long', year: 'numeric' }),
    hours: (minutes: number) => (minutes / 60).toFixed(minutes % 60 === 0 ? 0 : 1),
  };
}

/** The month itself and those before it, newest first. */
export function recentMonths(month: string, count = 6): string[] {
  if (count === 0) return [];
  return [month, ...recentMonths(addDays(`${month}-01`, -1).slice(0, 7), count - 1)];
}

/** Saturday to Friday. */
export function weekAround(today: string): string[] {
  const saturday = addDays(today, -((weekdayOf(today) + 1) % 7));
  return Array.from({ length: 7 }, (_, index) => addDays(saturday, index));
}

export function scheduleSummary(
  rules: ScheduleRules,
  a: ReturnType<typeof useAttendanceText>['a'],
  weekdayName: (day: Weekday) => string,
): string {
  const week = rulesToWeek(rules);
  const days = workingDaysOf(week);
  const names = days.map(weekdayName).join('، ');
  if (rules.kind === 'flexible_daily') {
    return `${names} · ${a('flexibleHours', { n: rules.hoursPerDay ?? DEFAULT_HOURS_PER_DAY })}`;
  }
  if (rules.kind === 'flexible_weekly') {
    return `${names} · ${a('flexibleWeek', { n: rules.hoursPerWeek ?? DEFAULT_HOURS_PER_WEEK })}`;
  }
  const [hours, ...others] = new Set(days.map((day) => hoursText(week[day])));
  if (!hours) return NOTHING;
  return `${names} · ${others.length > 0 ? '…' : hours}`;
}

/** Isolated left to right, or Arabic around it would swap start and end. */
function hoursText(slots: readonly Slot[]): string {
  return `\u2066${slots.map(({ start, end }) => `${start}–${end}`).join(' + ')}\u2069`;
}

/** Who comes before their hours, or back before a break is over, is recorded from then on. */
export function comingStart({
  days,
  recorded = [],
  today,
}: Pick<MyAttendance, 'days' | 'recorded' | 'today'>): string | undefined {
  const day = days.find(({ date }) => date === today);
  const stint = recorded.find(({ date }) => date === today)?.stints.at(-1);
  if (!day || !stint || day.open) return undefined;
  // The day itself tells only of what has begun.
  const isToCome = !day.lastOut || Date.parse(day.lastOut) < stint.from;
  return isToCome ? new Date(stint.from).toISOString() : undefined;
}
