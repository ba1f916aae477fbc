/*
 * Defines the Sign webhooks and passes events of an envelope's history on to them. `tellWebhooks`
 * translates the event's type through a map; a type without an entry ends there, with nothing
 * sent.
 */
import type { EnvelopeEvent } from '#contracts/sign/sign.ts';
import type { SignWebhookEvent } from '#contracts/sign/sign-enterprise.ts';
import { defineWebhooks } from '#service/areas/outbox/webhooks.ts';
import { envelopesOf } from '#service/areas/sign/envelopes.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** By the type of the event in an envelope's history. */
const WEBHOOK_EVENTS = new Map<string, SignWebhookEvent>([
  ['envelope.sent', 'sign.sent'],
  ['invitation.delivered', 'sign.delivered'],
  ['recipient.viewed', 'sign.viewed'],
  ['recipient.signed', 'sign.signed'],
  ['recipient.approved', 'sign.signed'],
  ['recipient.finished', 'sign.signed'],
  ['envelope.completed', 'sign.completed'],
  ['recipient.declined', 'sign.declined'],
  ['envelope.voided', 'sign.voided'],
  ['envelope.expired', 'sign.expired'],
]);

export const signWebhooks = defineWebhooks<SignWebhookEvent>({
  name: 'sign',
  agent: 'Velkari-Sign-Webhooks/1.0',
  testEvent: 'sign.test',
});

export function tellWebhooks(
  company: CompanyContext,
  envelopeId: string,
  { type, recipientName }: EnvelopeEvent,
): void {
  // Several types can share one event: signed, approved and finished all go out as `sign.signed`.
  const event = WEBHOOK_EVENTS.get(type);
  if (!event) return;
  // The status is the one stored at this moment, so a change must be saved before this call to be
  // told. Only these four properties of the envelope go out.
  const { id, reference, title, status } = envelopesOf(company).get(envelopeId);
  signWebhooks.tell(company, event, { envelope: { id, reference, title, status }, recipientName });
}
