/*
 * Checks address and password for a sign-in and limits the tries for each address. Password checks
 * elsewhere share the same counter.
 */
import { type Account, findAccountByEmail } from '#service/directory/accounts.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { matchesPassword } from '#service/frame/secrets.ts';
import { defineTryLimit } from '#service/frame/try-limit.ts';

export const passwordTries = defineTryLimit({ tries: 10, withinMs: 15 * MINUTE_MS });

/** An unknown address and a wrong password are refused alike. */
export function checkPassword(context: ServiceContext, email: string, password: string): Account {
  // Counted before the comparison, so once the limit is reached even the right password is
  // refused. A success clears the count.
  passwordTries.count(context, email);
  const account = findAccountByEmail(context, email);
  // The comparison also runs for an unknown address, and both cases end in the same refusal.
  if (!matchesPassword(password, account?.passwordHash) || !account) throw invalidCredentials();
  passwordTries.forget(context, email);
  return account;
}

export function invalidCredentials(): Refusal {
  return new Refusal(401, 'INVALID_CREDENTIALS', 'The address or the password is wrong.');
}
