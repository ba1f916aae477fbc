import type { AttributeValue, ContactAttributeType } from '#contracts/mail/audience/contacts.ts';
import { isMonthFirst, readDay } from '#rules/reading/days.ts';
import { type DecimalSign, decimalSignOf, readNumber } from '#rules/reading/numbers.ts';
import { readYesNo } from '#rules/reading/yes-no.ts';

/** How a column writes what could be read in two ways. */
export interface ColumnStyle {
  decimal?: DecimalSign | undefined;
  monthFirst?: boolean | undefined;
}

/** `usual` is the decimal sign of the whole file, for columns that show none. */
export function styleOf(column: readonly string[], usual: DecimalSign): ColumnStyle {
  return { decimal: decimalSignOf(column) ?? usual, monthFirst: isMonthFirst(column) };
}

/**
 * What somebody wrote, as its attribute keeps it: in the contact's form, on a sign-up page and in a
 * spreadsheet. Null when nothing is written, nothing when it cannot be read.
 */
export function attributeValue(
  type: ContactAttributeType,
  written: AttributeValue,
  style: ColumnStyle = {},
): AttributeValue | undefined {
  if (typeof written === 'number' && type === 'number') return written;
  const text = String(written ?? '').trim();
  if (text === '') return null;
  if (type === 'number') return readNumber(text, style.decimal);
  if (type === 'boolean') return readYesNo(text);
  return type === 'date' ? readDay(text, style) : text;
}
