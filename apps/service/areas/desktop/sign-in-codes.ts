import { MINUTE_MS } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { digest, isSameSecret } from '#service/frame/secrets.ts';
import type { SignInProof } from '#service/frame/sessions.ts';
import { defineTokens } from '#service/frame/tokens.ts';

export interface SignInGrant {
  accountId: string;
  /** The SHA-256 digest of a verifier that only the application which asked knows. */
  challenge: string;
  next?: string;
  proof: SignInProof;
}

const codes = defineTokens<SignInGrant>('desktop-sign-in', { lifetimeMs: 2 * MINUTE_MS });

/** For a sign-in made in the system browser to reach the desktop application. */
export const issueSignInCode = codes.issue;

export function redeemSignInCode(
  context: ServiceContext,
  code: string,
  verifier: string,
): SignInGrant {
  const grant = codes.take(context, code);
  if (!grant || !isSameSecret(digest(verifier), grant.challenge)) {
    throw new Refusal(400, 'INVALID_GRANT', 'This code is used, too old or not yours.');
  }
  return grant;
}
