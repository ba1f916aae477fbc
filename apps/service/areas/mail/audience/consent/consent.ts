import type { AnswerMeaning } from '#contracts/mail/audience/contact-imports.ts';
import {
  type Contact,
  type ContactStatus,
  LASTING_REASONS,
} from '#contracts/mail/audience/contacts.ts';
import {
  contactsOf,
  findContact,
  pendingReasonOf,
  type StoredContact,
} from '#service/areas/mail/audience/contacts/contacts.ts';
import { hasLeftAsReader } from '#service/areas/mail/audience/contacts/memberships.ts';
import { listsInUse } from '#service/areas/mail/audience/lists/contact-lists.ts';
import { sendingStandingOf } from '#service/areas/mail/sending-standing.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { type Hindrance, hindranceOf, type MailPurpose } from './skipped-recipients.ts';
import { findSuppression, liftSuppression, suppress, suppressionsOf } from './suppressions.ts';

/** Why this address gets no such mail now, or null. Asked anew whenever a mail is about to leave. */
export function hindranceTo(
  company: CompanyContext,
  purpose: MailPurpose,
  email: string,
): Hindrance | null {
  if (sendingStandingOf(company).suspension)
    return { status: 'skipped', errorCode: 'SENDING_SUSPENDED' };
  return hindranceOf(purpose, findContact(company, email), findSuppression(company, email));
}

/** For the page of a contact. */
export function reachOf(
  company: CompanyContext,
  contact: StoredContact,
): NonNullable<Contact['reach']> {
  const { id, email } = contact;
  const hindrance = hindranceTo(company, { kind: 'marketing' }, email);
  const entry = hindrance?.status === 'suppressed' ? findSuppression(company, email) : undefined;
  const left = listsInUse(company).filter((list) => hasLeftAsReader(company, list.id, id));
  const reason = hindrance?.errorCode === 'NOT_SUBSCRIBED' && pendingReasonOf(contact);
  return {
    hindrance: reason || (hindrance?.errorCode ?? null),
    ...(entry && { since: entry.createdAt, source: entry.source }),
    leftLists: left.map(({ id, name }) => ({ id, name })),
  };
}

/** The same of consent alone, for counting an audience: it reads the suppression list once. */
export function marketingHindrances(company: CompanyContext) {
  const suppressions = new Map(
    suppressionsOf(company)
      .all()
      .map((suppression) => [suppression.email, suppression]),
  );
  return (contact: StoredContact): Hindrance | null =>
    hindranceOf({ kind: 'marketing' }, contact, suppressions.get(contact.address));
}

/** What ends a contact's mail, by what was heard of it. */
const ENDINGS = {
  bounced: { status: 'bounced', reason: 'hard_bounce' },
  complaint: { status: 'complained', reason: 'complaint' },
  unsubscribed: { status: 'unsubscribed', reason: 'unsubscribe' },
} as const;
export type Ending = keyof typeof ENDINGS;

/** A soft bounce, of a full mailbox perhaps, ends nothing. */
export function endingOf({ type, detail }: { type: string; detail?: string }): Ending | undefined {
  return type in ENDINGS && detail !== 'soft' ? (type as Ending) : undefined;
}

/** What a reader or the mail itself says. Forms that members have open must not undo it. */
export function endConsent(
  company: CompanyContext,
  { email, subject, isFromFile }: { email: string; subject: string; isFromFile?: boolean },
  ending: Ending,
): void {
  const { status, reason } = ENDINGS[ending];
  suppress(company, { email, reason, source: subject, isFromFile });
  const contact = findContact(company, email);
  // Who complained and then unsubscribes has still complained.
  const isKnown = contact?.status === 'bounced' || contact?.status === 'complained';
  if (!contact || (isKnown && ending === 'unsubscribed')) return;
  const updatedAt = timestamp(company.clock);
  const { version } = contact;
  contactsOf(company).save({
    ...withStatus(company, contact, status),
    updatedAt,
    version: version + 1,
  });
}

/** The consent that somebody gives, and how that is known. */
interface Given {
  source: string;
  reference?: string | undefined;
  /** When it is their own word, and not what was said for a whole list. */
  said?: StoredContact['consent']['said'];
  isFromFile?: boolean;
}

/**
 * For a contact that is new, or back from the archive: what its address was closed for before
 * counts more than what whoever adds it believes.
 */
