import { isDeepStrictEqual } from 'node:util';
import { addDays } from '#contracts/calendar-days.ts';
import { weekdayKeyOf } from '#rules/people/schedule-rules.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { pastHoursOf } from './schedules/schedules.ts';
import { WorkCalendar } from './schedules/working-days-and-holidays.ts';
import { staffEver } from './staff.ts';

/**
 * For whatever may change somebody's hours: new ones must not make anybody late or absent on a day
 * that has passed, nor on one whose hours, old or new, have begun.
 */
export function keepingPastHours<Result>(company: CompanyContext, change: () => Result): Result {
  const earlier = hoursOfAll(company);
  const result = change();
  const later = hoursOfAll(company);
  for (const [id, was] of earlier) {
    const is = later.get(id);
    if (!is || isDeepStrictEqual(was.hours, is.hours)) continue;
    // Further west it may still be yesterday; the new hours hold from the earlier of the two days.
    const [earlierDay = is.today, laterDay = earlierDay] = [is.today, was.today].sort();
    const before = was.hasBegun || is.hasBegun ? addDays(laterDay, 1) : earlierDay;
    const kept = pastHoursOf(company).find(id)?.periods ?? [];
    const ended = kept.filter((period) => period.before < before);
    // What was set and changed again on one day never held.
    const held = kept.find((period) => period.before >= before) ?? was.hours;
    pastHoursOf(company).save({ id, periods: [...ended, { ...held, before }] });
  }
  return result;
}

function hoursOfAll(company: CompanyContext) {
  const calendar = new WorkCalendar(company);
  const now = company.clock.now();
  return new Map(
    staffEver(company).map((person) => {
      const { timezone, rules } = calendar.scheduleOf(person);
      const today = calendar.todayOf(person);
      const hasBegun = [calendar.hoursOn(person, today), { timezone, rules }].some((hours) =>
        hours.rules.days.some(
          ({ day, start }) =>
            day === weekdayKeyOf(today) &&
            // Who chooses their own hours may begin at any.
            (hours.rules.kind !== 'fixed' ||
              calendar.instantOf(today, start, hours.timezone) <= now),
        ),
      );
      return [person.userId, { hours: { timezone, rules }, today, hasBegun }];
    }),
  );
}
