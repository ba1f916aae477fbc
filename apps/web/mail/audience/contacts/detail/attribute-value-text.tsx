/*
 * Turns one stored attribute value into readable text, choosing the form by the value itself and,
 * for dates, by the attribute's type.
 */
import type { AttributeValue, ContactAttribute } from '#contracts/mail/audience/contacts.ts';
import { useContactText } from '#mail/audience/contacts/contact-texts.ts';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { formatWorkDate } from '#rules/texts/formats.ts';

interface AttributeValueTextProps {
  attribute: ContactAttribute;
  value: AttributeValue | undefined;
}

export function AttributeValueText({ attribute, value }: AttributeValueTextProps) {
  const { t, language } = useContactText();
  // Only real gaps become a dash: false goes on to 'no', and 0 is formatted as a number.
  if (value === undefined || value === null || value === '') return '—';
  if (typeof value === 'boolean') return t(value ? 'yes' : 'no');
  if (attribute.type === 'date') return formatWorkDate(String(value), language);
  if (typeof value === 'number') return formatMailNumber(value, language);
  return <bdi>{value}</bdi>;
}