export function firstStatus(
  company: CompanyContext,
  contact: StoredContact,
  status: ContactStatus,
  given: Given,
): StoredContact {
  const reason = findSuppression(company, contact.email)?.reason;
  const ending = Object.values(ENDINGS).find((one) => one.reason === reason);
  return withStatus(company, contact, ending?.status ?? status, given);
}

/**
 * A member's word. Who left by themselves or said no comes back only when the member says where they
 * asked for it, and nobody does after a bounce or a complaint.
 */
export function chooseStatus(
  company: CompanyContext,
  contact: StoredContact,
  status: ContactStatus,
  given: Given = { source: '' },
): StoredContact {
  if (status !== 'subscribed') return withStatus(company, contact, status, given);
  const reason = findSuppression(company, contact.email)?.reason ?? '';
  const isRefused = contact.consent.said === 'no' || reason === 'unsubscribe';
  if (LASTING_REASONS.has(reason) || (isRefused && !given.source)) return contact;
  return comeBack(company, contact, given);
}

/** What an import or the company's own software knows of somebody who never spoke for themselves. */
export function acceptConsent(
  company: CompanyContext,
  contact: StoredContact,
  given: Given,
): StoredContact {
  return isOpen(contact) && given.source
    ? chooseStatus(company, contact, 'subscribed', given)
    : contact;
}

/** Somebody signed up with this address: until it is confirmed, that proves nothing. */
export function awaitConfirmation(company: CompanyContext, contact: StoredContact): StoredContact {
  if (contact.status !== 'pending' || contact.consent.said) return contact;
  return withStatus(company, contact, 'pending', { source: '', said: 'unconfirmed' });
}

/**
 * A list replaces what an earlier list said of somebody, and never their own word. Without a
 * `meaning` nobody was asked, and it is taken for one of subscribers.
 */
export function hearFromFile(
  company: CompanyContext,
  contact: StoredContact,
  meaning: AnswerMeaning | undefined,
  { consentSource, reference }: { consentSource: string; reference: string },
): StoredContact {
  if (!meaning) return acceptConsent(company, contact, { source: consentSource, reference });
  const hasLeftByFile = findSuppression(company, contact.email)?.isFromFile;
  if (meaning === 'silent' || !(hasLeftByFile || isOpen(contact))) return contact;
  const heard = { reference, isFromFile: true };
  // A yes in the list proves itself, where the member names no other proof.
  return meaning === 'wants'
    ? comeBack(company, contact, { ...heard, source: consentSource || reference, said: 'yes' })
    : withStatus(company, contact, 'pending', { ...heard, source: '', said: 'no' });
}

/** Their own word is not known so far, and nobody has ended their mail. */
function isOpen({ status, consent: { said, isFromFile } }: StoredContact): boolean {
  // A sign-up that nobody has confirmed is no word of theirs.
  const hasOwnWord = (said === 'yes' || said === 'no') && !isFromFile;
  return !hasOwnWord && (status === 'pending' || status === 'subscribed');
}

/** By the person's own wish. Only an address that is closed for other reasons stays so. */
export function comeBack(
  company: CompanyContext,
  contact: StoredContact,
  given: Given,
): StoredContact {
  const suppression = findSuppression(company, contact.email);
  if (suppression?.reason === 'unsubscribe') liftSuppression(company, suppression.id);
  return withStatus(company, contact, 'subscribed', given);
}

/** A consent that stands keeps its day and its proof; taking it back does not undo that it was given. */
function withStatus(
  { clock }: CompanyContext,
  contact: StoredContact,
  status: ContactStatus,
  { source, reference = '', said, isFromFile }: Given = { source: '' },
): StoredContact {
  const { consent } = contact;
  const heard = said && { said, isFromFile };
  if (status !== 'subscribed') {
    const known = consent.source ? consent : { ...consent, source, reference };
    return { ...contact, status, consent: { ...known, status, ...heard } };
  }
  if (contact.status === 'subscribed' && consent.source)
    return { ...contact, consent: { ...consent, ...heard } };
  const firstAt = consent.firstAt || consent.at;
  const at = timestamp(clock);
  const given = { status, source, at, reference, ...(firstAt && { firstAt }), ...heard };
  return { ...contact, status, consent: given };
}
