import { createHash, randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';

const SECRET_BYTES = 32;
const SALT_BYTES = 16;

/** 43 characters of the URL-safe Base64 alphabet. */
export function randomSecret(): string {
  return randomBytes(SECRET_BYTES).toString('base64url');
}

/** SHA-256 in URL-safe Base64. Enough for random secrets, not for passwords. */
export function digest(text: string | Uint8Array): string {
  return createHash('sha256').update(text).digest('base64url');
}

export function isSameSecret(one: string, other: string): boolean {
  return timingSafeEqual(Buffer.from(digest(one)), Buffer.from(digest(other)));
}

/** Synchronous on purpose: a request must not wait inside its transaction. */
export function hashPassword(password: string): string {
  const salt = randomBytes(SALT_BYTES).toString('base64url');
  return `${salt}.${stretch(password, salt)}`;
}

/** Takes as long without a hash as with one, so the time does not tell who has an account. */
export function matchesPassword(password: string, hash: string | null | undefined): boolean {
  const [salt = '', expected = ''] = hash?.split('.') ?? [];
  return isSameSecret(stretch(password, salt), expected);
}

function stretch(password: string, salt: string): string {
  return scryptSync(password.normalize('NFKC'), salt, SECRET_BYTES).toString('base64url');
}
