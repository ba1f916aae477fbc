import { isDeepStrictEqual } from 'node:util';
import { addDays } from '#contracts/calendar-days.ts';
import { weekdayKeyOf } from '#rules/people/schedule-rules.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { findWorkday } from './attendance/clocked-days.ts';
import type { Span } from './attendance/lateness-and-hours.ts';
import { type Hours, pastHoursOf } from './schedules/schedules.ts';
import { WorkCalendar } from './schedules/working-days-and-holidays.ts';
import { staffEver } from './staff.ts';

/**
 * For whatever may change somebody's hours: new ones hold from today for whoever has not come yet.
 * They make nobody late or absent on a day that has passed, nor by having begun before they were set.
 */
export function keepingPastHours<Result>(company: CompanyContext, change: () => Result): Result {
  const earlier = hoursOfAll(company);
  const result = change();
  const later = hoursOfAll(company);
  const calendar = new WorkCalendar(company);
  for (const [id, was] of earlier) {
    const is = later.get(id);
    if (!is || isDeepStrictEqual(was.hours, is.hours)) continue;
    // Further west it may still be yesterday; the new hours hold from the earlier of the two days.
    const [earlierDay = is.today, laterDay = earlierDay] = [is.today, was.today].sort();
    const hasCome = findWorkday(company, id, was.today) !== undefined;
    const kept = pastHoursOf(company).find(id)?.periods ?? [];
    // What was set and changed again on one day never held, unless somebody came by it.
    const morning = hasCome ? undefined : kept.find(({ until }) => until === was.today);
    const held = morning ?? kept.find(({ before }) => before > was.today) ?? was.hours;
    const [old, next] = [spanOn(calendar, held, was.today), spanOn(calendar, is.hours, is.today)];
    const holdsToday = !hasCome && mayReplace(old, next, company.clock.now());
    const before = holdsToday ? earlierDay : addDays(laterDay, 1);
    const ended = kept.filter((period) => period !== morning && period.before <= before);
    const isKnown = ended.at(-1)?.before === before;
    const last = isKnown ? [] : [{ ...held, before, until: was.today }];
    pastHoursOf(company).save({ id, periods: [...ended, ...last] });
  }
  return result;
}

function hoursOfAll(company: CompanyContext) {
  const calendar = new WorkCalendar(company);
  return new Map(
    staffEver(company).map((person) => [
      person.userId,
      { hours: calendar.hoursNow(person), today: calendar.todayOf(person) },
    ]),
  );
}

interface HoursOfDay extends Span {
  /** Who chooses their own hours is never late, and absent only once the day is over. */
  lateFrom: number;
}

function spanOn(calendar: WorkCalendar, hours: Hours, day: string): HoursOfDay | undefined {
  const from = hours.isUnrecorded ? undefined : calendar.startOn(day, hours);
  if (from === undefined) return undefined;
  const { rules, timezone } = hours;
  const ends = rules.days.filter((slot) => slot.day === weekdayKeyOf(day)).map(({ end }) => end);
  const isFixed = rules.kind === 'fixed';
  const to = isFixed
    ? calendar.instantOf(day, ends.sort().at(-1) ?? '', timezone)
    : calendar.instantOf(addDays(day, 1), '00:00', timezone);
  return { from, to, lateFrom: isFixed ? from : to };
}

/** Of somebody who has not come: a day that is over stays as it was. */
function mayReplace(old: HoursOfDay | undefined, next: HoursOfDay | undefined, now: number) {
  if (!next) return !old || now < old.to;
  const isLate = next.from <= now && next.lateFrom < (old?.lateFrom ?? Number.POSITIVE_INFINITY);
  return now < next.to && !isLate;
}
