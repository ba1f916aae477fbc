/*
 * Turns a contact into the values a form edits, and those values back into a request body.
 * contactFormValues gives every gap a default, so that a new contact and a stored one fit the same
 * form. contactRequestBody trims the texts and hands the attributes to a helper that converts them
 * by their type. The body lacks address, lists and status, so a caller has to send these itself.
 * editedStatus and isComingBack compare the form with the stored contact.
 */
import type { ContactProfileValues } from '#contracts/mail/audience/contact-calls.ts';
import {
  type AttributeValue,
  CHOSEN_STATUSES,
  type Contact,
  type ContactAttribute,
} from '#contracts/mail/audience/contacts.ts';
import { splitCommaList } from '#mail/kit/mail-formats.ts';
import { attributeValue } from '#rules/mail/attribute-values.ts';

type ChosenStatus = (typeof CHOSEN_STATUSES)[number];

/** What the form holds: texts, as they are typed. */
export interface ContactFormValues {
  email: string;
  firstName: string;
  lastName: string;
  company: string;
  phone: string;
  locale: '' | 'en' | 'ar';
  timezone: string;
  tags: string;
  status: ChosenStatus;
  consentSource: string;
  /** By the key of the attribute. */
  attributes: Record<string, string>;
  listIds: string[];
}

/**
 * Without a contact this gives the blank form with the status 'subscribed'. A stored status
 * outside CHOSEN_STATUSES also reads 'subscribed' here. Tags ['a', 'b'] become 'a, b', an
 * attribute 5 becomes '5', and null becomes ''.
 */
export function contactFormValues(contact?: Contact): ContactFormValues {
  const attributes = Object.entries(contact?.attributes ?? {});
  return {
    email: contact?.email ?? '',
    firstName: contact?.firstName ?? '',
    lastName: contact?.lastName ?? '',
    company: contact?.company ?? '',
    phone: contact?.phone ?? '',
    locale: contact?.locale ?? '',
    timezone: contact?.timezone ?? '',
    tags: contact?.tags.join(', ') ?? '',
    status: CHOSEN_STATUSES.find((status) => status === contact?.status) ?? 'subscribed',
    consentSource: contact?.consent.source ?? '',
    attributes: Object.fromEntries(attributes.map(([key, value]) => [key, String(value ?? '')])),
    listIds: contact?.lists?.map(({ id }) => id) ?? [],
  };
}

/** Everything but address, lists and status. What is empty is left out, which clears it. */
export function contactRequestBody(
  values: ContactFormValues,
  attributes: readonly ContactAttribute[],
): ContactProfileValues & { consent?: { source: string } } {
  // Spreading an empty text adds no key, so a blank source leaves out the whole consent object.
  // Phone, locale and time zone work the same way, while the names and the company are sent even
  // as ''.
  const consentSource = values.consentSource.trim();
  return {
    firstName: values.firstName.trim(),
    lastName: values.lastName.trim(),
    company: values.company.trim(),
    ...(values.phone.trim() && { phone: values.phone.trim() }),
    ...(values.locale && { locale: values.locale }),
    ...(values.timezone.trim() && { timezone: values.timezone.trim() }),
    tags: splitCommaList(values.tags),
    attributes: attributeRequestValues(values.attributes, attributes),
    ...(consentSource && { consent: { source: consentSource } }),
  };
}

/** Sent only when somebody chose another one: a reader may have left while the form was open. */
export function editedStatus(status: ChosenStatus, contact: Contact): { status?: ChosenStatus } {
  // The comparison is with what the form showed at first, not with the raw status. A contact whose
  // status cannot be chosen was shown as 'subscribed', so leaving that untouched sends nothing.
  return status === contactFormValues(contact).status ? {} : { status };
}

/** Then somebody has to know where they asked for it. */
export function isComingBack({ status }: ContactFormValues, contact: Contact | undefined): boolean {
  // Either sign is enough: the status, or a recorded "no" under another status. Without a contact
  // both are false.
  const hasRefused = contact?.status === 'unsubscribed' || contact?.consent.said === 'no';
  return status === 'subscribed' && hasRefused;
}

function attributeRequestValues(
  written: Readonly<Record<string, string>>,
  attributes: readonly ContactAttribute[],
): Record<string, AttributeValue> {
  // The definitions lead, so a written value whose key has no definition is dropped. The test is
  // for undefined and null, not for falsy values: 0 or false would still be sent.
  const values = attributes.flatMap(({ key, type }) => {
    const value = attributeValue(type, written[key] ?? '');
    return value === undefined || value === null ? [] : [[key, value] as const];
  });
  return Object.fromEntries(values);
}
