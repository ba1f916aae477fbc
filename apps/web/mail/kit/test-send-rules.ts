import { isEmailAddress } from '#contracts/email-address.ts';
import type { Tone } from '#core/kit/styles/tone.ts';
import { withoutMarks } from '#rules/reading/typed-digits.ts';

const MOST_TEST_ADDRESSES = 5;

/** One to a line, or between commas or semicolons. */
export function readTestAddresses(
  text: string,
): { addresses: string[] } | { problem: 'invalid' | 'tooMany' } {
  const addresses = withoutMarks(text)
    .split(/[\n\r,;]+/)
    .map((piece) => piece.trim())
    .filter(Boolean);
  const areValid = addresses.every(isEmailAddress);
  if (addresses.length === 0 || !areValid) return { problem: 'invalid' };
  return addresses.length > MOST_TEST_ADDRESSES ? { problem: 'tooMany' } : { addresses };
}

export function testDeliveryTone(status: string): Tone {
  if (['accepted', 'sent', 'delivered'].includes(status)) return 'success';
  return ['failed', 'rejected', 'bounced'].includes(status) ? 'danger' : 'info';
}
