/*
 * Takes a signer through the fields to the end: filling in, adopting a signature, finishing or
 * declining. Field changes go through withOwnFields, which builds a new envelope and leaves saving
 * to its caller. Filling and adopting save that envelope directly, while finishing and declining
 * hand theirs to takeStep with the proof of who acted.
 */
import type { output } from 'zod';
import type { SignatureAdoptRequest } from '#contracts/sign/requests/ceremony-requests.ts';
import type { FilledField } from '#contracts/sign/sign.ts';
import { findValueFault, groupOf, progressOf } from '#rules/sign/field-rules.ts';
import { type StoredEnvelope, saveEnvelope, withRecipient } from '#service/areas/sign/envelopes.ts';
import { demandWritable } from '#service/areas/sign/pdf/demand-writable.ts';
import { takeStep } from '#service/areas/sign/sending/envelope-steps.ts';
import { signSettings } from '#service/areas/sign/sign-settings.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { conflict, notFound, Refusal } from '#service/frame/refusals.ts';
import { readSignatureImage } from './file-checks.ts';
import { ownFields, ownFileRequests, proofOf, type Signer } from './signer.ts';

export async function fillField(signer: Signer, fieldId: string, typed: string): Promise<void> {
  const own = ownFields(signer);
  const field = own.find(({ id }) => id === fieldId);
  if (!field) throw notFound();
  if (field.type === 'signature' || field.type === 'initials')
    return signByChoice(signer, { ...field, type: field.type }, typed);
  const group = groupOf(field, own);
  // A choice that the sender locked as 'true' blocks its whole group, as picking another member
  // would switch it off.
  if (field.locked || group.some(({ locked, value }) => locked && value === 'true'))
    throw conflict('SIGN_FIELD_LOCKED', 'The sender filled in this field.');
  const value = typed.trim();
  const fault = findValueFault(field, value);
  if (fault) throw new Refusal(400, `SIGN_FIELD_${fault}`, 'This field does not take that value.');
  await demandWritable(value);
  // Choosing B among A, B and C stores 'true' for B and 'false' for the other two. Any other value
  // changes this field alone. The field itself is tested first, since its group may include it.
  const filled = withOwnFields(signer, (one) => {
    if (one === field) return { value };
    return value === 'true' && group.includes(one) && { value: 'false' };
  });
  saveEnvelope(signer, filled);
}

/** An adoption covers what must be signed. Any other place is named, and can be taken back. */
function signByChoice(
  signer: Signer,
  field: FilledField & { type: 'signature' | 'initials' },
  value: string,
): void {
  // Anything other than 'true' takes the signature back, which needs no adoption. Required places
  // are refused both ways, because adoptSignature signs them.
  const isSigned = value === 'true';
  if (field.required || (isSigned && !signer.recipient.adopted[field.type]))
    throw new Refusal(400, 'SIGN_FIELD_INVALID', 'This field does not take that value.');
  saveEnvelope(
    signer,
    withOwnFields(signer, ({ id }) => id === field.id && { signed: isSigned }),
  );
}

export async function adoptSignature(
  signer: Signer,
  { kind, method, typedText, pngBase64 }: output<typeof SignatureAdoptRequest>,
): Promise<void> {
  const { recipient, bytes } = signer;
  // The new picture is checked and kept before the earlier one is removed, so a refused picture
  // leaves the old adoption whole.
  const image = pngBase64 ? bytes.keep(await readSignatureImage(pngBase64)) : null;
  const earlier = recipient.adopted[kind]?.image;
  if (earlier) bytes.remove(earlier);
  const adopted = { ...recipient.adopted, [kind]: { method, typedText: typedText ?? null, image } };
  // Optional places of this kind stay as they are. Signature and initials are adopted separately,
  // and neither touches the other's fields.
  const signed = withOwnFields(
    signer,
    (field) => field.type === kind && field.required && { signed: true },
  );
  // The adoption and the signed fields go into one save, built on the same envelope.
  saveEnvelope(signer, withRecipient(signed, recipient.id, { adopted }));
}

export function finish(signer: Signer): void {
  const { requiredDone, requiredTotal } = progressOf(ownFields(signer));
  if (requiredDone < requiredTotal)
    throw conflict('SIGN_REQUIRED_FIELDS', 'Fill in the required fields first.');
  if (ownFileRequests(signer).some(({ required, uploaded }) => required && !uploaded))
    throw conflict('SIGN_REQUIRED_ATTACHMENTS', 'Upload the requested files first.');
  // The day is the company's, not the server's: at 23:30 UTC it is already tomorrow in Berlin. The
  // en-CA locale writes it as year-month-day.
  const timeZone = companiesIn(signer).get(signer.organizationId).timezone;
  const today = new Date(signer.clock.now()).toLocaleDateString('en-CA', { timeZone });
  // Dates are filled in at the finish, so they show the day of signing and not of opening. This
  // envelope, not signer.envelope, must go to takeStep, or they would be lost.
  const dated = withOwnFields(signer, ({ type }) => type === 'date_signed' && { value: today });
  takeStep(signer, dated, { kind: 'finish', recipientId: signer.recipient.id }, proofOf(signer));
}

export function decline(signer: Signer, reason: string): void {
  // An empty reason passes when the company's settings do not require one.
  if (!reason && signSettings.of(signer).declineReasonRequired)
    throw new Refusal(400, 'SIGN_DECLINE_REASON_REQUIRED', 'Say why you decline.');
  const step = { kind: 'decline', recipientId: signer.recipient.id, reason } as const;
  takeStep(signer, signer.envelope, step, proofOf(signer));
}

/**
 * The callback sees the signer's own fields only, so others' fields cannot be changed through it.
 * When it returns false, spreading that adds nothing and the field keeps its values.
 */
function withOwnFields(
  { envelope, recipient }: Signer,
  changesOf: (field: FilledField) => Partial<FilledField> | false,
): StoredEnvelope {
  const fields = envelope.fields.map((field) =>
    field.recipientId === recipient.id ? { ...field, ...changesOf(field) } : field,
  );
  return { ...envelope, fields };
}
