/*
 * Judges how well a company's mail arrives. deliverabilityOf counts the mails queued in the last
 * 30 days by what happened to them and has alarmRatesOf turn the counts into rates.
 * recommendationsFor sets these beside the state of the sending domains and the senders, and
 * returns the codes of what is wrong. Both work from the stored records at each call and write
 * nothing.
 */
import type { MailOverview, RecommendationCode } from '#contracts/mail/campaigns/overview.ts';
import { HIGH_BOUNCE_RATE, HIGH_COMPLAINT_RATE } from '#rules/mail/alarm-rates.ts';
import { firstEvent, mailsOf } from '#service/areas/mail/delivery/mails.ts';
import { alarmRatesOf } from '#service/areas/mail/delivery/rates.ts';
import { allSenders } from '#service/areas/mail/senders.ts';
import { sendingDomainsOf } from '#service/areas/mail/sending/domains.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';

export const PERIOD_MS = 30 * DAY_MS;
/** With fewer mails, a single one that comes back would raise the alarm. */
const JUDGED_FROM = 100;

/** What became of the last 30 days' mail, tests left out. */
export function deliverabilityOf(company: CompanyContext): MailOverview['deliverability'] {
  const since = timestamp(company.clock, -PERIOD_MS);
  const mails = mailsOf(company)
    .where({ queuedAt: { from: since } })
    .filter(({ isTest }) => !isTest);
  // A mail counts once for a type, however many such events it has, but may count under several
  // types, as when it is delivered and then complained about.
  const count = (type: Parameters<typeof firstEvent>[1]) =>
    mails.filter((mail) => firstEvent(mail, type)).length;
  const delivered = count('delivered');
  const bounced = count('bounced');
  const complaints = count('complaint');
  const { bounce, complaint } = alarmRatesOf({ delivered, bounced, complaints });
  return { delivered, bounced, complaints, bounceRate: bounce, complaintRate: complaint };
}

/** What keeps mail from arriving, the gravest first. Without a domain nothing is wrong yet. */
export function recommendationsFor(company: CompanyContext): RecommendationCode[] {
  const domains = sendingDomainsOf(company).where({ kind: 'sending' });
  const verified = domains.filter(({ status }) => status === 'verified');
  const { delivered, bounced, bounceRate, complaintRate } = deliverabilityOf(company);
  // The rate must be above the limit, not at it. With 89 delivered and 10 bounced the sum is 99,
  // and neither rate is judged yet.
  const isTooHigh = (rate: number | null, limit: number) =>
    delivered + bounced >= JUDGED_FROM && (rate ?? 0) > limit;
  const hasSenders = allSenders(company).length > 0;
  const wrong: Record<RecommendationCode, boolean> = {
    domain_unverified: domains.length > 0 && verified.length === 0,
    dmarc_missing: verified.some(({ dmarc }) => !dmarc.present),
    no_default_sender: hasSenders && !allSenders(company).some(({ isDefault }) => isDefault),
    bounce_rate_high: isTooHigh(bounceRate, HIGH_BOUNCE_RATE),
    complaint_rate_high: isTooHigh(complaintRate, HIGH_COMPLAINT_RATE),
  };
  // Object.keys keeps the order in which the codes are written above, so moving one there changes
  // its rank.
  return (Object.keys(wrong) as RecommendationCode[]).filter((code) => wrong[code]);
}
