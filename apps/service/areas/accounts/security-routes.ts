/*
 * Shows signed-in people how they can sign in, and lets them change their password or disconnect
 * Google. A password change runs in a fixed order: proof first, then the new hash, then the end of
 * whatever the old password had opened.
 */
import { ACCOUNT_CALLS } from '#contracts/accounts/account-calls.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { conflict } from '#service/frame/refusals.ts';
import { signedIn } from '#service/frame/route.ts';
import { hashPassword } from '#service/frame/secrets.ts';
import { serving } from '#service/frame/serving.ts';
import { endSession, sessionsIn } from '#service/frame/sessions.ts';
import { demandProof, stepUpUntil } from './password-again.ts';
import { revokeResetLinks } from './reset-links.ts';

export function serveSecurity(product: AreaHost['api']): void {
  const serve = serving(product, ACCOUNT_CALLS);

  serve('GET auth/security', signedIn, (c) => {
    const { passwordHash, googleEmail } = c.var.account;
    return {
      methods: {
        password: { configured: !!passwordHash },
        google: { connected: !!googleEmail, email: googleEmail ?? '' },
      },
      stepUpUntil: stepUpUntil(c.var),
      googleAvailable: true,
    };
  });

  serve('POST auth/password', signedIn, (c, { input }) => {
    const accountId = c.var.account.id;
    // Stands before the first write and its result is unused, so it can stop the change only by
    // throwing.
    demandProof(c.var, input.currentPassword);
    accountsIn(c.var).update(accountId, { passwordHash: hashPassword(input.newPassword) });
    // A link mailed before the change could otherwise still replace the new password.
    revokeResetLinks(c.var, accountId);
    for (const session of sessionsIn(c.var).where({ accountId })) {
      // The session that asked for the change stays, so the person is not signed out here.
      if (session.id !== c.var.session.id) endSession(c.var, session);
    }
    return { changed: true as const };
  });

  serve('POST auth/google/disconnect', signedIn, (c) => {
    const { id, passwordHash } = c.var.account;
    // Without a password, giving up Google would leave the account with no way in.
    if (!passwordHash) throw conflict('LAST_SIGN_IN_METHOD', 'Set a password first.');
    accountsIn(c.var).update(id, { googleEmail: null, googleDisconnected: true });
    return { connected: false as const };
  });
}
