import { isValidTimeZone } from '#contracts/time-zones.ts';
import type { StoredContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import type { StoredCampaign } from '#service/areas/mail/campaigns/campaigns.ts';
import { mailsOf } from '#service/areas/mail/delivery/mails.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { habitOf, hourIn, sendTimeOf } from './send-times.ts';

interface PlannedMail {
  dueAt: string;
  /** Only where each reader has a time of their own. */
  timing?: string;
}

/** When each of these people gets the campaign. */
export function timetableFor(
  company: CompanyContext,
  { sendTiming, smartWindow, timezone }: StoredCampaign,
  contacts: readonly StoredContact[],
): Map<string, PlannedMail> {
  const now = company.clock.now();
  if (sendTiming !== 'smart') {
    const dueAt = new Date(now).toISOString();
    return new Map(contacts.map(({ id }) => [id, { dueAt }]));
  }
  const readers = contacts.map((contact) => {
    const own = contact.timezone && isValidTimeZone(contact.timezone) ? contact.timezone : null;
    const zone = own ?? timezone;
    return { id: contact.id, own, zone, hours: readingHours(company, contact.id, zone) };
  });
  const everybody = habitOf(readers.flatMap(({ hours }) => hours));
  return new Map(
    readers.map(({ id, own, zone, hours }) => {
      const facts = { now, zone, window: smartWindow, own: habitOf(hours), company: everybody };
      const { at, reason } = sendTimeOf(facts);
      const borrowed = zone === 'UTC' ? ':utc_tz' : ':campaign_tz';
      const timing = own || reason === 'immediate' ? reason : reason + borrowed;
      return [id, { dueAt: new Date(at).toISOString(), timing }];
    }),
  );
}

function readingHours(company: CompanyContext, contactId: string, zone: string): number[] {
  return mailsOf(company)
    .where({ contactId })
    .flatMap(({ events }) => events)
    .filter(({ type }) => type === 'opened' || type === 'clicked')
    .map(({ at }) => hourIn(zone, at));
}
