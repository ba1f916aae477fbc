/*
 * Checks how dates, counts, shares, sizes and distances in time are written, with a dash for what
 * cannot be read.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { formatRelativeTime } from './relative-time.ts';
import {
  countOf,
  formatByteSize,
  formatCount,
  formatPercent,
  formatWorkDate,
} from './work-formats.ts';

// Sizes go by 1024: 1536 bytes are 1.5 KB, and 10,752 are 10.5, shown as 11. Gigabytes are the
// largest unit here, so 2 ** 41 gives 2,048 of them.
test.each([
  [formatWorkDate('2024-03-09T22:00:00Z', 'en'), 'Mar 9, 2024'],
  [formatWorkDate('2024-03-09', 'ar', { day: 'numeric', month: 'long' }), '9 مارس'],
  [formatWorkDate('tomorrow', 'en'), '—'],
  [formatCount(12_345, 'ar'), '12,345'],
  [countOf(1200, 'goals', 'en'), '1,200 goals'],
  [countOf('3/11', 'المهام', 'ar'), 'المهام: 3/11'],
  [formatPercent(0, 'en'), '0%'],
  [formatPercent(null, 'en'), '—'],
  [formatByteSize(null, 'en'), '0 B'],
  [formatByteSize('1536', 'ar'), '1.5 KB'],
  [formatByteSize(10_752, 'en'), '11 KB'],
  [formatByteSize(2 ** 41, 'en'), '2,048 GB'],
  [formatByteSize('many', 'en'), '—'],
])('%s is written %s', (written, expected) => expect(written).toBe(expected));

// A time to come counts as now. 4 minutes 40 seconds round to 5 minutes, 25 hours to one day, and
// exactly thirty days already give the date.
test.each([
  ['2024-05-11T12:00:00Z', 'this minute'],
  ['2024-05-10T11:59:10Z', 'this minute'],
  ['2024-05-10T11:55:20Z', '5 minutes ago'],
  ['2024-05-09T11:00:00Z', 'yesterday'],
  ['2024-04-10T12:00:00Z', 'Apr 10, 2024'],
  ['never', '—'],
])('at noon on 10 May, %s is "%s"', (timestamp, expected) => {
  vi.setSystemTime('2024-05-10T12:00:00Z');
  // Registered before the check, so that the real clock returns even when the check fails.
  onTestFinished(() => void vi.useRealTimers());
  expect(formatRelativeTime(timestamp, 'en')).toBe(expected);
});
