/*
 * Checks the texts that people get to read: trust rows, rendered to markup and stripped to plain
 * text, and error messages in Arabic. The same certificate goes through both row builders to show
 * where the sender's view and the public one differ.
 */
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test } from 'vitest';
import { ApiError } from '#core/service/api-error.ts';
import { signEnterpriseErrorMessage } from '#sign/texts/enterprise-texts.ts';
import { signErrorMessage } from '#sign/texts/sign-texts.ts';
import {
  buildEvidenceTrustRows,
  buildVerificationTrustRows,
  type TrustRow,
} from './trust-rows.tsx';

/**
 * The spaces around the name show that it is trimmed: "Seal" comes out.
 */
const certificate = { subject: 'CN= Seal , O=Co', issuer: 'Root', selfSigned: false };
/**
 * Removing the tags joins neighbouring elements without a space, hence "SealIssued by Root" below.
 */
const read = (rows: TrustRow[]) =>
  rows.map(({ value }) =>
    renderToStaticMarkup(value)
      .replace(/<[^>]+>/g, '')
      .trim(),
  );

test('the sender and the public are told different things about the same seal', () => {
  const stamp = { time: null, tsa: null };
  // At level "none" the certificate row is left out, so index 1 is the time-stamp there, but the
  // certificate at "B-T".
  const sender = (signatureLevel: string) => {
    const trust = { signatureLevel, certificate, trustedTimestamp: { ...stamp, state: 'rfc3161' } };
    return read(buildEvidenceTrustRows({ trust, contentDeletedAt: null }, 'en'));
  };
  const trust = { signatureLevel: 'none', certificate, timestamp: stamp };
  expect(sender('none')).toEqual([
    'Not applied',
    '— · Time-stamped by — · Time-stamp does not verify',
  ]);
  expect(sender('B-T')[1]).toBe('SealIssued by Root');
  expect(read(buildVerificationTrustRows({ trust, trustedTimestamp: 'rfc3161' }, 'en'))).toEqual([
    'Not applied',
    'Seal',
    '— · Time-stamped by —',
  ]);
});

// A code without a text of its own falls back to the message of the service.
test.each([
  [signErrorMessage, 'SIGN_OTP_INVALID', 'الرمز غير صحيح.'],
  [signErrorMessage, 'SIGN_SOMETHING_NEW', 'From the service'],
  [
    signEnterpriseErrorMessage,
    'SIGN_BULK_TOO_MANY_ROWS',
    'الحد الأقصى للإرسال الجماعي 1000 مستلم.',
  ],
  [signEnterpriseErrorMessage, 'SIGN_ACCESS_CODE_INVALID', 'رمز الوصول غير صحيح.'],
])('failure %# is worded in Arabic where a text exists', (describe, code, message) => {
  expect(describe(new ApiError(code, 'From the service', 400), 'ar')).toEqual({ message });
});
