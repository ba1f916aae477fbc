/*
 * Records what is heard of a mail and carries the consequences further. recordMailEvent first
 * saves the event with the mail, then either tells the audience of a reader's interest or ends the
 * consent, and last calls the listeners, which are kept per service.
 */
import { tellAudience } from '#service/areas/mail/audience/audience-events.ts';
import { endConsent, endingOf } from '#service/areas/mail/audience/consent/consent.ts';
import { contactHeard } from '#service/areas/mail/audience/contacts/contacts.ts';
import { findAccountByEmail } from '#service/directory/accounts.ts';
import { findMember } from '#service/directory/members.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { keptInMemory } from '#service/store/memory.ts';
import { firstEvent, type MailEvent, mailsOf, type StoredMail } from './mails.ts';

type Listener = (company: CompanyContext, mail: StoredMail, event: MailEvent) => void;

const listenersIn = keptInMemory(() => new Set<Listener>());

/** Heard inside the transaction that records it, with the mail as it now stands. */
export function onMailEvent(host: AreaHost, listener: Listener): void {
  listenersIn(host).add(listener);
}

/** People can come back to a mail, even to leave anew after a return; all else happens once. */
export function recordMailEvent(
  company: CompanyContext,
  mailId: string,
  { type, detail }: Omit<MailEvent, 'at'>,
): void {
  const mail = mailsOf(company).get(mailId);
  const isReading = type === 'opened' || type === 'clicked';
  // Asked of the mail before the new event is added; afterwards it would never be the first.
  const isFirst = !firstEvent(mail, type);
  // A second `delivered` or `bounced` stops here, with nothing saved and no listener called, so
  // reporting one twice is harmless. A second `opened` goes on.
  if (!isFirst && !isReading && type !== 'unsubscribed') return;
  const event = { type, at: timestamp(company.clock), ...(detail && { detail }) };
  const heard = mailsOf(company).save({ ...mail, events: [...mail.events, event] });
  const ending = endingOf(event);
  if (isReading) tellOfReader(company, heard, type, isFirst);
  else if (ending && !isTried(company, heard, type)) endConsent(company, heard, ending);
  for (const listener of listenersIn(company)) listener(company, heard, event);
}

/** A colleague who tries the way out of a test mail does not leave. */
function isTried(
  company: CompanyContext,
  { isTest, email }: StoredMail,
  type: MailEvent['type'],
): boolean {
  if (!isTest || type !== 'unsubscribed') return false;
  // Lowercased because the mail keeps the address as it was written.
  const account = findAccountByEmail(company, email.toLowerCase());
  return account !== undefined && findMember(company, account.id) !== undefined;
}

function tellOfReader(
  company: CompanyContext,
  { contactId, source }: StoredMail,
  type: 'opened' | 'clicked',
  isFirst: boolean,
): void {
  if (!contactId) return;
  // Every opening or click counts as a sign of life, while the audience hears of a campaign only
  // the first time.
  contactHeard(company, contactId);
  // A source such as `campaign spring` splits into the kind `campaign` and the id `spring`.
  const [kind, campaignId = ''] = source.split(' ');
  if (kind === 'campaign' && isFirst) {
    tellAudience(company, { type: `campaign_${type}`, campaignId, contactId });
  }
}
