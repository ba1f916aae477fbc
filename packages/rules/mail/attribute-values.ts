import type { AttributeValue, ContactAttributeType } from '#contracts/mail/audience/contacts.ts';
import { isMonthFirst, readDay } from '#rules/reading/days.ts';
import { type DecimalSign, decimalSignOf, readNumber } from '#rules/reading/numbers.ts';

const YES = wordsIn(
  'true 1 yes y x ✓ ✔ on ja j oui o si sí sim tak evet da да так ναι igen ano áno kyllä jah jā taip wahr vrai vero verdadero verdadeiro waar prawda doğru igaz истина sand نعم صح صحيح',
);
const NO = wordsIn(
  'false 0 no n - off nein non não nee nei nej nie ne nē nem nu ei hayır hayir нет не ні όχι falsch faux falso onwaar fałsz yanlış hamis ложь falsk لا خطأ',
);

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

export function readYesNo(written: string): boolean | undefined {
  const word = written.trim().toLowerCase();
  return YES.has(word) || (NO.has(word) ? false : undefined);
}

function wordsIn(text: string): ReadonlySet<string> {
  return new Set(text.split(' '));
}
