/*
 * Tests the rules that the field types can't express: an event's length, https links, the form of
 * opening times and the count of zero bits. The schemas run through `safeParse`, so a refusal is a
 * result to compare and not an exception.
 */
import { expect, test } from 'vitest';
import { OfficeEvent } from './office-events.ts';
import { leadingZeroBits } from './proof-of-work.ts';
import { OfficeLink, OpeningHours } from './public-office.ts';

test.each([
  { endsAt: '2030-01-08T03:00:00+03:00', problems: [] },
  { endsAt: '2030-01-08T00:00:01Z', problems: ['An event lasts at most 7 days.'] },
  { endsAt: '2030-01-01T00:00:00Z', problems: ['The event must end after it starts.'] },
])('an event that ends $endsAt has $problems', ({ endsAt, problems }) => {
  const event = {
    worldId: crypto.randomUUID(),
    name: 'Launch',
    startsAt: '2030-01-01T00:00:00Z',
    endsAt,
  };
  const issues = OfficeEvent.safeParse(event).error?.issues ?? [];
  // An array must match in length too, so an empty `problems` proves that there were no issues at
  // all.
  expect(issues).toMatchObject(problems.map((message) => ({ message, path: ['endsAt'] })));
});

test.each([
  [' https://acme.example/book ', true],
  ['http://acme.example', false],
  ['javascript:alert(1)', false],
  ['acme.example', false],
])('a link to %s is valid: %s', (url, isValid) => {
  expect(OfficeLink.safeParse({ label: 'Book', url }).success).toBe(isValid);
});

test.each([
  ['23:59', true],
  ['24:00', false],
  ['9:00', false],
])('opening until %s is valid: %s', (end, isValid) => {
  const windows = [{ days: ['mon'], start: '00:00', end }];
  expect(OpeningHours.safeParse({ timezone: 'UTC', windows }).success).toBe(isValid);
});

test('leading zero bits are counted across bytes', () => {
  // For [0, 0x0f] the zero byte gives 8 and 0x0f gives 28 - 24 = 4, together 12. [1, 0] stops at
  // its first byte with 7.
  expect([[0, 0x0f], [0x80], [1, 0], [0, 0], []].map(leadingZeroBits)).toEqual([12, 0, 7, 16, 0]);
});
