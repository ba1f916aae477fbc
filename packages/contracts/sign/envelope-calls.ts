import { gives } from '#contracts/calls.ts';
import type { Envelope, EnvelopeActivity, SignTemplate } from './sign.ts';

/** What several screens ask for. Each part of the area has a table of its own beside this one. */
export const ENVELOPE_CALLS = {
  'GET sign/envelopes/:id': gives<Envelope>(),
  'GET sign/envelopes/:id/activity': gives<EnvelopeActivity>(),
  'POST sign/envelopes/:id/recipients/:recipientId/session': gives<{ sessionToken: string }>(),
  'GET sign/templates': gives<{ items: SignTemplate[] }>(),
};

export type EnvelopeCalls = typeof ENVELOPE_CALLS;
