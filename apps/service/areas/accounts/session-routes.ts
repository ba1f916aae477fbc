import type { Hono } from 'hono';
import { z } from 'zod';
import type { SessionAnswer } from '#contracts/accounts/session.ts';
import { accountsIn, EmailAddress } from '#service/directory/accounts.ts';
import { findMember } from '#service/directory/members.ts';
import { csrfTokenOf, forgetCookie, signInAs } from '#service/frame/credentials.ts';
import { forAnybody, type PublicEnv, signedIn } from '#service/frame/route.ts';
import { endSession } from '#service/frame/sessions.ts';
import { checkPassword, invalidCredentials } from './password-tries.ts';

const SignInBody = z.object({ email: EmailAddress, password: z.string() });
const CompanySignInBody = SignInBody.extend({ organizationId: z.string() });

export function serveSession(api: Hono<PublicEnv>): void {
  api.get('/product/auth/session', signedIn, (c) =>
    c.json<SessionAnswer>({ csrf: csrfTokenOf(c.req.raw) }),
  );

  api.post('/product/auth/login', forAnybody, async (c) => {
    const { email, password } = SignInBody.parse(await c.req.json());
    signInAs(c, checkPassword(c.var, email, password).id);
    return c.json({ signedIn: true });
  });

  api.post('/auth/company-login', forAnybody, async (c) => {
    const { organizationId, email, password } = CompanySignInBody.parse(await c.req.json());
    const account = checkPassword(c.var, email, password);
    if (!findMember({ ...c.var, organizationId }, account.id)) throw invalidCredentials();
    accountsIn(c.var).save({ ...account, lastOrganizationId: organizationId });
    signInAs(c, account.id);
    return c.json({ signedIn: true });
  });

  api.post('/product/auth/logout', signedIn, (c) => {
    endSession(c.var, c.var.session);
    forgetCookie(c);
    return c.json({ signedIn: false });
  });
}
