import { Hono } from 'hono';
import { z } from 'zod';
import type { InvitationPreview, JoinedCompany } from '#contracts/accounts/account.ts';
import { maskEmail } from '#rules/accounts/mask-email.ts';
import { checkPassword } from '#service/areas/accounts/password-tries.ts';
import {
  type Account,
  accountsIn,
  createAccount,
  EmailAddress,
  findAccountByEmail,
  NewPassword,
} from '#service/directory/accounts.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { customRolesOf } from '#service/directory/roles.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { signInAs } from '#service/frame/credentials.ts';
import { forAnybody, type PublicEnv, signedIn } from '#service/frame/route.ts';
import { digest, hashPassword } from '#service/frame/secrets.ts';
import { defineTryLimit } from '#service/frame/try-limit.ts';
import {
  accept,
  acceptableInvitation,
  cameByMail,
  type Invitation,
  invitationFor,
  statusOf,
} from './invitations.ts';

const LinkBody = z.object({ organizationId: z.string().toLowerCase(), token: z.string() });
const AcceptBody = LinkBody.extend({ email: EmailAddress, password: z.string() });

/** Whoever finds a link sees the address masked, and must not be able to guess it through. */
const acceptTries = defineTryLimit({ tries: 10, withinMs: 15 * MINUTE_MS });

export function joinRoutes() {
  const routes = new Hono<PublicEnv>();

  routes.post('/invitation-preview', forAnybody, async (c) => {
    const link = LinkBody.parse(await c.req.json());
    const invitation = invitationFor(c.var, link);
    const company = { ...c.var, organizationId: link.organizationId };
    const status = statusOf(company, invitation);
    return c.json<InvitationPreview>({
      companyName: companiesIn(c.var).get(link.organizationId).name,
      inviterName: invitation.inviterName,
      role: invitation.role,
      roleName: customRolesOf(company).find(invitation.role)?.name,
      expiresAt: invitation.expiresAt,
      invitedEmailMasked: maskEmail(invitation.email),
      accountExists: findAccountByEmail(c.var, invitation.email) !== undefined,
      accepted: status === 'accepted',
      revoked: status === 'revoked',
      expired: status === 'expired',
    });
  });

  routes.post('/accept-invitation', forAnybody, async (c) => {
    const { organizationId, token, email, password } = AcceptBody.parse(await c.req.json());
    acceptTries.count(c.var, digest(token));
    const invitation = acceptableInvitation(c.var, { organizationId, token }, email);
    const { id } = accountOfInvitee(c.var, invitation, password);
    if (cameByMail(invitation, token)) accountsIn(c.var).update(id, { addressProven: true });
    accept({ ...c.var, organizationId }, invitation, id);
    signInAs(c, id);
    return c.json<JoinedCompany>({ organizationId });
  });

  routes.post('/accept-invitation-with-session', signedIn, async (c) => {
    const { organizationId, token } = LinkBody.parse(await c.req.json());
    const invitation = acceptableInvitation(c.var, { organizationId, token }, c.var.account.email);
    const { id } = c.var.account;
    if (cameByMail(invitation, token)) accountsIn(c.var).update(id, { addressProven: true });
    accept({ ...c.var, organizationId }, invitation, id);
    return c.json<JoinedCompany>({ organizationId });
  });

  return routes;
}

/** An invitation never opens an existing account: that takes the account's own password. */
function accountOfInvitee(
  context: ServiceContext,
  { name, email }: Invitation,
  password: string,
): Account {
  if (findAccountByEmail(context, email)) return checkPassword(context, email, password);
  const passwordHash = hashPassword(NewPassword.parse(password));
  return createAccount(context, { name, email, passwordHash });
}
