/*
 * Serves the two steps of a forgotten password, both open without signing in. The first mails a
 * link to the holder of an address; the second takes the token from that link, finds the account
 * it stands for and hands over the account with a new password hash.
 */
import { SESSION_CALLS } from '#contracts/accounts/session-calls.ts';
import { findAccountByEmail } from '#service/directory/accounts.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { HOUR_MS } from '#service/frame/clock.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { forAnybody } from '#service/frame/route.ts';
import { hashPassword } from '#service/frame/secrets.ts';
import { serving } from '#service/frame/serving.ts';
import { defineTryLimit } from '#service/frame/try-limit.ts';
import { handToHolder } from './account-holder.ts';
import { mailResetLink } from './account-mails.ts';
import { resetLinks } from './reset-links.ts';

const linkRequests = defineTryLimit({ tries: 5, withinMs: HOUR_MS });

export function serveReset(api: AreaHost['api']): void {
  const serve = serving(api, SESSION_CALLS);

  // Answer and limit are the same whether or not the address has an account.
  serve('POST product/auth/password/forgot', forAnybody, (c, { input: { email } }) => {
    // Counts before the lookup, so an unknown address uses up one of its five tries an hour too.
    linkRequests.count(c.var, email);
    const account = findAccountByEmail(c.var, email);
    if (account) mailResetLink(c.var, account);
    return { requested: true as const };
  });

  serve('POST product/auth/password/reset', forAnybody, (c, { input: { token, password } }) => {
    const accountId = resetLinks.peek(c.var, token);
    // One refusal for each kind of unusable token, so the answer does not say which it was.
    if (!accountId) throw new Refusal(400, 'RESET_LINK_INVALID', 'This link is used or too old.');
    handToHolder(c.var, accountId, hashPassword(password));
    return { changed: true as const };
  });
}
