/*
 * Checks the addresses typed for a test mail, and picks a tone for each delivery's status.
 */
import type { Tone } from '#core/kit/styles/tone.ts';
import { readRecipients } from '#rules/reading/recipients.ts';

const MOST_TEST_ADDRESSES = 5;

/** As they are typed, or copied from a mail. */
export function readTestAddresses(
  text: string,
): { addresses: string[] } | { problem: 'invalid' | 'tooMany' } {
  const { people, rest } = readRecipients(text);
  // Comes before the count, so six good addresses and one broken piece are 'invalid', not
  // 'tooMany'.
  if (people.length === 0 || rest.length > 0) return { problem: 'invalid' };
  const addresses = people.map(({ address }) => address);
  return addresses.length > MOST_TEST_ADDRESSES ? { problem: 'tooMany' } : { addresses };
}

/**
 * Any status not named here, known or new, reads as 'info'.
 */
export function testDeliveryTone(status: string): Tone {
  if (['accepted', 'sent', 'delivered'].includes(status)) return 'success';
  return ['failed', 'rejected', 'bounced'].includes(status) ? 'danger' : 'info';
}
