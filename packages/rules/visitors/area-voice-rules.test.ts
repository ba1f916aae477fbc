/*
 * Checks the limits of both numbers, and that zero meters count as nothing typed, which gives the
 * default of 2.5.
 */
import { expect, test } from 'vitest';
import { metersFrom, priorityFrom } from './area-voice-rules.ts';

test('typed distances and priorities stay within what an area may have', () => {
  expect([9, 0, 0.5, null, 3.5].map(metersFrom)).toEqual([8, 2.5, 1, 2.5, 3.5]);
  expect([42.6, 150, -3, null].map(priorityFrom)).toEqual([43, 100, 0, 0]);
});
