/*
 * Checks how a recipient's delivery facts turn into the first step of the track and into the
 * delivery problem flag. Each table row overrides parts of an active signer, and one shared body
 * compares the label, the done mark and the flag.
 */
import { expect, test } from 'vitest';
import type { EnvelopeRecipient } from '#contracts/sign/sign.ts';
import { recipientHasDeliveryProblem, trackOf } from './recipient-rules.ts';

/**
 * Holds only the fields the cases share; the cast lets the rest stay undefined, so this signer
 * counts as external and signing by link.
 */
const ACTIVE_SIGNER = { role: 'signer', status: 'active' } as EnvelopeRecipient;
const failed = (reason: string | null) => ({
  state: 'failed',
  reason,
  at: 'then',
  retryable: false,
});
const unsent = { state: 'not_sent', reason: null, at: null, retryable: false };

test.each([
  { when: 'it bounced', delivery: failed('rejected'), banner: true, step: ['tl_failed', true] },
  { when: 'it failed without a reason', delivery: failed(null), step: ['tl_failed', true] },
  { when: 'a new link replaced it', delivery: failed('superseded'), step: ['tl_sent', true] },
  {
    when: 'they signed anyway',
    status: 'completed',
    delivery: failed('rejected'),
    step: ['tl_sent', true],
  },
  {
    when: 'a member needs no mail',
    internal: true,
    delivery: failed(null),
    step: ['tl_sent', true],
  },
  {
    when: 'it arrived',
    delivery: { ...unsent, state: 'delivered', at: 'then' },
    step: ['tl_delivered', true],
  },
  { when: 'it is their turn', delivery: unsent, step: ['tl_sent', true] },
  {
    when: 'their turn has not come',
    status: 'waiting',
    delivery: unsent,
    step: ['tl_sent', false],
  },
])('the invitation when $when', ({ banner = false, step, ...facts }) => {
  const recipient = { ...ACTIVE_SIGNER, ...facts } as EnvelopeRecipient;
  // `sentAt` is the fallback time: an unsent active signer is marked done through `earlier`, while
  // a waiting one gets null and stays undone.
  const [first] = trackOf({ sentAt: 'earlier' }, recipient);
  expect([first?.label, first?.isDone]).toEqual(step);
  expect(recipientHasDeliveryProblem(recipient)).toBe(banner);
});
