/*
 * Bans the browsers of walk-in visitors, for some hours or without an end, and tells whether a
 * browser's key is banned now. Nothing here deletes a ban that has run out: bansInForce leaves it
 * out on reading, and isBanned asks that list.
 */
import type { OfficeBan } from '#contracts/visitors/office-admin.ts';
import type { Removal } from '#contracts/visitors/office-admin-calls.ts';
import type { StoredVisit } from '#service/areas/guests/visits.ts';
import { HOUR_MS, hasPassed, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { invalid } from '#service/frame/refusals.ts';
import { demand } from '#service/frame/route.ts';
import { companyCollection } from '#service/store/collection.ts';
import { walkInsOf } from './office-visitors.ts';

/** Its id is that of the visit which led to it. It holds for the browser that entered, known by its key. */
export const bansOf = companyCollection<OfficeBan & { visitorKey: string }>('office-bans');

export function bansInForce(company: CompanyContext) {
  const bans = bansOf(company).all();
  // A ban without expiresAt has no end.
  return bans.filter(({ expiresAt }) => !expiresAt || !hasPassed(company.clock, expiresAt));
}

export function isBanned(company: CompanyContext, visitorKey: string): boolean {
  return bansInForce(company).some((ban) => ban.visitorKey === visitorKey);
}

export function ban(
  caller: MemberContext,
  { id, displayName }: StoredVisit,
  { hours, reason }: Removal,
) {
  demand(caller, 'visitors.manage');
  // The key is looked up by the visit's id among the walk-ins; without one there is no browser to
  // ban, and nothing is saved.
  const visitorKey = walkInsOf(caller).find(id)?.visitorKey;
  if (!visitorKey) throw invalid('Only walk-in visitors are banned. Revoke this visitor’s link.');
  const expiresAt = hours === null ? null : timestamp(caller.clock, hours * HOUR_MS);
  bansOf(caller).save({ id, displayName, visitorKey, reason, expiresAt });
}
