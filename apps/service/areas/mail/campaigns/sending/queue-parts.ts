import { type MailToQueue, queueMail } from '#service/areas/mail/delivery/deliver.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

/** Tens of thousands of mails written in one transaction would hold up everybody for seconds. */
export const PART_SIZE = 500;

interface QueuePart {
  id: string;
  campaignId: string;
  mails: MailToQueue[];
}

/** Recipients of a campaign who do not stand in the queue yet. */
const partsOf = companyCollection<QueuePart>('mail/campaign-queue-parts', {
  indexes: [['campaignId']],
});

/** The first part at once, with those who get their mail soonest; the others turn by turn. */
export function queueInParts(
  company: CompanyContext,
  campaignId: string,
  mails: readonly (MailToQueue & { dueAt: string })[],
): void {
  // Without a time they are held back, so they come last.
  const sorted = mails.toSorted((one, other) => compare(one.dueAt || '~', other.dueAt || '~'));
  for (let start = 0; start < sorted.length; start += PART_SIZE) {
    const part = { campaignId, mails: sorted.slice(start, start + PART_SIZE) };
    partsOf(company).save({ id: `${campaignId} ${start}`, ...part });
  }
  queueNextPart(company, campaignId);
}

/** Gives whether everybody stands in the queue now. */
export function queueNextPart(company: CompanyContext, campaignId: string): boolean {
  const [part, following] = partsOf(company).where({ campaignId }, { limit: 2 });
  if (!part) return true;
  for (const mail of part.mails) queueMail(company, mail);
  partsOf(company).remove(part.id);
  return !following;
}

export function unqueuedMails(company: CompanyContext, campaignId: string): MailToQueue[] {
  return partsOf(company)
    .where({ campaignId })
    .flatMap(({ mails }) => mails);
}

function compare(one: string, other: string): number {
  if (one === other) return 0;
  return one < other ? -1 : 1;
}
