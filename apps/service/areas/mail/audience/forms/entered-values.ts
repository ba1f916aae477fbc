import { MailAddress } from '#contracts/mail/audience/contact-calls.ts';
import type { AttributeValue } from '#contracts/mail/audience/contacts.ts';
import type { SignupFormField } from '#contracts/mail/audience/signup-forms.ts';
import { CONTACT_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { attributeValue } from '#rules/mail/attribute-values.ts';
import { toLatinDigits } from '#rules/reading/typed-digits.ts';

/** As a browser sends it: texts by the keys of the fields. A box that is not ticked is missing. */
export type Entered = Readonly<Record<string, string | undefined>>;

const PROFILE_FIELDS = {
  first_name: 'firstName',
  last_name: 'lastName',
  company: 'company',
  phone: 'phone',
} as const;

/** What a subscriber says of themselves. */
export interface EnteredProfile {
  email: string;
  firstName?: string;
  lastName?: string;
  company?: string;
  phone?: string;
  attributes: Record<string, AttributeValue>;
}

/** Longer texts than a contact can hold are wrong rather than cut. */
const LONGEST: Record<string, number> = {
  first_name: CONTACT_LENGTHS.name,
  last_name: CONTACT_LENGTHS.name,
  company: CONTACT_LENGTHS.company,
  phone: CONTACT_LENGTHS.phone,
};

export function readEntered(
  fields: readonly SignupFormField[],
  entered: Entered,
): { profile: EnteredProfile; wrong: SignupFormField[] } {
  const profile: EnteredProfile = { email: '', attributes: {} };
  const wrong: SignupFormField[] = [];
  for (const field of fields) {
    const value = readValue(field, entered[field.key]?.trim() ?? '');
    const isMissing = value === undefined || (field.type === 'boolean' && !value);
    if (value === null || (isMissing && field.required)) wrong.push(field);
    else if (value !== undefined) setValue(profile, field.key, value);
  }
  return { profile, wrong };
}

/** Undefined when nothing was entered, null when it is not what the field asks for. */
function readValue({ key, type }: SignupFormField, text: string): AttributeValue | undefined {
  if (type === 'boolean') return text !== '';
  if (text === '') return undefined;
  if (text.length > (LONGEST[key] ?? CONTACT_LENGTHS.attributeValue)) return null;
  if (type === 'email') return MailAddress.safeParse(text).data ?? null;
  return attributeValue(type, key === 'phone' ? toLatinDigits(text) : text) ?? null;
}

function setValue(profile: EnteredProfile, key: string, value: string | number | boolean): void {
  if (key === 'email') profile.email = String(value);
  else if (isProfileField(key)) profile[PROFILE_FIELDS[key]] = String(value);
  else profile.attributes[key] = value;
}

export function isProfileField(key: string): key is keyof typeof PROFILE_FIELDS {
  return Object.hasOwn(PROFILE_FIELDS, key);
}
