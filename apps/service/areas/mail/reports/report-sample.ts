/*
 * Fills a company with a few sample conversions from a fixed table. Each row is turned into a
 * stored conversion dated back from the company's clock, so the samples keep their age whenever
 * they are added.
 */
import type { MailConversion } from '#contracts/mail/conversions.ts';
import { sampleCampaignId } from '#service/areas/mail/campaigns/campaign-sample.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { conversionsOf } from './conversions.ts';

type SampleConversion = Pick<MailConversion, 'eventType' | 'verifiedSource' | 'revenue'> & {
  email: string;
  daysAgo: number;
  /**
   * The campaign's name, from which `sampleCampaignId` makes the id. Without it the conversion
   * gets no `campaignId` key at all.
   */
  campaign?: string;
  refunded?: number;
};

/**
 * Between them the rows cover a plain purchase, one with a refund, conversions without revenue,
 * and one that no campaign earned.
 */
const CONVERSIONS: SampleConversion[] = [
  {
    ...{ eventType: 'purchase', verifiedSource: 'shopify', revenue: 240 },
    ...{ email: 'huda.saleh@mail.example', daysAgo: 2, campaign: 'Studio news' },
  },
  {
    ...{ eventType: 'booking', verifiedSource: 'bookings', revenue: 0 },
    ...{ email: 'omar.nasser@mail.example', daysAgo: 3, campaign: 'Studio news' },
  },
  {
    ...{ eventType: 'purchase', verifiedSource: 'shopify', revenue: 310, refunded: 90 },
    ...{ email: 'clara.weiss@mail.example', daysAgo: 12, campaign: 'عرض نهاية الموسم' },
  },
  {
    ...{ eventType: 'registration', verifiedSource: 'forms', revenue: 0 },
    ...{ email: 'james.lowe@mail.example', daysAgo: 17 },
  },
];

export function addSampleConversions(company: CompanyContext): void {
  // A row that names no refund is stored with 0. With `daysAgo` 12, revenue 310 and `refunded` 90,
  // the purchase is dated twelve days back and keeps both amounts; the refund is not subtracted
  // here.
  for (const { email, daysAgo, campaign, refunded = 0, ...reported } of CONVERSIONS) {
    conversionsOf(company).save({
      ...reported,
      id: sampleId(`mail conversion ${email}`),
      email,
      refundedAmount: refunded,
      currency: 'USD',
      occurredAt: timestamp(company.clock, -daysAgo * DAY_MS),
      assistedBy: [],
      ...(campaign && { campaignId: sampleCampaignId(campaign) }),
    });
  }
}
