import {
  createCipheriv,
  createDecipheriv,
  createHash,
  randomBytes,
  scryptSync,
  timingSafeEqual,
} from 'node:crypto';

const SECRET_BYTES = 32;
const SALT_BYTES = 16;
const CIPHER = 'aes-256-gcm';
const NONCE_BYTES = 12;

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

/** For a text that must be read again. `secret` must be random, and not stored with it. */
export function encrypt(text: string, secret: string): string {
  const nonce = randomBytes(NONCE_BYTES);
  const cipher = createCipheriv(CIPHER, keyFrom(secret), nonce);
  const hidden = Buffer.concat([cipher.update(text), cipher.final()]);
  return [nonce, cipher.getAuthTag(), hidden].map((part) => part.toString('base64url')).join('.');
}

export function decrypt(encrypted: string, secret: string): string {
  const part = (index: number) => Buffer.from(encrypted.split('.')[index] ?? '', 'base64url');
  const decipher = createDecipheriv(CIPHER, keyFrom(secret), part(0)).setAuthTag(part(1));
  return Buffer.concat([decipher.update(part(2)), decipher.final()]).toString();
}

function keyFrom(secret: string): Buffer {
  return createHash('sha256').update(`key ${secret}`).digest();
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
