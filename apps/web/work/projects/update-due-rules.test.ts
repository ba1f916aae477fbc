/*
 * Checks the limit to the millisecond: eight days after 5 March 09:00 is still in time, one
 * millisecond later is due. An unreadable time gives NaN, which is never greater, and a project
 * that is not active is never due.
 */
import { expect, test } from 'vitest';
import { isUpdateDue } from './update-due-rules.ts';

const CREATED = '2025-03-01T09:00:00.000Z';
const update = { health: 'on_track', at: '2025-03-05T09:00:00.000Z', author: null } as const;

test.each([
  ['active', update, '2025-03-13T09:00:00.000Z', false],
  ['active', update, '2025-03-13T09:00:00.001Z', true],
  ['active', null, '2025-03-09T09:00:00.001Z', true],
  ['active', { ...update, at: 'never' }, '2026-01-01', false],
  ['completed', update, '2026-01-01', false],
  ['archived', null, '2026-01-01', false],
] as const)('%s, last update %o, at %s: due is %s', (status, last_update, now, isDue) => {
  expect(isUpdateDue({ status, last_update, created_at: CREATED }, Date.parse(now))).toBe(isDue);
});
