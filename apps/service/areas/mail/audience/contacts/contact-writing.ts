import { randomUUID } from 'node:crypto';
import type { ContactProfileValues } from '#contracts/mail/contact-calls.ts';
import type { ContactStatus } from '#contracts/mail/contacts.ts';
import { tellAudience } from '#service/areas/mail/audience/audience-events.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { knownAttributes } from './attributes.ts';
import { addressOf, contactsOf, findContact, type StoredContact, withStatus } from './contacts.ts';

export interface ContactOrigin {
  /** "manual", "import", "form" or the name of a shop. */
  source: string;
  status: ContactStatus;
  /** Where the consent was given, in words. */
  consentSource?: string | undefined;
  reference?: string | undefined;
}

/** For an address that stands in no contact, or in an archived one, which comes back. */
export function addContact(
  company: CompanyContext,
  email: string,
  profile: Partial<ContactProfileValues>,
  { source, status, consentSource = '', reference }: ContactOrigin,
): StoredContact {
  const now = timestamp(company.clock);
  const former = findContact(company, email);
  const contact: StoredContact = {
    id: former?.id ?? randomUUID(),
    email: email.trim(),
    address: addressOf(email),
    firstName: '',
    lastName: '',
    company: '',
    tags: [],
    ...profile,
    attributes: knownAttributes(company, profile.attributes ?? {}),
    source,
    status,
    consent: { status: '', source: '', at: '', reference: '' },
    createdAt: now,
    updatedAt: now,
    lastActivityAt: former?.lastActivityAt ?? '',
    archived: false,
    version: (former?.version ?? 0) + 1,
  };
  const consent = { source: consentSource, reference };
  return contactsOf(company).save(withStatus(company, contact, status, consent));
}

/** Tells journeys of each attribute that has another value now. */
export function saveContact(company: CompanyContext, contact: StoredContact): StoredContact {
  const before = contactsOf(company).get(contact.id);
  const saved = contactsOf(company).save({ ...contact, updatedAt: timestamp(company.clock) });
  const keys = new Set([...Object.keys(before.attributes), ...Object.keys(saved.attributes)]);
  for (const key of keys) {
    if (before.attributes[key] === saved.attributes[key]) continue;
    tellAudience(company, { type: 'attribute_changed', contactId: contact.id, key });
  }
  return saved;
}
