/*
 * Checks that the warning "it may have been done" is added only when no clear answer came back,
 * and that raw error text stays hidden.
 */
import { expect, test } from 'vitest';
import { ApiError } from '#core/service/api-error.ts';
import { withRetryKey } from '#core/service/retry-keys.ts';
import { describeApiError, failureMessage } from './errors.tsx';

const refusedBy = (status: number, code = 'REQUEST_FAILED') => new ApiError(code, 'Failed', status);

test.each([
  { after: 'no answer at all', failure: new TypeError('Failed to fetch'), isInDoubt: true },
  { after: 'a page of a proxy that got none', failure: refusedBy(504), isInDoubt: true },
  {
    after: 'no answer to the desktop',
    failure: refusedBy(503, 'NETWORK_UNAVAILABLE'),
    isInDoubt: true,
  },
  { after: 'an ended session', failure: refusedBy(401, 'SESSION_EXPIRED'), isInDoubt: false },
  { after: 'a refusal', failure: refusedBy(409, 'VERSION_CONFLICT'), isInDoubt: false },
])('after $after, what was made may be there: $isInDoubt', async ({ failure, isInDoubt }) => {
  // The failure passes through `withRetryKey` before it is worded; the rejection is swallowed
  // because only the words matter here.
  await withRetryKey('orders', 'POST tea', () => Promise.reject(failure)).catch(() => {});
  for (const words of [describeApiError(failure, 'ar').message, failureMessage(failure, 'ar')]) {
    // The Arabic fragment is the beginning of the `mayBeDone` text in `errors.tsx`, so rewording
    // that text breaks this check.
    expect(words.includes('ربما نُفِّذ')).toBe(isInDoubt);
    expect(words).not.toContain('Failed');
  }
});
