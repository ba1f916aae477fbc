import { addDays } from '#contracts/calendar-days.ts';
import { dayInZone, endOfDay, zonedLocalToIso } from '#contracts/time-zones.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** By the company's clock. */
export function companyCalendar(company: CompanyContext): { today: string; timezone: string } {
  const { timezone } = companiesIn(company).get(company.organizationId);
  return { today: dayInZone(timestamp(company.clock), timezone), timezone };
}

export function companyDay(company: CompanyContext): string {
  return companyCalendar(company).today;
}

/** For what ends on a day that people are told: it lasts as long as the company's day does. */
export function endOfCompanyDay(company: CompanyContext, inDays: number): string {
  const { today, timezone } = companyCalendar(company);
  return endOfDay(addDays(today, inDays), timezone);
}

/** When today and this month began. */
export function companyPeriods(company: CompanyContext): { today: string; month: string } {
  const { today, timezone } = companyCalendar(company);
  const startOf = (day: string) =>
    zonedLocalToIso(`${day}T00:00`, timezone) ?? timestamp(company.clock);
  return { today: startOf(today), month: startOf(`${today.slice(0, 7)}-01`) };
}
