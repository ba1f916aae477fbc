/*
 * Pins down the pure rules at their edges: size units, dates that cannot be read, links that are
 * not https, and item colours.
 */
import { expect, test } from 'vitest';
import {
  formatBytes,
  formatIntegrationTime,
  githubItemTone,
  httpsOnly,
} from './integration-rules.ts';

// 1023 is the last size in bytes. 1536 is 1.5 KB, which reads as 2 because KB has no decimals.
test.each([
  [null, ''],
  [0, '0 B'],
  [1023, '1023 B'],
  [1536, '2 KB'],
  [1_048_576, '1.0 MB'],
  [1_073_741_824, '1.0 GB'],
])('%s bytes read "%s"', (size, text) => {
  expect(formatBytes(size)).toBe(text);
});

// The result is the parsed form, hence the lower-case scheme and host and the `%20`.
test.each([
  ['HTTPS://Drive.example/a b', 'https://drive.example/a%20b'],
  ['http://drive.example/', undefined],
  ['javascript:alert(1)', undefined],
  ['/files', undefined],
])('the address %s is linked as %s', (text, link) => {
  expect(httpsOnly(text)).toBe(link);
});

test('a time that is none gives the fallback, and Arabic keeps Latin digits', () => {
  for (const none of [null, '', 'soon']) expect(formatIntegrationTime(none, 'en')).toBe('—');
  expect(formatIntegrationTime(null, 'en', 'Never')).toBe('Never');
  expect(formatIntegrationTime('2026-06-15T12:00:00Z', 'ar')).toContain('2026');
});

// The last row shows that draft wins over open.
test.each([
  ['open', false, 'success'],
  ['merged', false, 'purple'],
  ['closed', false, 'outline'],
  ['open', true, 'muted'],
] as const)('an item that is %s (draft: %s) is %s', (state, draft, tone) => {
  expect(githubItemTone({ state, draft })).toBe(tone);
});
