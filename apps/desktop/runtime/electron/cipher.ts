import { safeStorage } from 'electron';
import type { Cipher } from '#desktop/runtime/runtime.ts';

/** On Linux, how a text begins that was "encrypted" with the key built into every Chromium. */
const BUILT_IN_KEY_MARK = 'v10';

export const cipher: Cipher = {
  async isAvailable() {
    if (!(await safeStorage.isAsyncEncryptionAvailable())) return false;
    if (process.platform !== 'linux') return true;
    // Without a key ring that key steps in silently, whichever backend is named.
    const probe = await safeStorage.encryptStringAsync('probe');
    return !probe.toString('latin1').startsWith(BUILT_IN_KEY_MARK);
  },
  encrypt: (text) => safeStorage.encryptStringAsync(text),
  decrypt: async (bytes) => (await safeStorage.decryptStringAsync(bytes)).result,
};
