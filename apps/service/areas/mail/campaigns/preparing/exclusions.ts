import type { CampaignAudience } from '#contracts/mail/campaigns/campaigns.ts';
import { isListInUse } from '#service/areas/mail/audience/lists/contact-lists.ts';
import {
  isWhole,
  type StoredSegment,
  segmentsOf,
} from '#service/areas/mail/audience/segments/segments.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/**
 * Whether it can still be said who is left out. An excluded list that was archived, or a rule about
 * a deleted attribute, would otherwise leave out nobody.
 */
export function canExclude(company: CompanyContext, audience: CampaignAudience): boolean {
  const { excludeLists, excludeSegments } = audience;
  const excluded = excludeSegments.map((id) => segmentsOf(company).find(id));
  return (
    excludeLists.every((id) => isListInUse(company, id)) &&
    excluded.every((segment) => segment?.archived === false) &&
    segmentsIn(company, audience).every(({ definition }) => isWhole(company, definition))
  );
}

/** Rules of included segments leave people out too, as "is not in list" does. */
function segmentsIn(
  company: CompanyContext,
  { includeSegments, excludeSegments }: CampaignAudience,
): StoredSegment[] {
  const segments = [...includeSegments, ...excludeSegments].flatMap(
    (id) => segmentsOf(company).find(id) ?? [],
  );
  return segments.filter(({ archived }) => !archived);
}
