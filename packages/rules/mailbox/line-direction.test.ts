/*
 * Pins how the direction of a line, of a whole mail and of the marks before lines is decided when
 * Arabic and Latin script mix, and which numbers and names are kept whole.
 */
import { expect, test } from 'vitest';
import { KEPT_WHOLE, lineDirection, markLines, textDirection } from './line-direction.ts';

// A row with two different results is a doubtful line that takes the direction around it. In
// "السعر: Pendant lamp Aurora XL" one word of five is Arabic, 0.2 and so under the 0.3 limit,
// while the first letter is Arabic: the two disagree.
test.each([
  ['Please confirm by Thursday.', 'ltr', 'ltr'],
  ['نرجو التأكيد قبل يوم الخميس.', 'rtl', 'rtl'],
  ['Souk: عروض نهاية الأسبوع تبدأ اليوم!', 'ltr', 'rtl'],
  ['Customer: محمد عبد الله', 'ltr', 'rtl'],
  ['السعر: Pendant lamp Aurora XL', 'ltr', 'rtl'],
  ['كرسي Oslo بسعر 320 درهم.', 'rtl', 'rtl'],
  ['أحمد, please send us the signed offer today.', 'ltr', 'rtl'],
  ['للمزيد https://souk.example/offers/this/week/for/you', 'rtl', 'rtl'],
  ['- 10%', 'ltr', 'rtl'],
  ['AED 1,250.00', 'ltr', 'rtl'],
  ['Cedar & Palm', 'ltr', 'rtl'],
  ['-1,250.00 AED', 'ltr', 'ltr'],
] as const)('%j reads %s in an English mail, %s in an Arabic one', (line, inEnglish, inArabic) => {
  expect([lineDirection(line, 'ltr'), lineDirection(line, 'rtl')]).toEqual([inEnglish, inArabic]);
});

test('a doubtful line goes with the one before it, and is marked where its first letter misleads', () => {
  const text = 'شكرًا على العرض.\n\nVelkari هي المنصة التي نستخدمها!\nKind regards,\n(ليلى)';
  // The bracket line already begins with an Arabic letter, but a bracket before that letter calls
  // for a mark all the same.
  const marked = text.replace('Velkari', '\u200fVelkari').replace('(', '\u200f(');
  expect(markLines(text, 'ltr')).toBe(marked);
});

test('what follows an Arabic quote goes with the English mail', () => {
  // The last line is a lone name without a direction of its own. Leaving the quote resets the
  // direction to that of the mail, or the name would turn right to left and get a mark.
  const text = 'Hello Layla.\n> شكرا على العرض.\nGulf Stoneworks';
  expect(markLines(text, 'ltr')).toBe(text);
});

test('a mail goes by its opening, not by its brand or its footer', () => {
  // Counted in full, the 300 English words here would outweigh the Arabic ones. The 60 repeats
  // below fill the first 500 characters, so the footer is not counted.
  const footer = 'This message is confidential and meant for its recipient only. '.repeat(30);
  const opening = 'Souk\nعروض نهاية الأسبوع تبدأ اليوم!\n\n';
  expect(textDirection(opening + 'شكرا لكم '.repeat(60) + footer)).toBe('rtl');
  expect(textDirection('Dear Sara,\nمرحبا\nplease find the offer attached.')).toBe('ltr');
});

test.each([
  ['هاتف: +971 4 424 0001 أو 050-123-4567', ['+971 4 424 0001', '050-123-4567']],
  ['خصم: -1,250.00 درهم، أي -$12 أو -40%.', ['-1,250.00', '-$12', '-40%']],
  ['رقم 0123-456789-001 بتاريخ 22/12/2026', ['0123-456789-001']],
  ['من 10-20 درهم، الساعة 15:00-16:00، طلب PO-2026-0099-1', null],
  ['من: Karim Nasser <karim@x.example>', ['Karim Nasser <karim@x.example>']],
])('%s keeps %j whole', (text, numbers) => {
  // With the global flag, match gives every whole match without its groups, and null rather than
  // an empty list when there is none.
  expect(text.match(KEPT_WHOLE)).toEqual(numbers);
});
