/*
 * Checks the messenger's wording in English and Arabic: how numbers and missing values come out,
 * and that the two tables match.
 */
import { expect, test } from 'vitest';
import { MESSENGER_TEXTS_AR, MESSENGER_TEXTS_EN, messengerTextIn } from './messenger-texts.ts';

test('numbers are grouped in Latin digits, and a placeholder without a value stays', () => {
  expect(messengerTextIn.en('unreadCount', { n: 1200 })).toBe('1,200 unread');
  expect(messengerTextIn.ar('unreadCount', { n: 1200 })).toMatch(/1\D200/);
  expect(messengerTextIn.en('members')).toBe('{n} members');
});

test('both languages have the same placeholders', () => {
  const placeholders = (texts: Record<string, string>) =>
    Object.entries(texts).map(([key, text]) => [key, text.match(/\{\w+\}/g)]);
  // Compared as lists, so keys and placeholders must also come in the same order.
  expect(placeholders(MESSENGER_TEXTS_AR)).toEqual(placeholders(MESSENGER_TEXTS_EN));
});
