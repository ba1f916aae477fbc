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

/** Whether "1.200" or "3/4/2026" could be two things, and nothing in their column tells which. */
export function unclearTest(type: ContactAttributeType, column: readonly string[]) {
  const decimal = decimalSignOf(column);
  const monthFirst = isMonthFirst(column);
  const one = { decimal: decimal ?? '.', monthFirst: monthFirst ?? false } as const;
  const other = { decimal: decimal ?? ',', monthFirst: monthFirst ?? true } as const;
  return (written: string) =>
    attributeValue(type, written, one) !== attributeValue(type, written, other);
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
