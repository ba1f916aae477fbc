import { dayInZone } from '#contracts/time-zones.ts';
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
