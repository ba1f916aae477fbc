/*
 * Runs each typed value through `tidyValue`, then checks the text it should show, not the typed
 * one, with `findValueFault`, which takes numbers only in plain form.
 */
import { expect, test } from 'vitest';
import type { SignField } from '#contracts/sign/sign.ts';
import { findValueFault, tidyValue } from './field-rules.ts';

const AMOUNT = { type: 'number' };
const HOURS = { type: 'number', validation: { max: 24 } };
const PHONE = { type: 'text', validation: { format: 'phone' } };

test.each([
  [AMOUNT, '4.500,00', '4500.00', null],
  [AMOUNT, '٤٥٠٠٫٥', '4500.5', null],
  [AMOUNT, ' ', '', null],
  [AMOUNT, 'ten', 'ten', 'NUMBER'],
  [HOURS, '7,125', '7.125', null],
  [HOURS, '25', '25', 'RANGE'],
  [PHONE, '٠١٥١/٢٣٤٥٦٧', '0151/234567', null],
  [PHONE, 'none', 'none', 'PHONE'],
])('a signer’s %o filled with "%s" shows "%s"', (kind, typed, shown, fault) => {
  // The rows give only the parts of a field that these cases need, hence the cast.
  const field = kind as SignField;
  expect(tidyValue(field, typed)).toBe(shown);
  expect(findValueFault(field, shown)).toBe(fault);
});
