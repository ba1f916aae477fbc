import { isDeepStrictEqual } from 'node:util';
import { staffOf } from '#service/areas/hr/staff.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { pastHoursOf } from './schedules.ts';
import { WorkCalendar } from './working-days-and-holidays.ts';

/** For whatever may change somebody's hours: new ones must not make past days late or absent. */
export function keepingPastHours<Result>(company: CompanyContext, change: () => Result): Result {
  const earlier = hoursOfAll(company);
  const result = change();
  const later = hoursOfAll(company);
  for (const [id, was] of earlier) {
    const is = later.get(id);
    if (!is || isDeepStrictEqual(was.hours, is.hours)) continue;
    // Further west it may still be yesterday; the new hours hold from the earlier of the two days.
    const [before = is.today] = [is.today, was.today].sort();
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
  return new Map(
    staffOf(company).map((person) => {
      const { timezone, rules } = calendar.scheduleOf(person);
      return [person.userId, { hours: { timezone, rules }, today: calendar.todayOf(person) }];
    }),
  );
}
