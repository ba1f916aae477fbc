import { randomUUID } from 'node:crypto';
import type { ChosenValues, ContactProfileValues } from '#contracts/mail/audience/contact-calls.ts';
import type { ContactStatus } from '#contracts/mail/audience/contacts.ts';
import { fieldsOf } from '#rules/records/fields-of.ts';
import { tellAudience } from '#service/areas/mail/audience/audience-events.ts';
import { chooseStatus, firstStatus } from '#service/areas/mail/audience/consent/consent.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { knownAttributes } from './attributes.ts';
import { addressOf, contactsOf, findContact, type StoredContact } from './contacts.ts';
import { leaveList, listIdsOf } from './memberships.ts';

const LEFT: ReadonlySet<ContactStatus> = new Set(['unsubscribed', 'bounced', 'complained']);

export interface ContactOrigin {
  /** "manual", "import", "form" or the name of a shop. */
  source: string;
  status: ContactStatus;
  /** Where the consent was given, in words. */
  consentSource?: string | undefined;
  reference?: string | undefined;
  said?: StoredContact['consent']['said'];
  isFromFile?: boolean;
}

/**
 * For an address that stands in no contact, or in an archived one, which comes back with what was
 * known, as far as nothing else is said now. Who had left
 * the company's mail, or said no to it, still has: only they, or an edit that says so, can change that.
 */
export function addContact(
  company: CompanyContext,
  email: string,
  profile: Partial<ContactProfileValues>,
  { source, status, consentSource = '', reference, said, isFromFile }: ContactOrigin,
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
    ...(former ? { ...profileOf(former), ...entered(profile) } : profile),
    attributes: { ...former?.attributes, ...knownAttributes(company, profile.attributes ?? {}) },
    source,
    status,
    consent: { status: '', source: '', at: '', reference: '' },
    createdAt: now,
    updatedAt: now,
    lastActivityAt: former?.lastActivityAt ?? '',
    archived: false,
    version: (former?.version ?? 0) + 1,
  };
  if (former && (LEFT.has(former.status) || former.consent.said === 'no')) {
    const { status: left, consent } = former;
    return contactsOf(company).save({ ...contact, status: left, consent });
  }
  const consent = { source: consentSource, reference, said, isFromFile };
  return contactsOf(company).save(firstStatus(company, contact, status, consent));
}

const profileOf = (contact: StoredContact) =>
  fieldsOf(contact, 'firstName', 'lastName', 'company', 'phone', 'locale', 'timezone', 'tags');

/** An empty field of a form takes nothing away. */
function entered(profile: Partial<ContactProfileValues>): Partial<ContactProfileValues> {
  return Object.fromEntries(Object.entries(profile).filter(([, value]) => value?.length));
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

/** Adds what an import or a company's own software knows. It takes nothing away, nor any consent. */
export function supplementContact(
  company: CompanyContext,
  contact: StoredContact,
  { tags = [], attributes = {}, ...profile }: Partial<ContactProfileValues>,
): StoredContact {
  return saveContact(company, {
    ...contact,
    ...profile,
    tags: [...new Set([...contact.tags, ...tags])],
    attributes: { ...contact.attributes, ...knownAttributes(company, attributes) },
    version: contact.version + 1,
  });
}

/** The whole form of a member: what it leaves out is empty now, the status apart. */
export function editContact(
  company: CompanyContext,
  contact: StoredContact,
  { status, consent, ...profile }: ContactProfileValues & ChosenValues,
): StoredContact {
  const source = consent?.source ?? '';
  const given = { source, said: source ? 'yes' : undefined } as const;
  const edited: StoredContact = {
    ...contact,
    phone: undefined,
    locale: undefined,
    timezone: undefined,
    ...profile,
    attributes: knownAttributes(company, profile.attributes),
    consent: { ...contact.consent, source },
  };
  const isKept = !status || status === contact.status;
  return saveContact(company, isKept ? edited : chooseStatus(company, edited, status, given));
}

/** For a member's one press. */
export function changeStatus(
  company: CompanyContext,
  contact: StoredContact,
  status: ContactStatus,
): StoredContact {
  return saveContact(company, chooseStatus(company, contact, status));
}

/** They leave their lists, and come back only when somebody adds them anew. */
export function archiveContact(company: CompanyContext, contact: StoredContact): StoredContact {
  for (const listId of listIdsOf(company, contact.id)) leaveList(company, listId, [contact.id]);
  return saveContact(company, { ...contact, archived: true });
}
