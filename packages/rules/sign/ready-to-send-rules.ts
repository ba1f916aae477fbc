/*
 * Decides who takes part in a signing request and whether it can be sent. `readinessOf` compares
 * the recipients with the working fields and returns the verdict together with the completed steps
 * and the names that hold it up.
 */
import type { Envelope, RecipientRole, SignField } from '#contracts/sign/sign.ts';
import { SIGN_LIMITS } from '#contracts/sign/sign-limits.ts';

export const PREPARE_STEPS = ['documents', 'recipients', 'prepare', 'review'] as const;

export type PrepareStep = (typeof PREPARE_STEPS)[number];
export type Readiness = ReturnType<typeof readinessOf>;
type WithRole = { role: RecipientRole };

export function signsOrApproves({ role }: WithRole): boolean {
  return role === 'signer' || role === 'approver';
}

/** Who can be given fields, and be asked for files. */
export function takesFields(recipient: WithRole): boolean {
  return signsOrApproves(recipient) || recipient.role === 'witness';
}

export function nextRoutingOrder(recipients: readonly { routingOrder: number }[]): number {
  // The 0 makes the first recipient number 1; an empty list would otherwise give -Infinity.
  const highest = Math.max(0, ...recipients.map(({ routingOrder }) => routingOrder));
  return Math.min(highest + 1, SIGN_LIMITS.maxRecipients);
}

/** `fields` are the working ones, which may not be saved yet. */
export function readinessOf(
  { documents, recipients }: Pick<Envelope, 'documents' | 'recipients'>,
  fields: readonly SignField[],
) {
  // A witness is not counted, so a request with witnesses alone has nobody acting.
  const actingRecipients = recipients.filter(
    (one) => signsOrApproves(one) || one.role === 'viewer',
  );
  const signing = new Set(
    fields.filter(({ type }) => type === 'signature').map(({ recipientId }) => recipientId),
  );
  // Only a field of type `signature` counts: a signer who has just initials is still listed as
  // missing.
  const signersMissing = recipients
    .filter(({ id, role }) => (role === 'signer' || role === 'witness') && !signing.has(id))
    .map(({ name }) => name);
  const witnessesUnlinked = recipients
    .filter(({ role, identity }) => role === 'witness' && !identity.witnessFor)
    .map(({ name }) => name);
  const complete: Record<PrepareStep, boolean> = {
    documents: documents.length > 0,
    recipients: actingRecipients.length > 0,
    prepare: actingRecipients.length > 0 && fields.length > 0 && signersMissing.length === 0,
    review: false,
  };
  // Fields are not asked for as such: with a document and one approver this is true without any
  // field, while the `prepare` step stays incomplete.
  const isSendable =
    complete.documents &&
    complete.recipients &&
    signersMissing.length + witnessesUnlinked.length === 0;
  return { complete, isSendable, signersMissing, witnessesUnlinked };
}
