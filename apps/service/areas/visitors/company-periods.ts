import { isoToZonedLocal, zonedLocalToIso } from '#contracts/time-zones.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** When today and this month began by the company's clock. */
export function companyPeriods(company: CompanyContext): { today: string; month: string } {
  const { timezone } = companiesIn(company).get(company.organizationId);
  const now = timestamp(company.clock);
  const today = isoToZonedLocal(now, timezone).slice(0, 10);
  const startOf = (day: string) => zonedLocalToIso(`${day}T00:00`, timezone) ?? now;
  return { today: startOf(today), month: startOf(`${today.slice(0, 7)}-01`) };
}
