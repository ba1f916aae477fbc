import { afterAll, afterEach, expect } from 'vitest';
import { uncaughtErrors } from '#tests/support/browser.ts';

// Among journeys that run side by side, the next to end takes the blame: see the error's address.
function expectNone() {
  expect(uncaughtErrors.splice(0), 'errors that no page caught').toEqual([]);
}

afterEach(expectNone);
afterAll(expectNone);
