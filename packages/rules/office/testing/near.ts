import { expect } from 'vitest';

/** Matches a record whose numbers are these, apart from the noise of sines and cosines. */
export function near(numbers: object) {
  const fields = Object.entries(numbers).map(([key, value]) => [key, expect.closeTo(value, 6)]);
  return expect.objectContaining(Object.fromEntries(fields));
}
