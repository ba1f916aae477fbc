import { expect, test } from 'vitest';
import { readTestAddresses } from './test-send-rules.ts';

const five = 'a@b.co, c@d.co; e@f.co\n\n  g@h.co\r\ni@j.co';

test.each([
  [five, { addresses: ['a@b.co', 'c@d.co', 'e@f.co', 'g@h.co', 'i@j.co'] }],
  [`${five};k@l.co`, { problem: 'tooMany' }],
  // What is wrong with an address matters more than how many there are.
  [`${five};k@l`, { problem: 'invalid' }],
  [' ,; \n', { problem: 'invalid' }],
  ['a b@c.co', { problem: 'invalid' }],
  ['a@b@c.co', { problem: 'invalid' }],
])('%j', (text, read) => {
  expect(readTestAddresses(text)).toEqual(read);
});
