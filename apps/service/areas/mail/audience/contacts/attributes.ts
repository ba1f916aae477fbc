/*
 * Keeps the attributes that a company defines and ties them to its contacts, which hold their
 * values by attribute key. Written values are sifted through the definitions, and deleting a
 * definition takes its values along.
 */
import type { AttributeValue, ContactAttribute } from '#contracts/mail/audience/contacts.ts';
import { attributeValue } from '#rules/mail/attribute-values.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import { contactsOf } from './contacts.ts';

export const attributesOf = companyCollection<ContactAttribute>('mail/contact-attributes', {
  indexes: [['key']],
});

/** Only of attributes that exist, and only what fits their type. */
export function knownAttributes(
  company: CompanyContext,
  written: Readonly<Record<string, AttributeValue>>,
): Record<string, AttributeValue> {
  const known = attributesOf(company).all();
  // Goes by the definitions, so a written key without one is dropped. A missing, empty or unfit
  // value leaves no entry.
  const values = known.flatMap(({ key, type }) => {
    const value = attributeValue(type, written[key] ?? null);
    return value === undefined || value === null ? [] : [[key, value] as const];
  });
  return Object.fromEntries(values);
}

export function deleteAttribute(company: CompanyContext, id: string): void {
  // Read before the removal, since the contacts know the attribute only by its key.
  const { key } = attributesOf(company).get(id);
  attributesOf(company).remove(id);
  const contacts = contactsOf(company);
  for (const { attributes, ...contact } of contacts.all()) {
    const { [key]: gone, ...others } = attributes;
    // Contacts that never had a value are not written again.
    if (gone !== undefined) contacts.save({ ...contact, attributes: others });
  }
}
