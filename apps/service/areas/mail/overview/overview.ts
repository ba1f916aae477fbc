/*
 * Builds one summary of a company's mail: contact and campaign counts, the standing of senders and
 * domains, deliverability, and whether sending is suspended. `mailOverviewOf` reads the stored
 * records anew on each call and leaves the counting to small helpers that return parts of the
 * answer. Contacts and campaigns leave out archived ones, and their recent figures start
 * `PERIOD_MS` before the company's own clock.
 */
import type { MailOverview } from '#contracts/mail/campaigns/overview.ts';
import { contactsOf } from '#service/areas/mail/audience/contacts/contacts.ts';
import { campaignsOf } from '#service/areas/mail/campaigns/campaigns.ts';
import { allSenders } from '#service/areas/mail/senders.ts';
import { sendingDomainsOf } from '#service/areas/mail/sending/domains.ts';
import { sendingStandingOf } from '#service/areas/mail/sending-standing.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { deliverabilityOf, PERIOD_MS } from './deliverability.ts';

const RECENT = 5;

export function mailOverviewOf(company: CompanyContext): MailOverview {
  const { provider, suspension } = sendingStandingOf(company);
  // `providerBanner` is spread in for a sandbox provider alone; otherwise the key is absent, not
  // null.
  return {
    contacts: contactCounts(company),
    ...campaignFigures(company),
    senders: standings(allSenders(company)),
    domains: standings(sendingDomainsOf(company).where({ kind: 'sending' })),
    deliverability: deliverabilityOf(company),
    usage: { sendingSuspended: !!suspension, suspendedReason: suspension?.reason ?? null },
    ...(provider === 'sandbox' && { providerBanner: provider }),
  };
}

function contactCounts(company: CompanyContext): MailOverview['contacts'] {
  const contacts = contactsOf(company);
  const active = { archived: false };
  const since = timestamp(company.clock, -PERIOD_MS);
  // `total` takes contacts of whatever status, so it need not equal subscribed plus unsubscribed.
  return {
    total: contacts.count(active),
    subscribed: contacts.count({ ...active, status: 'subscribed' }),
    unsubscribed: contacts.count({ ...active, status: 'unsubscribed' }),
    newLast30Days: contacts.count({ ...active, createdAt: { from: since } }),
  };
}

function campaignFigures(company: CompanyContext): Pick<MailOverview, 'campaigns' | 'recent'> {
  const campaigns = campaignsOf(company).where({ archived: false });
  const count = (...statuses: string[]) =>
    campaigns.filter(({ status }) => statuses.includes(status)).length;
  const since = timestamp(company.clock, -PERIOD_MS);
  const touched = ({ sentAt, updatedAt }: (typeof campaigns)[number]) => sentAt ?? updatedAt;
  // Compares timestamps as text, which follows time only while they share one fixed-width format.
  // The array is sorted in place, which the counts below don't mind.
  const newest = campaigns.sort((one, other) => touched(other).localeCompare(touched(one)));
  return {
    campaigns: {
      drafts: count('draft', 'ready'),
      scheduled: count('scheduled'),
      sending: count('sending'),
      sentLast30Days: campaigns.filter(({ sentAt }) => sentAt && sentAt >= since).length,
    },
    recent: newest
      .slice(0, RECENT)
      .map(({ id, name, status, sentAt, updatedAt }) => ({ id, name, status, sentAt, updatedAt })),
  };
}

/**
 * Other statuses fall out of both counts: a failed sender is neither verified nor pending.
 */
function standings(all: readonly { status: string }[]) {
  const count = (wanted: string) => all.filter(({ status }) => status === wanted).length;
  return { verified: count('verified'), pending: count('pending') };
}
