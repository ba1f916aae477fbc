import type { AttributionModel, MailConversion } from '#contracts/mail/campaigns/conversions.ts';
import { findContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import { mailsOf } from '#service/areas/mail/delivery/mails.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { invalid } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';

export const ATTRIBUTION: AttributionModel = { model: 'last_verified_click', windowDays: 5 };

export interface StoredConversion extends MailConversion {
  /** Campaigns that were clicked before the one that gets the credit. */
  assistedBy: string[];
}

export const conversionsOf = companyCollection<StoredConversion>('mail/conversions', {
  indexes: [['occurredAt'], ['campaignId', 'occurredAt']],
});

type ReportedConversion = Pick<MailConversion, 'id' | 'eventType' | 'verifiedSource'> &
  Partial<Omit<MailConversion, 'campaignId'>>;

/**
 * Notes what a verified source reports, and which campaign led there. The source's own id makes a
 * repeated report harmless: one that is known already changes nothing.
 */
export function recordConversion(
  company: CompanyContext,
  report: ReportedConversion,
): StoredConversion {
  const known = conversionsOf(company).find(report.id);
  if (known) return known;
  const nothing = { revenue: 0, refundedAmount: 0, currency: '' };
  const reported = { ...nothing, occurredAt: timestamp(company.clock), ...report };
  const [last, ...earlier] = clickedBefore(company, reported);
  const credit = last ? { campaignId: last } : {};
  return conversionsOf(company).save({ ...reported, ...credit, assistedBy: earlier });
}

/** `total` is all that was given back so far, so a report that is repeated or late takes off nothing. */
export function refundConversion(
  company: CompanyContext,
  id: string,
  total: number,
): StoredConversion {
  const { revenue, refundedAmount } = conversionsOf(company).get(id);
  if (total > revenue) throw invalid('refundedAmount: more than the revenue');
  return conversionsOf(company).update(id, { refundedAmount: Math.max(refundedAmount, total) });
}

/** The campaigns in which this person clicked shortly before, the latest first. */
function clickedBefore(
  company: CompanyContext,
  { email, occurredAt }: Pick<MailConversion, 'email' | 'occurredAt'>,
): string[] {
  const contact = email && findContact(company, email);
  if (!contact) return [];
  const since = new Date(Date.parse(occurredAt) - ATTRIBUTION.windowDays * DAY_MS).toISOString();
  const clicks = mailsOf(company)
    .where({ contactId: contact.id })
    .filter(({ source }) => source.startsWith('campaign '))
    .flatMap(({ source, events }) =>
      events
        .filter(({ type, at }) => type === 'clicked' && at >= since && at <= occurredAt)
        .map(({ at }) => ({ campaignId: source.slice('campaign '.length), at })),
    )
    .sort((one, other) => other.at.localeCompare(one.at));
  return [...new Set(clicks.map(({ campaignId }) => campaignId))];
}
