/*
 * Adds sample conversions whose buyers are contacts already in the company. A row with a campaign
 * takes its buyer from the contacts who clicked in that campaign, so contacts, campaigns and their
 * mails must be in the store before this runs.
 */
import type { MailConversion } from '#contracts/mail/campaigns/conversions.ts';
import { contactsOf } from '#service/areas/mail/audience/contacts/contacts.ts';
import { sampleCampaignId } from '#service/areas/mail/campaigns/sample/sample-campaigns.ts';
import { conversionsOf } from '#service/areas/mail/conversions.ts';
import { readersOf } from '#service/areas/mail/delivery/mails.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';

type SampleConversion = Pick<MailConversion, 'eventType' | 'verifiedSource' | 'revenue'> & {
  daysAgo: number;
  campaign?: string;
  refundedAmount?: number;
};

const PURCHASE = { eventType: 'purchase', verifiedSource: 'shopify' } as const;

const CONVERSIONS: SampleConversion[] = [
  { ...PURCHASE, revenue: 240, daysAgo: 2, campaign: 'Studio news' },
  {
    ...{ eventType: 'booking', verifiedSource: 'bookings' },
    ...{ revenue: 0, daysAgo: 3, campaign: 'Studio news' },
  },
  { ...PURCHASE, revenue: 310, refundedAmount: 90, daysAgo: 12, campaign: 'عرض نهاية الموسم' },
  { eventType: 'registration', verifiedSource: 'forms', revenue: 0, daysAgo: 17 },
];

export function addSampleConversions(company: CompanyContext): void {
  // Archived or unsubscribed contacts are never picked as buyers.
  const contacts = contactsOf(company).where({ archived: false, status: 'subscribed' });
  for (const [index, { daysAgo, campaign, ...reported }] of CONVERSIONS.entries()) {
    // Stays undefined for a row without a campaign, which then picks from all these contacts.
    const clicked =
      campaign && readersOf(company, `campaign ${sampleCampaignId(campaign)}`, 'clicked');
    const buyers = clicked ? contacts.filter(({ id }) => clicked.has(id)) : contacts;
    // `refundedAmount: 0` comes before the spread, so a row's own 90 replaces it. The row's index
    // also picks the buyer: row 2 takes the third clicker of its campaign, and has no email if
    // fewer clicked.
    conversionsOf(company).save({
      refundedAmount: 0,
      ...reported,
      id: sampleId(`mail conversion ${index}`),
      email: buyers[index]?.email,
      currency: 'USD',
      occurredAt: timestamp(company.clock, -daysAgo * DAY_MS),
      assistedBy: [],
      ...(campaign && { campaignId: sampleCampaignId(campaign) }),
    });
  }
}
