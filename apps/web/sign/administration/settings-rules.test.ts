import { expect, test } from 'vitest';
import {
  defaultAmong,
  readDigits,
  readNumber,
  whatsappTemplateOptions,
  withAuthMethod,
} from './settings-rules.ts';

test.each([
  ['', 1, 1],
  ['0', 1, 1],
  ['400', 365, 365],
  ['1x2', 1, 12],
  ['2.5', 2, 25],
  ['٤٥', 45, 45],
])('"%s" reads as the number %i, and as the digits %i', (text, number, digits) => {
  expect([readNumber(text, 1, 365), readDigits(text, 1, 365)]).toEqual([number, digits]);
});

test('the last allowed method stays, and is the default', () => {
  const allowed = withAuthMethod(['email_otp', 'standard'], 'email_otp', false);
  expect(withAuthMethod(allowed, 'standard', false)).toEqual(['standard']);
  expect(defaultAmong(allowed, 'email_otp')).toBe('standard');
});

test('a chosen template that the number lacks is still offered, first', () => {
  const loaded = [{ name: 'code', language: 'en', category: 'UTILITY' }];
  const labels = (language: string) =>
    whatsappTemplateOptions({ name: 'code', language }, loaded).map(({ label }) => label);
  expect(labels('ar')).toEqual(['code · ar', 'code · en · utility']);
  expect(labels('en')).toEqual(['code · en · utility']);
});
