/*
 * Puts each written number through the compacting, the loose phone check and the strict
 * international pattern, and holds all three to one table.
 */
import { expect, test } from 'vitest';
import { compactPhone, INTERNATIONAL_PHONE, isPhone } from './phone-number.ts';

test.each([
  ['+44 (0)7700 900123', '+447700900123', 'international'],
  ['+49 (0) 151/234 567 89', '+4915123456789', 'international'],
  ['(+49) (0)151 23456789', '+4915123456789', 'international'],
  ['0049 (0)151 23456789', '004915123456789', 'national'],
  ['\u202a+971 50\u2011123\u20114567\u202c', '+971501234567', 'international'],
  ['+٩٧١ ٥٠ ١٢٣ ٤٥٦٧', '+971501234567', 'international'],
  ['۰۲۱ ۱۲۳۴۵۶۷۸', '02112345678', 'national'],
  ['0151/234567', '0151234567', 'national'],
  ['(030) 1234.567', '0301234567', 'national'],
  ['030 123456 ext. 12', '030123456ext12', 'national'],
  ['12345', '12345', 'none'],
  ['call me', 'callme', 'none'],
])('%s is %s, %s', (written, compact, kind) => {
  expect(compactPhone(written)).toBe(compact);
  expect(isPhone(written)).toBe(kind !== 'none');
  // The pattern is tried on the compact form, as it allows no spaces. 0049 counts as national
  // here, because only a plus sign opens an international number.
  expect(INTERNATIONAL_PHONE.test(compact)).toBe(kind === 'international');
});
