import type { SegmentRule } from '#contracts/mail/audience/segments.ts';
import { LIST_OPERATORS } from '#contracts/mail/audience/segments.ts';
import type { CampaignAudience, CampaignStatus } from '#contracts/mail/campaigns/campaigns.ts';
import { isListInUse } from '#service/areas/mail/audience/lists/contact-lists.ts';
import { rulesOf } from '#service/areas/mail/audience/segments/segment-matching.ts';
import {
  isWhole,
  type StoredSegment,
  segmentsOf,
} from '#service/areas/mail/audience/segments/segments.ts';
import { campaignsOf } from '#service/areas/mail/campaigns/campaigns.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { isAmong } from './audience.ts';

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

/** Asked when a mail leaves: who was put on an excluded list since the start gets nothing either. */
export function isExcluded(
  company: CompanyContext,
  { excludeLists, excludeSegments }: CampaignAudience,
  contactId: string,
): boolean {
  return isAmong(company, excludeLists, excludeSegments, contactId);
}

type Part = { listId: string } | { segmentId: string } | { attributeKey: string };

const UNSENT: readonly CampaignStatus[] = ['draft', 'ready', 'scheduled', 'sending', 'paused'];

/** What keeps people out of a campaign stays until its mail has left. The refusal names campaigns. */
export function refuseWhileExcluding(company: CompanyContext, part: Part): void {
  const campaigns = UNSENT.flatMap((status) =>
    campaignsOf(company).where({ archived: false, status }),
  );
  const names = campaigns
    .filter(({ audience }) => dependsOn(company, audience, part))
    .map(({ name }) => name);
  if (names.length > 0) throw conflict('MAIL_AUDIENCE_IN_USE', names.join(' · '));
}

function dependsOn(company: CompanyContext, audience: CampaignAudience, part: Part): boolean {
  if ('segmentId' in part) return audience.excludeSegments.includes(part.segmentId);
  const asksFor = ({ field, operator, value }: SegmentRule) =>
    'listId' in part
      ? LIST_OPERATORS.has(operator) && value === part.listId
      : field === `attr:${part.attributeKey}`;
  return (
    ('listId' in part && audience.excludeLists.includes(part.listId)) ||
    segmentsIn(company, audience).some(({ definition }) => rulesOf(definition).some(asksFor))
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
