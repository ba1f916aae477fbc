/*
 * Sends a signer's one-time code, checks what they type, and takes the consent that opens the
 * documents. The issued code lives in the signer's gates: requestCode puts it there, and enterCode
 * checks it, clears it and marks the session as passed, which stepOf reads on a later request. The
 * signer handed in is a snapshot that saving does not change.
 */
import { DISCLOSURE_VERSION } from '#contracts/sign/ceremony.ts';
import { LINK_CHANNELS } from '#contracts/sign/identity.ts';
import { IDENTITY_LIMITS, SIGN_LIMITS } from '#contracts/sign/sign-limits.ts';
import { takeStep } from '#service/areas/sign/sending/envelope-steps.ts';
import { signingSessionsIn } from '#service/areas/sign/sending/signing-links.ts';
import { HOUR_MS, SECOND_MS } from '#service/frame/clock.ts';
import { invalid, Refusal } from '#service/frame/refusals.ts';
import { defineTryLimit } from '#service/frame/try-limit.ts';
import { sharedCollection } from '#service/store/collection.ts';
import { demandCode, type IssuedCode, sendCode } from './one-time-codes.ts';
import { methodOf, proofOf, recordDeed, type Signer, saveGates } from './signer.ts';

const CODE_LIMITS = {
  ttlSeconds: SIGN_LIMITS.otpTtlSeconds,
  maxAttempts: SIGN_LIMITS.otpMaxAttempts,
};

/** Each code has few tries of its own, but a new one can be had every minute. */
const codeTries = defineTryLimit({ tries: 15, withinMs: HOUR_MS });

/**
 * Keyed by the number itself, so signers who share a phone draw on one allowance.
 */
const phonesIn = sharedCollection<{ id: string; sentAt: number[] }>('sign-phones');

/** Within the pause nothing is sent: the answer shows the code that is under way. */
export function requestCode(signer: Signer): void {
  const { gates, recipient, envelope, clock } = signer;
  // The pause runs from issuedAt, and a code whose delivery failed is saved as well, so a failed
  // sending also has to wait it out.
  if (gates.code && clock.now() < resendTimeOf(gates.code)) return;
  const { email, phone, locale } = recipient;
  const channel = codeChannelOf(signer);
  // A phone method without a stored phone falls back to mail. This is what happens after a
  // delegation when the envelope's own method needs a phone.
  const byPhone = channel !== 'email' && phone ? { channel, to: phone } : null;
  // Counted before sending: at the limit this throws, and the earlier code stays in place.
  if (byPhone) countPhoneMessage(signer, byPhone.to);
  const way = byPhone ?? ({ channel: 'mail', to: email } as const);
  const code = sendCode(signer, { ...way, locale, title: envelope.title }, CODE_LIMITS);
  saveGates(signer, { code });
  if (code.delivery === 'sent') recordDeed(signer, 'recipient.otp_sent', proofOf(signer));
}

export function resendTimeOf({ issuedAt }: IssuedCode): number {
  return issuedAt + SIGN_LIMITS.otpResendCooldownSeconds * SECOND_MS;
}

export function codeChannelOf(signer: Signer) {
  return LINK_CHANNELS.find((channel) => methodOf(signer) === `${channel}_otp`) ?? 'email';
}

export function enterCode(signer: Signer, typed: string): void {
  // Counted before the check and under the gates' id, so asking for a new code does not start the
  // count afresh. Only a right code clears it.
  codeTries.count(signer, signer.gates.id);
  demandCode(signer, signer.gates.code, typed, (code) => {
    saveGates(signer, { code });
    recordDeed(signer, 'recipient.otp_failed');
  });
  codeTries.forget(signer, signer.gates.id);
  // A code works once: with null stored, demandCode answers a second try as expired.
  saveGates(signer, { code: null });
  recordDeed(signer, 'recipient.otp_verified', proofOf(signer));
  pass(signer, 'authenticate');
}

/** With it the documents open, so from here on they count as seen. */
export function consent(signer: Signer, version: string): void {
  if (version !== DISCLOSURE_VERSION) throw invalid('This is not the disclosure that applies.');
  saveGates(signer, { acceptedDisclosure: version });
  recordDeed(signer, 'recipient.consented', { version });
  const view = { kind: 'view', recipientId: signer.recipient.id } as const;
  takeStep(signer, signer.envelope, view, proofOf(signer));
}

/**
 * Stored on the session, while the gates belong to the person, so another session by link has to
 * pass for itself.
 */
export function pass(signer: Signer, gate: 'access_code' | 'authenticate'): void {
  const { session } = signer;
  signingSessionsIn(signer).save({ ...session, passed: [...(session.passed ?? []), gate] });
}

function countPhoneMessage(signer: Signer, phone: string): void {
  const now = signer.clock.now();
  const earlier = phonesIn(signer).find(phone)?.sentAt ?? [];
  // A sliding hour: a message sent exactly one hour ago no longer counts. Saving only the recent
  // times keeps the list within the limit.
  const recent = earlier.filter((time) => now - time < HOUR_MS);
  if (recent.length >= IDENTITY_LIMITS.phoneMessagesPerHour)
    throw new Refusal(429, 'SIGN_PHONE_LIMIT', 'Too many messages were sent to this phone.');
  phonesIn(signer).save({ id: phone, sentAt: [...recent, now] });
}
