import type { Campaign, CampaignStatus } from '#contracts/mail/campaigns/campaigns.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { revise } from '#service/frame/versions.ts';
import { companyCollection } from '#service/store/collection.ts';

/** Its sender, its progress and the names of its audience are looked up whenever the campaign is shown. */
export type StoredCampaign = Omit<Campaign, 'sender' | 'progress' | 'audienceNames'>;

export const campaignsOf = companyCollection<StoredCampaign>('mail/campaigns', {
  indexes: [
    ['archived', 'createdAt'],
    ['archived', 'status', 'createdAt'],
  ],
});

/** What members can still change. */
export const EDITABLE: readonly CampaignStatus[] = ['draft', 'ready', 'scheduled'];

interface SeenState {
  version: number;
  /** The states that allow the change. */
  in: readonly CampaignStatus[];
}

/** The version comes first: whoever repeats a lost request then loads what it has done. */
export function reviseCampaign(
  company: CompanyContext,
  id: string,
  seen: SeenState,
  changes: Partial<StoredCampaign> = {},
): StoredCampaign {
  const campaign = campaignsOf(company).get(id);
  const revised = revise(campaign, seen.version, changes);
  if (campaign.archived || !seen.in.includes(campaign.status)) {
    throw conflict('INVALID_TRANSITION', 'The campaign’s present state does not allow this.');
  }
  return revised;
}
