/*
 * Makes, sends and checks one-time codes, but stores nothing itself. sendCode returns a record
 * that the caller must keep and later hand to demandCode, which returns quietly for a right code
 * and throws otherwise. The plain code goes into the message alone, and the record has its hash.
 */
import { randomInt } from 'node:crypto';
import type { Language } from '#contracts/language.ts';
import type { LinkChannel } from '#contracts/sign/identity.ts';
import type { DeliveryState } from '#contracts/sign/sign.ts';
import { SIGN_LIMITS } from '#contracts/sign/sign-limits.ts';
import { mailText } from '#rules/texts/bidi.ts';
import { sendOut } from '#service/areas/outbox/outbox.ts';
import { deliveryTo } from '#service/areas/sign/sending/invitations-and-endings.ts';
import { MAIL_TEXTS } from '#service/areas/sign/sending/mail-texts.ts';
import { sendWhatsapp } from '#service/areas/sign/sending/whatsapp.ts';
import { SECOND_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { hashPassword, matchesPassword } from '#service/frame/secrets.ts';
import { WrongTry } from './counted-refusal.ts';

export interface IssuedCode {
  hash: string;
  issuedAt: number;
  expiresAt: number;
  /**
   * At 0 the code is locked, and even the right digits are refused.
   */
  attemptsLeft: number;
  delivery: DeliveryState;
}

interface Addressee {
  channel: 'mail' | LinkChannel;
  to: string;
  locale: Language;
  title: string;
}

export function sendCode(
  company: CompanyContext,
  addressee: Addressee,
  { ttlSeconds, maxAttempts }: { ttlSeconds: number; maxAttempts: number },
): IssuedCode {
  const { otpLength } = SIGN_LIMITS;
  // Drawn from 0 up to 10 to the power of otpLength, exclusive, then padded: with a length of 6,
  // 42 becomes 000042.
  const code = String(randomInt(10 ** otpLength)).padStart(otpLength, '0');
  const issuedAt = company.clock.now();
  return {
    hash: hashPassword(code),
    issuedAt,
    expiresAt: issuedAt + ttlSeconds * SECOND_MS,
    attemptsLeft: maxAttempts,
    delivery: deliver(company, addressee, code) ? 'sent' : 'failed',
  };
}

function deliver(
  company: CompanyContext,
  { channel, to, locale, title }: Addressee,
  code: string,
): boolean {
  if (channel === 'whatsapp') return sendWhatsapp(company, to, 'otpTemplate', { code });
  // An address whose state is not 'delivered' gets no mail, and the code is marked as failed.
  // Channels other than mail and WhatsApp go straight to the outbox.
  if (channel === 'mail' && deliveryTo(company, to).state !== 'delivered') return false;
  const subject = mailText(MAIL_TEXTS, locale, 'codeSubject', { title });
  const text = MAIL_TEXTS.text(locale, 'codeText', { code });
  sendOut(company, { channel, to, subject, text });
  return true;
}

/** `onWrong` is given the code with one attempt less, and saves it. */
export function demandCode(
  { clock }: CompanyContext,
  issued: IssuedCode | null,
  typed: string,
  onWrong: (counted: IssuedCode) => void,
): void {
  // No code, a used code and an expired one get the same answer. This comes before the lock, so a
  // locked code that has run out is reported as expired. At expiresAt itself it is already too
  // late.
  if (!issued || issued.expiresAt <= clock.now()) throw codeExpired();
  const locked = () => new WrongTry(429, 'SIGN_OTP_LOCKED', 'Too many wrong codes.');
  if (issued.attemptsLeft === 0) throw locked();
  if (matchesPassword(typed, issued.hash)) return;
  const attemptsLeft = issued.attemptsLeft - 1;
  // Saved before throwing, and thrown as a WrongTry so that the count can stay. With one attempt
  // left, a wrong code stores 0 and is answered as locked at once, not as incorrect.
  onWrong({ ...issued, attemptsLeft });
  if (attemptsLeft === 0) throw locked();
  throw new WrongTry(400, 'SIGN_OTP_INVALID', 'The code is not correct.');
}

export function codeExpired(): Refusal {
  return new Refusal(410, 'SIGN_OTP_EXPIRED', 'The code expired or was replaced.');
}
