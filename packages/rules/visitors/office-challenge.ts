/*
 * Searches for a nonce whose SHA-256 digest, taken over salt and nonce, starts with at least the
 * asked number of zero bits. Counting up in base 36, it hashes a batch at a time and looks at the
 * abort signal only before each batch.
 */
import { leadingZeroBits } from '#contracts/visitors/proof-of-work.ts';
import type {
  ChallengeSolution,
  OfficeChallenge,
} from '#contracts/visitors/public-office-calls.ts';

const BATCH = 512;

/** The least nonce that passes. The page stays responsive between two batches. */
export async function solveOfficeChallenge(
  { id, salt, bits }: OfficeChallenge,
  signal: AbortSignal,
): Promise<ChallengeSolution> {
  const encoder = new TextEncoder();
  const digestOf = (nonce: string) =>
    crypto.subtle.digest('SHA-256', encoder.encode(`${salt}:${nonce}`));
  for (let first = 0; !signal.aborted; first += BATCH) {
    const nonces = Array.from({ length: BATCH }, (_, offset) => (first + offset).toString(36));
    const digests = await Promise.all(nonces.map(digestOf));
    // Without a hit findIndex gives -1, which reads undefined, and the next batch follows.
    const nonce = nonces[digests.findIndex((one) => leadingZeroBits(new Uint8Array(one)) >= bits)];
    if (nonce !== undefined) return { id, nonce };
  }
  throw new DOMException('Aborted', 'AbortError');
}
