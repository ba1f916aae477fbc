import type { Contact } from '#contracts/mail/audience/contacts.ts';

type Known = Pick<Contact, 'email'> &
  Partial<Pick<Contact, 'firstName' | 'lastName' | 'company' | 'phone' | 'attributes'>>;

/** What the tags of a design say to this person. Custom attributes go by their keys. */
export function mergeValuesOf(contact: Known): Record<string, string> {
  const { email, firstName = '', lastName = '', company = '', phone = '', attributes } = contact;
  const custom = Object.entries(attributes ?? {}).map(([key, value]) => [key, String(value ?? '')]);
  return {
    ...Object.fromEntries(custom),
    email,
    first_name: firstName,
    last_name: lastName,
    company,
    phone,
  };
}
