import type { AttributeValue, ContactAttributeType } from '#contracts/mail/audience/contacts.ts';
import { isMonthFirst, readDay } from '#rules/reading/days.ts';
import { type DecimalSign, decimalSignOf, readNumber } from '#rules/reading/numbers.ts';
import { readYesNo } from '#rules/reading/yes-no.ts';

/** How a column writes what could be read in two ways. */
interface ColumnStyle {
  decimal?: DecimalSign;
  monthFirst?: boolean | undefined;
}

/**
 * For a column of a file, whose other cells tell what "1.200" or "3/4/2026" is. Where they don't, it
 * `isUnclear`: the decimal sign is the `usual` one of the whole file, and the day comes first.
 */
export function columnReader(
  type: ContactAttributeType,
  column: readonly string[],
  usual: DecimalSign,
) {
  const decimal = decimalSignOf(column);
  const monthFirst = isMonthFirst(column);
  const style = { decimal: decimal ?? usual, monthFirst };
  const other = {
    decimal: decimal ?? (usual === '.' ? ',' : '.'),
    monthFirst: monthFirst ?? true,
  } as const;
  const read = (cell: string) => attributeValue(type, cell, style);
  return { read, isUnclear: (cell: string) => read(cell) !== attributeValue(type, cell, other) };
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
