/*
 * Turns stored campaigns into what callers see, adding the sender, the names of the audience and
 * the progress of sending. None of this is stored with the campaign: it is looked up or counted at
 * each view. Progress joins the mails already stored with the recipients not yet put in the queue.
 */
import type {
  AudienceName,
  Campaign,
  CampaignProgress,
} from '#contracts/mail/campaigns/campaigns.ts';
import { contactListsOf } from '#service/areas/mail/audience/lists/contact-lists.ts';
import { segmentsOf } from '#service/areas/mail/audience/segments/segments.ts';
import { mailsOf, type StoredMail } from '#service/areas/mail/delivery/mails.ts';
import { allSenders } from '#service/areas/mail/senders.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { StoredCampaign } from './campaigns.ts';
import { unqueuedMails } from './sending/queue-parts.ts';

/** With the names of its sender and its audience, as they are now. */
export function campaignView(company: CompanyContext): (campaign: StoredCampaign) => Campaign {
  // Built once per campaignView call, so a page of campaigns shares one lookup of the senders. A
  // sender that is gone, or not chosen, becomes null.
  const senders = new Map(allSenders(company).map(({ id, name, email }) => [id, { name, email }]));
  return (campaign) => ({
    ...campaign,
    sender: senders.get(campaign.senderId ?? '') ?? null,
    audienceNames: namesIn(company, campaign),
    progress: progressOf(company, campaign),
  });
}

/**
 * Included and excluded ones come together, lists before segments. Ids without a record drop out,
 * so the result can be shorter than the audience.
 */
function namesIn(company: CompanyContext, { audience }: StoredCampaign): AudienceName[] {
  const lists = [...audience.includeLists, ...audience.excludeLists];
  const segments = [...audience.includeSegments, ...audience.excludeSegments];
  return [
    ...lists.flatMap((id) => contactListsOf(company).find(id) ?? []),
    ...segments.flatMap((id) => segmentsOf(company).find(id) ?? []),
  ].map(({ id, name, archived }) => ({ id, name, archived }));
}

/** Null until the sending has begun. */
export function progressOf(
  company: CompanyContext,
  { id, status, sendStartedAt }: StoredCampaign,
): CampaignProgress | null {
  if (!sendStartedAt) return null;
  const source = `campaign ${id}` as const;
  const count = (mailStatus: StoredMail['status']) =>
    mailsOf(company).count({ source, status: mailStatus });
  // Recipients not yet queued have no mail to count, so they are added to the total and to those
  // waiting; otherwise the total would grow while the queue fills.
  const { length: unqueued } = unqueuedMails(company, id);
  const waiting = count('queued') + unqueued;
  // It takes a while until the queue is empty, but nobody in it gets anything any more.
  const isGivenUp = status === 'cancelled' || status === 'failed';
  // When given up, those waiting move from queued to skipped and the total stays: with 30 queued
  // and 20 unqueued, a cancelled campaign shows queued 0 and 50 more skipped.
  return {
    total: mailsOf(company).count({ source }) + unqueued,
    queued: isGivenUp ? 0 : waiting,
    // A mail leaves the queue in one step.
    processing: 0,
    sent: count('sent'),
    failed: count('failed'),
    suppressed: count('suppressed'),
    skipped: count('skipped') + (isGivenUp ? waiting : 0),
    unknown: count('unknown'),
  };
}
