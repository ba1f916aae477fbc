import { isDeepStrictEqual } from 'node:util';
import { staffOf } from '#service/areas/hr/staff.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { pastHoursOf } from './schedules.ts';
import { WorkCalendar } from './work-calendar.ts';

/** For whatever may change somebody's hours: new ones must not make past days late or absent. */
export function keepingPastHours<Result>(company: CompanyContext, change: () => Result): Result {
  const earlier = hoursOfAll(company);
  const result = change();
  const later = hoursOfAll(company);
  for (const [id, period] of earlier) {
    if (isDeepStrictEqual(period, later.get(id))) continue;
    const periods = pastHoursOf(company).find(id)?.periods ?? [];
    // What was set and changed again on one day never held.
    if (periods.some(({ before }) => before >= period.before)) continue;
    pastHoursOf(company).save({ id, periods: [...periods, period] });
  }
  return result;
}

function hoursOfAll(company: CompanyContext) {
  const calendar = new WorkCalendar(company);
  return new Map(
    staffOf(company).map((person) => {
      const { timezone, rules } = calendar.scheduleOf(person);
      return [person.userId, { timezone, rules, before: calendar.todayOf(person) }];
    }),
  );
}
