/*
 * Checks two rules of the settings helpers: the allowed methods cannot be emptied, and a template
 * counts as listed only if name and language both agree.
 */
import { expect, test } from 'vitest';
import { defaultAmong, whatsappTemplateOptions, withAuthMethod } from './settings-rules.ts';

test('the last allowed method stays, and is the default', () => {
  // Leaves ['standard'], so the next line tries to remove the only one left.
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
