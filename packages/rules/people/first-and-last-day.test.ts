import { expect, test } from 'vitest';
import { leaveLastDay } from './first-and-last-day.ts';

test('the last day is the one before the end', () => {
  expect(leaveLastDay('2028-03-01T00:00:00Z')).toBe('2028-02-29');
});
