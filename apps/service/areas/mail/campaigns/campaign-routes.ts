import { CAMPAIGN_CALLS } from '#contracts/mail/campaign-calls.ts';
import type { Campaign } from '#contracts/mail/campaigns.ts';
import { allSenders } from '#service/areas/mail/senders.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { pageOf } from '#service/frame/cursor-pages.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { campaignsOf, type StoredCampaign } from './campaigns.ts';

export function serveCampaigns({ company }: AreaHost): void {
  const serve = serving(company, CAMPAIGN_CALLS);
  serve('GET mail/campaigns', requires('marketing.read'), (c, { input }) => {
    const { q, status, archived } = input;
    const newest = { orderBy: 'createdAt', descending: true } as const;
    const found = campaignsOf(c.var)
      .where({ archived, status }, newest)
      .filter(({ name }) => name.toLowerCase().includes(q.toLowerCase()));
    const { items, nextCursor } = pageOf(found, c.req.query());
    return { items: items.map(campaignView(c.var)), nextCursor };
  });
}

/** With the name and address of its sender, as they are now. */
export function campaignView(company: CompanyContext): (campaign: StoredCampaign) => Campaign {
  const senders = new Map(allSenders(company).map(({ id, name, email }) => [id, { name, email }]));
  return (campaign) => ({ ...campaign, sender: senders.get(campaign.senderId ?? '') ?? null });
}
