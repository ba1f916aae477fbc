/*
 * Opens and ends sessions and gives a signed-in browser its CSRF token. Both logins pass through
 * checkPassword before signInAs; the company login also demands membership and remembers the
 * company on the account.
 */
import { SESSION_CALLS } from '#contracts/accounts/session-calls.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { findMember } from '#service/directory/members.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { csrfTokenOf, forgetCookie, signInAs } from '#service/frame/credentials.ts';
import { forAnybody, signedIn } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { endSession } from '#service/frame/sessions.ts';
import { checkPassword, invalidCredentials } from './password-tries.ts';

export function serveSession(api: AreaHost['api']): void {
  const serve = serving(api, SESSION_CALLS);

  serve('GET product/auth/session', signedIn, (c) => ({ csrf: csrfTokenOf(c.req.raw) }));

  serve('POST product/auth/login', forAnybody, (c, { input: { email, password } }) => {
    signInAs(c, checkPassword(c.var, email, password).id);
    return { signedIn: true as const };
  });

  serve('POST auth/company-login', forAnybody, (c, { input }) => {
    const { organizationId, email, password } = input;
    const account = checkPassword(c.var, email, password);
    // The visitor has no company context yet, so the chosen company is put into a copy for the
    // lookup. A non-member gets the refusal for wrong credentials, which does not reveal that the
    // password was right.
    if (!findMember({ ...c.var, organizationId }, account.id)) throw invalidCredentials();
    accountsIn(c.var).save({ ...account, lastOrganizationId: organizationId });
    signInAs(c, account.id);
    return { signedIn: true as const };
  });

  serve('POST product/auth/logout', signedIn, (c) => {
    // Ends the session on the service as well, since forgetting the cookie alone would leave it
    // usable.
    endSession(c.var, c.var.session);
    forgetCookie(c);
    return { signedIn: false as const };
  });
}
