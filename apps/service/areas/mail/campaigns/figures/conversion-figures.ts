/*
 * Works out how many conversions a campaign brought, by how many people, and what they earned in
 * one currency. A conversion is the campaign's own by its `campaignId` and assisted by its
 * `assistedBy` list; the two groups are kept apart up to the result.
 */
import type {
  CampaignAnalytics,
  CampaignCounts,
} from '#contracts/mail/campaigns/campaign-analytics.ts';
import { conversionsOf, type StoredConversion } from '#service/areas/mail/conversions.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** What readers did afterwards. Assisted conversions are never added to the campaign's own. */
export function conversionFigures(company: CompanyContext, campaignId: string) {
  const own = conversionsOf(company).where({ campaignId });
  const assisted = conversionsOf(company)
    .all()
    .filter(({ assistedBy }) => assistedBy.includes(campaignId));
  // Whoever has neither address nor reference counts as a person of their own, by the conversion's
  // id. Two conversions with the same address and one with neither make 2 people.
  const people = new Set(own.map(({ id, email, customerRef }) => email ?? customerRef ?? id));
  // Amounts in different currencies have no sum, so the one of the latest counts.
  const currency = [...assisted, ...own].findLast(({ revenue }) => revenue > 0)?.currency ?? '';
  // Conversions in another currency are left out, not converted, though they still count as
  // conversions. The search above goes backwards and meets the own ones first, so an assisted one
  // sets the currency only if no own one has revenue.
  const sum = (conversions: StoredConversion[], read: (one: StoredConversion) => number) =>
    conversions
      .filter((one) => one.currency === currency)
      .reduce((total, one) => total + read(one), 0);
  // Net of refunds: 100 with 30 refunded adds 70 to `attributed` and 30 to `refunded`.
  const earned = ({ revenue, refundedAmount }: StoredConversion) => revenue - refundedAmount;
  return {
    counts: {
      conversions: own.length,
      uniqueConverters: people.size,
      assistedConversions: assisted.length,
    } satisfies Partial<CampaignCounts>,
    revenue: {
      currency,
      attributed: sum(own, earned),
      refunded: sum(own, ({ refundedAmount }) => refundedAmount),
      assisted: sum(assisted, earned),
    } satisfies CampaignAnalytics['revenue'],
  };
}
