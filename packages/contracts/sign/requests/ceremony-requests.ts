/*
 * Checks what a signer sends during the ceremony. The schemas are strict, so an unknown key fails
 * the request.
 */
import { z } from 'zod';
import { text } from '#contracts/fields.ts';
import { IDENTITY_LIMITS, SIGN_LIMITS } from '#contracts/sign/sign-limits.ts';
import { TOKEN_PATTERN } from '#contracts/tokens.ts';
import { base64Text, Email, FileName, Name, OneTimeCode, Reason } from './values.ts';

/**
 * Counts base64 characters without padding: 10 bytes give 14, while the padded text has 16. The
 * callers below add a few characters to leave room for that.
 */
const base64Length = (bytes: number) => Math.ceil((bytes * 4) / 3);

export const SessionExchangeRequest = z.strictObject({
  token: z.string().regex(TOKEN_PATTERN),
});
export const AccessCodeRequest = z.strictObject({ code: text(40).min(1) });
export const OtpVerifyRequest = z.strictObject({ code: OneTimeCode });
export const ConsentRequest = z.strictObject({
  disclosureVersion: z.string().max(40),
  accept: z.literal(true),
});
export const FieldValueRequest = z.strictObject({ value: z.string().max(2000) });

/**
 * The method decides which part must be there: "type" needs `typedText`, "draw" and "upload" need
 * `pngBase64`. The other part may come along without an error.
 */
export const SignatureAdoptRequest = z
  .strictObject({
    kind: z.enum(['signature', 'initials']),
    method: z.enum(['draw', 'type', 'upload']),
    typedText: text(120).min(1).optional(),
    pngBase64: base64Text(base64Length(SIGN_LIMITS.maxSignatureImageBytes) + 4).optional(),
  })
  .refine(
    ({ method, typedText, pngBase64 }) => Boolean(method === 'type' ? typedText : pngBase64),
    'Provide the typed name or the signature image.',
  );

export const DeclineRequest = z.strictObject({ reason: text(1000).default('') });
export const DelegationRequest = z.strictObject({ name: Name, email: Email, reason: Reason });
export const AttachmentUploadRequest = z.strictObject({
  name: FileName,
  base64: base64Text(base64Length(IDENTITY_LIMITS.maxAttachmentBytes) + 8),
});

/**
 * Lower-case hex only, so a hash in capitals must be converted before it is sent.
 */
export const HashMatchRequest = z.strictObject({ sha256: z.string().regex(/^[0-9a-f]{64}$/) });
