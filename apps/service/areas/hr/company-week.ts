/*
 * Turns the company's schedule, or the default rules where it has none, into opening hours by
 * weekday, with time zone and holidays.
 */
import type { WeeklyHours } from '#contracts/weekly-hours.ts';
import { DEFAULT_RULES } from '#rules/people/schedule-rules.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { findCompanyWeek, holidaysOf } from './schedules/schedules.ts';

/** When the company works. A shift through the night counts until midnight. */
export function companyWeekOf(company: CompanyContext) {
  const week = findCompanyWeek(company);
  const weekly: WeeklyHours = {};
  for (const { day, start, end } of (week?.rules ?? DEFAULT_RULES).days) {
    // Several slots on one day are kept side by side. 22:00 to 06:00 becomes 22:00 to 24:00, and
    // the next day gains nothing.
    weekly[day] = [...(weekly[day] ?? []), [start, end > start ? end : '24:00']];
  }
  return {
    timezone: week?.timezone ?? companiesIn(company).get(company.organizationId).timezone,
    weekly,
    holidays: holidaysOf(company)
      .all()
      .map(({ day }) => day),
  };
}
