/*
 * Builds the picture of a signing session that is sent to the signer, and writes nothing. The step
 * from stepOf decides how much is named: documents at 'sign' and 'done', fields and requested
 * files at 'sign' alone. The rest is derived from the gates, the recipient and the company's
 * settings.
 */
import { DISCLOSURE_VERSION, type SigningSession } from '#contracts/sign/ceremony.ts';
import type { FilledField } from '#contracts/sign/sign.ts';
import { IDENTITY_LIMITS } from '#contracts/sign/sign-limits.ts';
import { progressOf } from '#rules/sign/field-rules.ts';
import { signBrandOf } from '#service/areas/sign/brand.ts';
import { hostOf, type StoredDocument } from '#service/areas/sign/envelopes.ts';
import { signSettings } from '#service/areas/sign/sign-settings.ts';
import { lockEndOf } from './access-code.ts';
import { codeChannelOf, resendTimeOf } from './codes-and-consent.ts';
import { mayDelegate } from './delegation.ts';
import { ownFields, ownFileRequests, type Signer, stepOf } from './signer.ts';

/** Documents, fields and files are named only behind the gates. */
export function sessionView(signer: Signer): SigningSession {
  const { envelope, recipient, session, gates } = signer;
  const step = stepOf(signer);
  const brand = signBrandOf(signer);
  const { reference, title, message, expiresAt, status } = envelope;
  // After a hand-over the recipient is already the successor, whose name and address must not
  // appear in the old person's session.
  const { name, email } = session.handedOnBy ?? recipient;
  // At other steps the list is empty, and the progress below is worked out from that empty list.
  const fields = step === 'sign' ? inReadingOrder(ownFields(signer), envelope.documents) : [];
  const documents = step === 'sign' || step === 'done' ? envelope.documents : [];
  const sender = envelope.senderName;
  return {
    step,
    recipient: { name, email, locale: recipient.locale },
    envelope: { reference, title, message, expiresAt, status, brand, sender, company: brand.name },
    identity: identityOf(signer),
    authentication: { otp: codeStateOf(signer) },
    disclosure: {
      version: gates.acceptedDisclosure ?? DISCLOSURE_VERSION,
      // Who only gets a copy is never asked.
      accepted: gates.acceptedDisclosure !== null || step === 'done',
    },
    completedDownload: getsSignedCopy(signer),
    declineReasonRequired: signSettings.of(signer).declineReasonRequired,
    progress: progressOf(fields),
    documents: documents.map(({ id, name, pages }) => ({ id, name, pages })),
    fields,
  };
}

/** "Next field" follows it. The sender may have placed the last page's signature first. */
function inReadingOrder(
  fields: readonly FilledField[],
  documents: readonly StoredDocument[],
): FilledField[] {
  // Documents rank by their place in the envelope, not by id.
  const documentOf = ({ documentId }: FilledField) =>
    documents.findIndex(({ id }) => id === documentId);
  // Middles are compared so that fields of different height on one line stay together: y 100 with
  // height 20 and y 90 with height 40 both give 110, and then x decides.
  const middleOf = ({ y, height }: FilledField) => y + height / 2;
  // Each comparison counts only when those before it give 0. toSorted returns a new array, so the
  // envelope's own order is untouched.
  return fields.toSorted(
    (a, b) =>
      documentOf(a) - documentOf(b) || a.page - b.page || middleOf(a) - middleOf(b) || a.x - b.x,
  );
}

/**
 * Tells who is entitled to the copy, without looking at the step or the envelope's status. Once
 * the content is deleted nobody is, the sender included.
 */
export function getsSignedCopy(signer: Signer): boolean {
  const { envelope, recipient } = signer;
  const isForAll = signSettings.of(signer).completedDownload === 'all_parties';
  return envelope.contentDeletedAt === null && (isForAll || recipient.userId === envelope.senderId);
}

function identityOf(signer: Signer): SigningSession['identity'] {
  const { envelope, recipient, gates } = signer;
  // Of the phone, only the last four characters go into the answer: a number ending in 4567 shows
  // as •••• 4567.
  const { witnessFor, phone } = recipient;
  const host = hostOf(signer, recipient);
  const witnessed = envelope.recipients.find(({ id }) => id === witnessFor);
  const requests = stepOf(signer) === 'sign' ? ownFileRequests(signer) : [];
  // The tries left are told only after a first mistake: with a maximum of 5, two wrong codes give
  // 3, and none gives null.
  const wrong = gates.wrongAccessCodes;
  return {
    inPerson: host ? { hostName: host.name } : null,
    witness: witnessed ? { forName: witnessed.name } : null,
    delegation: {
      delegatedFrom: recipient.delegatedFrom.at(-1) ?? null,
      allowed: mayDelegate(signer),
    },
    accessCode: {
      lockedUntil: isoOf(lockEndOf(signer)),
      attemptsLeft: wrong > 0 ? IDENTITY_LIMITS.accessCodeMaxAttempts - wrong : null,
    },
    channel: codeChannelOf(signer),
    phoneHint: phone && `•••• ${phone.slice(-4)}`,
    attachments: requests.map(({ id, label, required, accept, uploaded }) => ({
      id,
      label,
      required,
      accept,
      uploaded: uploaded && { id: uploaded.id, name: uploaded.name, size: uploaded.content.size },
    })),
  };
}

/**
 * Without a code, before the first request or after a right entry, this reads 'not_sent' with
 * nulls. A failed delivery has no sentAt but does have a resendAfter, since the pause applies to
 * it too.
 */
function codeStateOf({ gates: { code } }: Signer): SigningSession['authentication']['otp'] {
  return {
    expiresAt: isoOf(code?.expiresAt),
    sentAt: code?.delivery === 'sent' ? isoOf(code.issuedAt) : null,
    resendAfter: code && isoOf(resendTimeOf(code)),
    delivery: code?.delivery ?? 'not_sent',
    attemptsLeft: code?.attemptsLeft ?? null,
  };
}

/**
 * A time of 0 counts as no time, like null and undefined.
 */
function isoOf(time: number | null | undefined): string | null {
  return time ? new Date(time).toISOString() : null;
}
