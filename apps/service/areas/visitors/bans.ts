import type { OfficeBan } from '#contracts/visitors/office-admin.ts';
import { hasPassed } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

/** Its id is that of the visit which led to it. It holds for the browser that entered, known by its key. */
export const bansOf = companyCollection<OfficeBan & { visitorKey: string }>('office-bans');

export function bansInForce(company: CompanyContext) {
  const bans = bansOf(company).all();
  return bans.filter(({ expiresAt }) => !expiresAt || !hasPassed(company.clock, expiresAt));
}

export function isBanned(company: CompanyContext, visitorKey: string): boolean {
  return bansInForce(company).some((ban) => ban.visitorKey === visitorKey);
}
