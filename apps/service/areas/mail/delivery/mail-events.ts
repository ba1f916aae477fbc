import { tellAudience } from '#service/areas/mail/audience/audience-events.ts';
import {
  contactHeard,
  contactsOf,
  findContact,
  withStatus,
} from '#service/areas/mail/audience/contacts/contacts.ts';
import { suppress } from '#service/areas/mail/audience/contacts/suppressions.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { keptInMemory } from '#service/store/memory.ts';
import { firstEvent, type MailEvent, mailsOf, type StoredMail } from './mails.ts';

type Listener = (company: CompanyContext, mail: StoredMail, event: MailEvent) => void;

const listenersIn = keptInMemory(() => new Set<Listener>());

/** What ends a contact's mail, by what was heard. */
const ENDINGS = {
  bounced: { status: 'bounced', reason: 'hard_bounce' },
  complaint: { status: 'complained', reason: 'complaint' },
  unsubscribed: { status: 'unsubscribed', reason: 'unsubscribe' },
} as const;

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
  const isFirst = !firstEvent(mail, type);
  if (!isFirst && !isReading && type !== 'unsubscribed') return;
  const event = { type, at: timestamp(company.clock), ...(detail && { detail }) };
  const heard = mailsOf(company).save({ ...mail, events: [...mail.events, event] });
  if (isReading) tellOfReader(company, heard, type, isFirst);
  else if (type in ENDINGS && detail !== 'soft')
    endMailTo(company, heard, type as keyof typeof ENDINGS);
  for (const listener of listenersIn(company)) listener(company, heard, event);
}

function tellOfReader(
  company: CompanyContext,
  { contactId, source }: StoredMail,
  type: 'opened' | 'clicked',
  isFirst: boolean,
): void {
  if (!contactId) return;
  contactHeard(company, contactId);
  const [kind, campaignId = ''] = source.split(' ');
  if (kind === 'campaign' && isFirst) {
    tellAudience(company, { type: `campaign_${type}`, campaignId, contactId });
  }
}

function endMailTo(company: CompanyContext, mail: StoredMail, ending: keyof typeof ENDINGS): void {
  const { status, reason } = ENDINGS[ending];
  suppress(company, { email: mail.email, reason, source: mail.subject });
  const contact = findContact(company, mail.email);
  // Who complained and then unsubscribes has still complained.
  const isKnown = contact?.status === 'bounced' || contact?.status === 'complained';
  if (contact && !(isKnown && ending === 'unsubscribed')) {
    contactsOf(company).save(withStatus(company, contact, status, { source: mail.subject }));
  }
}
