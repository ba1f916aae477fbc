import type { Campaign, CampaignProgress } from '#contracts/mail/campaigns/campaigns.ts';
import { mailsOf, type StoredMail } from '#service/areas/mail/delivery/mails.ts';
import { allSenders } from '#service/areas/mail/senders.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { StoredCampaign } from './campaigns.ts';

/** With the name and address of its sender, as they are now. */
export function campaignView(company: CompanyContext): (campaign: StoredCampaign) => Campaign {
  const senders = new Map(allSenders(company).map(({ id, name, email }) => [id, { name, email }]));
  return (campaign) => ({
    ...campaign,
    sender: senders.get(campaign.senderId ?? '') ?? null,
    progress: progressOf(company, campaign),
  });
}

/** Null until the sending has begun. */
export function progressOf(
  company: CompanyContext,
  { id, sendStartedAt }: StoredCampaign,
): CampaignProgress | null {
  if (!sendStartedAt) return null;
  const source = `campaign ${id}` as const;
  const count = (status: StoredMail['status']) => mailsOf(company).count({ source, status });
  return {
    total: mailsOf(company).count({ source }),
    queued: count('queued'),
    // A mail leaves the queue in one step.
    processing: 0,
    sent: count('sent'),
    failed: count('failed'),
    suppressed: count('suppressed'),
    skipped: count('skipped'),
    unknown: count('unknown'),
  };
}
