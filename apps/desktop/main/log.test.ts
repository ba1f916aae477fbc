/*
 * Checks what the log writes and when it changes files, using real files in a prepared folder.
 * Redaction is tested on its own, by comparing values before and after.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { folderWith } from '#desktop/testing/test-shell.ts';
import { createLog, redact } from './log.ts';

// The nested row counts arrays as levels too: `c` lies at depth 5, one beyond the limit of 4. The
// row of 39 "x" reaches 40 only with its hyphens.
test.each([
  ['sent Bearer abc.def/g= twice', 'sent Bearer [redacted] twice'],
  ['/cb?Code=abc&page=2&X-Amz-Date=5#top', '/cb?Code=[redacted]&page=2&X-Amz-Date=[redacted]#top'],
  [`digest ${'a1'.repeat(32)}.`, 'digest [redacted].'],
  [`--${'x'.repeat(39)}--`, '[redacted]'],
  [
    { accessToken: 1, errorCode: 2, status: 3 },
    { accessToken: '[redacted]', errorCode: '[redacted]', status: 3 },
  ],
  [new TypeError('Basic dXNlcg=='), { name: 'TypeError', message: 'Basic [redacted]' }],
  [{ a: [{ b: [{ c: 1 }] }] }, { a: [{ b: [{ c: '[depth]' }] }] }],
  [Array(25).fill(0), Array(20).fill(0)],
])('%j is written as %j', (value, written) => {
  expect(redact(value)).toEqual(written);
});

test('the log turns over once it has grown beyond 2 MiB', () => {
  // Exactly 2 MiB is not yet too much, so the first line is still appended and the second one
  // finds the file too large.
  const folder = folderWith({ 'logs/main.log': '.'.repeat(2 * 1024 * 1024) });
  const log = createLog(folder, { echoes: false });
  log.info('app', 'still fits');
  log.warn('app', 'begins anew');
  expect(readFileSync(join(folder, 'logs/main.log.1'), 'utf8')).toContain('still fits');
  expect(JSON.parse(readFileSync(join(folder, 'logs/main.log'), 'utf8'))).toEqual({
    t: expect.any(String),
    level: 'warn',
    scope: 'app',
    message: 'begins anew',
  });
});

test('a log that cannot be written fails nobody', () => {
  const log = createLog(folderWith({ logs: 'a file in the way' }), { echoes: false });
  // A BigInt makes `JSON.stringify` throw before the disk is touched; the next call gets as far as
  // the blocked folder.
  expect(() => log.error('app', 'lost', { size: 1n })).not.toThrow();
  expect(() => log.error('app', 'lost')).not.toThrow();
});
