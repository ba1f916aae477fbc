/*
 * Decides whether a mail may leave, by handing purpose, contact and suppression to hindranceOf;
 * null means nothing hinders it. askGate looks everything up for one address, while marketingGate
 * returns a check to be used on many contacts.
 */
import { findContact, type StoredContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import {
  findSuppression,
  suppressionsOf,
} from '#service/areas/mail/audience/contacts/suppressions.ts';
import { sendingStandingOf } from '#service/areas/mail/sending-standing.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { type Hindrance, hindranceOf, type MailPurpose } from './gate-rules.ts';

/** For one mail that is about to leave. */
export function askGate(
  company: CompanyContext,
  purpose: MailPurpose,
  email: string,
): Hindrance | null {
  // A suspended company sends nothing, so this comes before any look at the reader.
  if (sendingStandingOf(company).suspension)
    return { status: 'skipped', errorCode: 'SENDING_SUSPENDED' };
  return hindranceOf(purpose, findContact(company, email), findSuppression(company, email));
}

/** For counting an audience: it reads the suppression list once. */
export function marketingGate(company: CompanyContext) {
  // Read when the gate is made: a suppression added later is not seen by the returned check, so
  // make a new one for each count.
  const suppressions = new Map(
    suppressionsOf(company)
      .all()
      .map((suppression) => [suppression.email, suppression]),
  );
  return (contact: StoredContact): Hindrance | null =>
    hindranceOf({ kind: 'marketing' }, contact, suppressions.get(contact.address));
}
