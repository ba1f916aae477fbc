import { hasPassed, MINUTE_MS } from '#service/frame/clock.ts';
import type { AccountContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { matchesPassword } from '#service/frame/secrets.ts';
import { passwordTries } from './password-tries.ts';

const STEP_UP_MS = 10 * MINUTE_MS;

/** Until when a sign-in with Google counts as fresh. Only for the session that it opened. */
export function stepUpUntil({ session, clock }: AccountContext): string | null {
  if (!session.viaGoogle) return null;
  const until = new Date(Date.parse(session.createdAt) + STEP_UP_MS).toISOString();
  return hasPassed(clock, until) ? null : until;
}

/** Before a change that could take the account away: its password or, without one, a fresh sign-in. */
export function demandProof(caller: AccountContext, password = ''): void {
  const { email, passwordHash } = caller.account;
  if (!passwordHash) {
    if (stepUpUntil(caller)) return;
    throw new Refusal(403, 'STEP_UP_REQUIRED', 'Sign in with Google again first.');
  }
  passwordTries.count(caller, email);
  // Not 401: the session is sound, and the desktop application would renew it and try again.
  if (!matchesPassword(password, passwordHash)) {
    throw new Refusal(403, 'INVALID_CREDENTIALS', 'The password is wrong.');
  }
  passwordTries.forget(caller, email);
}
