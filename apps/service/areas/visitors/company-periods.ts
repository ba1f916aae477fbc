/*
 * Turns the company's calendar day into the instants at which that day and its month began.
 */
import { zonedLocalToIso } from '#contracts/time-zones.ts';
import { companyCalendar } from '#service/directory/company-day.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** When today and this month began by the company's clock. */
export function companyPeriods(company: CompanyContext): { today: string; month: string } {
  const { today, timezone } = companyCalendar(company);
  // Where midnight cannot be converted for the time zone, the present moment stands in.
  const startOf = (day: string) =>
    zonedLocalToIso(`${day}T00:00`, timezone) ?? timestamp(company.clock);
  // A today of 2024-05-17 gives 2024-05-01 for the month.
  return { today: startOf(today), month: startOf(`${today.slice(0, 7)}-01`) };
}
