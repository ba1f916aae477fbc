/*
 * Checks the two morning presets from a Monday, where next week is seven days off, and from a
 * Sunday, where both fall together.
 */
import { expect, test } from 'vitest';
import { reminderPresets } from './reminder-presets.ts';

test.each([
  ['Monday', '2026-03-23T10:00', '2026-03-24T09:00', '2026-03-30T09:00'],
  ['Sunday', '2026-05-31T23:00', '2026-06-01T09:00', '2026-06-01T09:00'],
])('the mornings seen from a %s', (_day, now, tomorrow, week) => {
  expect(reminderPresets(new Date(now))).toMatchObject({
    tomorrow: new Date(tomorrow).toISOString(),
    week: new Date(week).toISOString(),
  });
});
