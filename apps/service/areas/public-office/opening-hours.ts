import { WEEKDAYS, weekdayOf } from '#contracts/calendar-days.ts';
import { isoToZonedLocal } from '#contracts/time-zones.ts';
import type { OpeningHours } from '#contracts/visitors/public-office.ts';

/** The latest end that can be set stands for midnight. */
const LAST_MINUTE = '23:59';

/** No hours is always open. A window that does not end after its start runs into the next day. */
export function isOpenAt(hours: OpeningHours | null, nowMs: number): boolean {
  if (!hours) return true;
  const local = isoToZonedLocal(new Date(nowMs).toISOString(), hours.timezone);
  const [weekday, time] = [weekdayOf(local.slice(0, 10)), local.slice(11, 16)];
  return hours.windows.some(({ days, start, end }) => {
    const opensOn = (day: number) => days.some((one) => one === WEEKDAYS.at(day));
    const hasBegun = opensOn(weekday) && start <= time;
    if (start < end) return hasBegun && (time < end || end === LAST_MINUTE);
    return hasBegun || (opensOn(weekday - 1) && time < end);
  });
}
