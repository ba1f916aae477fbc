import { z } from 'zod';

export const MAX_TEST_ADDRESSES = 5;

/** Strict enough for typing errors; what exists only a mail can tell. */
export const TEST_ADDRESS_PATTERN = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;

export const TestAddresses = z
  .array(z.string().max(254).regex(TEST_ADDRESS_PATTERN))
  .min(1)
  .max(MAX_TEST_ADDRESSES);
