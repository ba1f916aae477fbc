/*
 * Encrypts with a random key made once per process, so what one shell stores can be read after a
 * restart within the same test. The IV travels as the first 16 bytes, which decrypt splits off
 * again.
 */
import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import type { Cipher } from '#desktop/runtime/runtime.ts';

const ALGORITHM = 'aes-256-cbc';
const IV_BYTES = 16;
const key = randomBytes(32);

/** A key ring that lasts as long as the test's process. */
export const testCipher: Cipher = {
  isAvailable: async () => true,
  async encrypt(text) {
    const iv = randomBytes(IV_BYTES);
    const cipher = createCipheriv(ALGORITHM, key, iv);
    return Buffer.concat([iv, cipher.update(text), cipher.final()]);
  },
  async decrypt(bytes) {
    const cipher = createDecipheriv(ALGORITHM, key, bytes.subarray(0, IV_BYTES));
    return Buffer.concat([cipher.update(bytes.subarray(IV_BYTES)), cipher.final()]).toString();
  },
};
