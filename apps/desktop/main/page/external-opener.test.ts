/*
 * Runs addresses through the check for external links and compares the normalised result, or null
 * for a refusal. The padded address is 4097 characters long, one more than the limit.
 */
import { expect, test } from 'vitest';
import { safeExternalUrl } from './external-opener.ts';

test.each([
  ['HTTPS://Docs.Example', 'https://docs.example/'],
  ['mailto:layla@sample.example', 'mailto:layla@sample.example'],
  ['http://docs.example/', null],
  ['https://localhost/', null],
  ['https://bank.example@evil.example/', null],
  ['https://docs.example/\n', null],
  ['javascript:alert(1)', null],
  ['smb://files.example/share', null],
  ['/relative', null],
  ['https://docs.example/'.padEnd(4097, 'x'), null],
])('the external address %j is opened as %s', (raw, opened) => {
  expect(safeExternalUrl(raw)).toBe(opened);
});
