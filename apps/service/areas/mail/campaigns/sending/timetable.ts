/*
 * Works out when each contact gets a campaign, and gives queued mails new times when the old ones
 * no longer hold. Without smart timing everybody is due now. With it, the hours in which a contact
 * opened or clicked earlier mail become a habit, and sendTimeOf weighs it against the habit of the
 * whole group and the campaign's window.
 */
import { isValidTimeZone } from '#contracts/time-zones.ts';
import { contactsOf, type StoredContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import type { StoredCampaign } from '#service/areas/mail/campaigns/campaigns.ts';
import { mailsOf, type StoredMail } from '#service/areas/mail/delivery/mails.ts';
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
  // Read once, so that all contacts are planned from the same moment.
  const now = company.clock.now();
  if (sendTiming !== 'smart') {
    const dueAt = new Date(now).toISOString();
    return new Map(contacts.map(({ id }) => [id, { dueAt }]));
  }
  const readers = contacts.map((contact) => {
    // A missing or invalid time zone falls back on the campaign's, and own stays null so that the
    // timing can tell.
    const own = contact.timezone && isValidTimeZone(contact.timezone) ? contact.timezone : null;
    const zone = own ?? timezone;
    return { id: contact.id, own, zone, hours: readingHours(company, contact.id, zone) };
  });
  // The shared habit comes from the contacts of this call, not the whole audience. With four
  // readings, three of them at 9, it is hour 9 with a confidence of 3 / (4 + 2) = 0.5.
  const everybody = habitOf(readers.flatMap(({ hours }) => hours));
  return new Map(
    readers.map(({ id, own, zone, hours }) => {
      const facts = { now, zone, window: smartWindow, own: habitOf(hours), company: everybody };
      const { at, reason } = sendTimeOf(facts);
      const borrowed = zone === 'UTC' ? ':utc_tz' : ':campaign_tz';
      // A borrowed zone is noted after the reason, as in contact_history:campaign_tz. An immediate
      // time depends on no zone and gets no such note.
      const timing = own || reason === 'immediate' ? reason : reason + borrowed;
      return [id, { dueAt: new Date(at).toISOString(), timing }];
    }),
  );
}

/** For mail that was held back, or whose time passed while its campaign stood still. */
export function planAnew(
  company: CompanyContext,
  campaign: StoredCampaign,
  mails: readonly StoredMail[],
): void {
  const contacts = mails.flatMap(
    ({ contactId }) => contactsOf(company).find(contactId ?? '') ?? [],
  );
  const timetable = timetableFor(company, campaign, contacts);
  const now = new Date(company.clock.now()).toISOString();
  for (const mail of mails) {
    // A mail whose contact is gone is due now, so it does not stay behind in the queue; its old
    // timing is kept.
    const planned = timetable.get(mail.contactId ?? '') ?? { dueAt: now };
    mailsOf(company).save({ ...mail, ...planned });
  }
}

/**
 * Takes in all mail to this contact, not just campaigns, and reads the hours in the zone for which
 * the new time is planned.
 */
function readingHours(company: CompanyContext, contactId: string, zone: string): number[] {
  return mailsOf(company)
    .where({ contactId })
    .flatMap(({ events }) => events)
    .filter(({ type }) => type === 'opened' || type === 'clicked')
    .map(({ at }) => hourIn(zone, at));
}
