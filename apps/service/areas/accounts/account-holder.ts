import { accountsIn } from '#service/directory/accounts.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { endAllSessions } from '#service/frame/sessions.ts';
import { mailGoogleEnded, mailGoogleLinked } from './account-mails.ts';
import { passwordTries } from './password-tries.ts';
import { revokeResetLinks } from './reset-links.ts';

/**
 * For whoever has just proven to hold the account’s address: every other way in ends, since somebody
 * else may have signed up under it, or linked an identity of their own.
 */
export function handToHolder(
  context: ServiceContext,
  accountId: string,
  passwordHash: string | null,
): void {
  const account = accountsIn(context).get(accountId);
  const { email, googleEmail } = account;
  accountsIn(context).update(accountId, {
    passwordHash,
    addressProven: true,
    googleEmail: googleEmail === email ? email : null,
  });
  revokeResetLinks(context, accountId);
  endAllSessions(context, accountId);
  passwordTries.forget(context, email);
  if (googleEmail && googleEmail !== email) mailGoogleEnded(context, account, googleEmail);
}

export function linkGoogle(context: ServiceContext, accountId: string, google: string): void {
  const account = accountsIn(context).get(accountId);
  if (account.googleEmail === google) return;
  accountsIn(context).update(accountId, {
    googleEmail: google,
    addressProven: account.addressProven || google === account.email,
  });
  mailGoogleLinked(context, account, google);
}
