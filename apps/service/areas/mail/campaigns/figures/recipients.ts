/*
 * Lists who a campaign goes to and what each of them did, as a whole for exports or filtered and
 * in pages for the screen. `recipientsOf` joins the stored mails with those not yet queued and
 * brings both into one form, `recipientPage` then filters that list. Filtering comes after the
 * conversion because status, address and activities are read from the finished recipients.
 */
import {
  type CampaignRecipient,
  type CampaignRecipientPage,
  RECIPIENT_ACTIVITIES,
  type RecipientActivity,
  type RecipientStatus,
} from '#contracts/mail/campaigns/campaign-recipients.ts';
import { unqueuedMails } from '#service/areas/mail/campaigns/sending/queue-parts.ts';
import { queuedMail } from '#service/areas/mail/delivery/deliver.ts';
import {
  firstEvent,
  type MailEventType,
  mailsOf,
  type StoredMail,
} from '#service/areas/mail/delivery/mails.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { pageOf } from '#service/frame/cursor-pages.ts';
import { matchesQuery } from '#service/records/listing.ts';
import { firstOpening } from './engagement-rules.ts';

interface RecipientFilters {
  q: string;
  status?: RecipientStatus | undefined;
  activity?: RecipientActivity | undefined;
  limit?: string | undefined;
  cursor?: string | undefined;
}

export function recipientPage(
  company: CompanyContext,
  campaignId: string,
  { q, status, activity, ...paging }: RecipientFilters,
): CampaignRecipientPage {
  const everybody = recipientsOf(company, campaignId);
  // The filters add up: a recipient has to pass all that are set, and one left empty lets
  // everybody through. An activity passes when its time is there.
  const found = everybody.filter(
    (recipient) =>
      matchesQuery([recipient.email], q) &&
      (!status || recipient.status === status) &&
      (!activity || recipient[`${activity}At`]),
  );
  // Counted over everybody, not over those found, so that the numbers stay put while members
  // switch filters. With 500 recipients, 40 of whom opened, the filter for openings gives a
  // `total` of 40, yet `all` stays 500.
  const count = (kind: RecipientActivity) =>
    everybody.filter((recipient) => recipient[`${kind}At`]).length;
  const active = Object.fromEntries(RECIPIENT_ACTIVITIES.map((kind) => [kind, count(kind)]));
  const counts = { all: everybody.length, ...active } as CampaignRecipientPage['counts'];
  // Drops missing and empty values, so `pageOf` gets only those of limit and cursor that were
  // really given.
  const query = Object.fromEntries(Object.entries(paging).filter(([, value]) => value));
  return { ...pageOf(found, query as Record<string, string>), total: found.length, counts };
}

export function recipientsOf(company: CompanyContext, campaignId: string): CampaignRecipient[] {
  const mails = mailsOf(company).where({ source: `campaign ${campaignId}` });
  // A campaign that was paused early keeps them apart for as long as it is paused.
  const unqueued = unqueuedMails(company, campaignId).map((mail) => queuedMail(company, mail));
  return [...mails, ...unqueued].map(shownRecipient);
}

function shownRecipient(mail: StoredMail): CampaignRecipient {
  const { id, email, name, variant, status, errorCode, endedAt } = mail;
  const activity = RECIPIENT_ACTIVITIES.map((kind) => {
    // The one activity whose event has another name. Any other must be called the same in both, or
    // it has to be translated here.
    const type: MailEventType = kind === 'complained' ? 'complaint' : kind;
    // Openings go through the rule for suspect ones, which keeps this list in step with
    // `uniqueOpens`: a mail fetched only by a scanner has no `openedAt`.
    const at = kind === 'opened' ? firstOpening(mail) : firstEvent(mail, type);
    return [`${kind}At`, at ?? undefined];
  });
  // `endedAt` is shown as the time of sending only if the mail was sent; one that failed gets no
  // `sentAt`, even if it has an end.
  return {
    id,
    email,
    name: name || undefined,
    variant: variant ?? undefined,
    status,
    errorCode: errorCode ?? undefined,
    sentAt: (status === 'sent' && endedAt) || undefined,
    ...Object.fromEntries(activity),
  };
}
