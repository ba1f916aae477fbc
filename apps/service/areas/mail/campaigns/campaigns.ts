import type { Campaign } from '#contracts/mail/campaigns.ts';
import { companyCollection } from '#service/store/collection.ts';

/** Its sender is looked up whenever the campaign is shown. */
export type StoredCampaign = Omit<Campaign, 'sender'>;

export const campaignsOf = companyCollection<StoredCampaign>('mail/campaigns', {
  indexes: [
    ['archived', 'createdAt'],
    ['archived', 'status', 'createdAt'],
  ],
});
