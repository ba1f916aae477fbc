/*
 * Checks a signer's access code and limits guessing. Count and lock are kept in the signer's
 * gates: a right code clears the count and passes the gate, while a wrong one is recorded, counted
 * and thrown as a WrongTry.
 */
import { IDENTITY_LIMITS } from '#contracts/sign/sign-limits.ts';
import { SECOND_MS } from '#service/frame/clock.ts';
import { matchesPassword } from '#service/frame/secrets.ts';
import { pass } from './codes-and-consent.ts';
import { WrongTry } from './counted-refusal.ts';
import { recordDeed, type Signer, saveGates } from './signer.ts';

export function enterAccessCode(signer: Signer, code: string): void {
  const locked = () => new WrongTry(429, 'SIGN_ACCESS_CODE_LOCKED', 'Too many wrong codes.');
  // Tested before the code, so even the right code is refused during a lock.
  if (lockEndOf(signer)) throw locked();
  if (matchesPassword(code, signer.recipient.accessCodeHash)) {
    saveGates(signer, { wrongAccessCodes: 0 });
    recordDeed(signer, 'recipient.access_code_verified');
    pass(signer, 'access_code');
    return;
  }
  recordDeed(signer, 'recipient.access_code_failed');
  const wrongAccessCodes = signer.gates.wrongAccessCodes + 1;
  // With a limit of five, wrong tries one to four get here and the fifth starts the lock.
  if (wrongAccessCodes < IDENTITY_LIMITS.accessCodeMaxAttempts) {
    saveGates(signer, { wrongAccessCodes });
    throw new WrongTry(400, 'SIGN_ACCESS_CODE_INVALID', 'The access code is not correct.');
  }
  const lockedUntil = signer.clock.now() + IDENTITY_LIMITS.accessCodeLockSeconds * SECOND_MS;
  // The count restarts with the lock, which leaves a full set of tries once it ends.
  saveGates(signer, { wrongAccessCodes: 0, lockedUntil });
  throw locked();
}

/**
 * A lock ends at the very millisecond of lockedUntil, and from then on counts as none.
 */
export function lockEndOf({ gates, clock }: Signer): number | null {
  return gates.lockedUntil && gates.lockedUntil > clock.now() ? gates.lockedUntil : null;
}
