/*
 * Fills a company with example campaigns in the states sent, scheduled and draft, dated relative
 * to the company's clock so that they look recent whenever they are added. Each row is laid over a
 * new campaign, which supplies the fields the row leaves open, and is then saved under an id
 * derived from its name.
 */
import type { CampaignStatus } from '#contracts/mail/campaigns.ts';
import { SAMPLE_SENDER_ID } from '#service/areas/mail/sending/sending-sample.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { campaignsOf } from './campaigns.ts';
import { newCampaign } from './new-campaign.ts';

/** `day` counts from today: when it was or will be sent, else when it was last edited. */
const CAMPAIGNS: { name: string; subject: string; status: CampaignStatus; day: number }[] = [
  { name: 'Winter workshops', subject: 'Six evenings, one craft', status: 'sent', day: -24 },
  { name: 'عرض نهاية الموسم', subject: 'خصم على كل قطع الأرز', status: 'sent', day: -15 },
  { name: 'Studio news', subject: 'What we have been building', status: 'sent', day: -4 },
  {
    name: 'Open house invitation',
    subject: 'Come and see the workshop',
    status: 'scheduled',
    day: 3,
  },
  { name: 'New season preview', subject: 'A first look', status: 'draft', day: -1 },
  { name: 'Customer survey', subject: '', status: 'draft', day: -6 },
];

/**
 * The id depends on the name alone, so renaming a row also changes its id.
 */
export function sampleCampaignId(name: string): string {
  return sampleId(`mail campaign ${name}`);
}

export function addSampleCampaigns(company: CompanyContext): void {
  for (const { name, subject, status, day } of CAMPAIGNS) {
    const at = timestamp(company.clock, day * DAY_MS);
    // Creation lies two days before the row's day, but at least two days back: day -24 gives -26,
    // and day 3 gives -2, since a campaign planned for the future was still made in the past.
    const before = timestamp(company.clock, (Math.min(day, 0) - 2) * DAY_MS);
    campaignsOf(company).save({
      ...newCampaign(company, name),
      id: sampleCampaignId(name),
      subject,
      status,
      senderId: SAMPLE_SENDER_ID,
      timezone: 'Asia/Riyadh',
      createdAt: before,
      updatedAt: day > 0 ? before : at,
      ...(status === 'scheduled' && { sendTiming: 'scheduled', scheduledAt: at }),
      ...(status === 'sent' && { sendStartedAt: at, sentAt: at }),
    });
  }
}
