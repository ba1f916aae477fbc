/*
 * Works out which calendar day it is in a time zone.
 */
import { isoToZonedLocal } from '#contracts/time-zones.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/**
 * The day can differ from the one in UTC: 22:30Z on 1 March is already 2 March in Asia/Dubai.
 */
export function dayIn(timezone: string, instant: string): string {
  return isoToZonedLocal(instant, timezone).slice(0, 10);
}

export function companyDay(company: CompanyContext): { today: string; timezone: string } {
  const { timezone } = companiesIn(company).get(company.organizationId);
  return { today: dayIn(timezone, timestamp(company.clock)), timezone };
}
