import type { Campaign, CampaignStatus } from '#contracts/mail/campaigns.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';

/** Its sender and its progress are looked up whenever the campaign is shown. */
export type StoredCampaign = Omit<Campaign, 'sender' | 'progress'>;

export const campaignsOf = companyCollection<StoredCampaign>('mail/campaigns', {
  indexes: [
    ['archived', 'createdAt'],
    ['archived', 'status', 'createdAt'],
  ],
});

/** What members can still change. */
export const EDITABLE: readonly CampaignStatus[] = ['draft', 'ready', 'scheduled'];

export function getCampaignIn(
  company: CompanyContext,
  id: string,
  statuses: readonly CampaignStatus[],
): StoredCampaign {
  const campaign = campaignsOf(company).get(id);
  if (campaign.archived || !statuses.includes(campaign.status)) {
    throw conflict('INVALID_TRANSITION', 'The campaign’s present state does not allow this.');
  }
  return campaign;
}
