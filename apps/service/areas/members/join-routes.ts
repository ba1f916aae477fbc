/*
 * Lets the holder of an invitation link preview it and join the company by it. Both ways of
 * accepting share their core: acceptableInvitation checks link, status and address, a mailed link
 * marks the address as proven, and accept begins the membership. Without a session, the password
 * opens or creates the account and the caller is signed in at the end. With one, the session's
 * account joins.
 */
import { NewPassword } from '#contracts/accounts/new-password.ts';
import { SESSION_CALLS } from '#contracts/accounts/session-calls.ts';
import { maskEmail } from '#rules/accounts/mask-email.ts';
import { checkPassword } from '#service/areas/accounts/password-tries.ts';
import {
  type Account,
  accountsIn,
  createAccount,
  findAccountByEmail,
} from '#service/directory/accounts.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { customRolesOf } from '#service/directory/roles.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { signInAs } from '#service/frame/credentials.ts';
import { forAnybody, signedIn } from '#service/frame/route.ts';
import { digest, hashPassword } from '#service/frame/secrets.ts';
import { serving } from '#service/frame/serving.ts';
import { defineTryLimit } from '#service/frame/try-limit.ts';
import {
  accept,
  acceptableInvitation,
  cameByMail,
  type Invitation,
  invitationFor,
  statusOf,
} from './invitations.ts';

/** Whoever finds a link sees the address masked, and must not be able to guess it through. */
const acceptTries = defineTryLimit({ tries: 10, withinMs: 15 * MINUTE_MS });

export function serveJoining(api: AreaHost['api']): void {
  const serve = serving(api, SESSION_CALLS);

  serve('POST product/auth/invitation-preview', forAnybody, (c, { input: link }) => {
    const invitation = invitationFor(c.var, link);
    // The organization comes from the link, since whoever previews it need not be signed in.
    const company = { ...c.var, organizationId: link.organizationId };
    // For a pending invitation all three flags below are false. An invitation whose role was
    // deleted counts as revoked here, even though its outcome is still null.
    const status = statusOf(company, invitation);
    return {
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
    };
  });

  serve('POST product/auth/accept-invitation', forAnybody, (c, { input }) => {
    const { organizationId, token, email, password } = input;
    // Counted before the address is compared, so that a wrong address uses up a try too: ten for
    // each link within fifteen minutes.
    acceptTries.count(c.var, digest(token));
    const invitation = acceptableInvitation(c.var, { organizationId, token }, email);
    const { id } = accountOfInvitee(c.var, invitation, password);
    // A link that the inviter copied is not among the mailedDigests, so joining by it leaves
    // addressProven as it was.
    if (cameByMail(invitation, token)) accountsIn(c.var).update(id, { addressProven: true });
    accept({ ...c.var, organizationId }, invitation, id);
    signInAs(c, id);
    return { organizationId };
  });

  serve('POST product/auth/accept-invitation-with-session', signedIn, (c, { input }) => {
    const { organizationId, token } = input;
    // The address is that of the signed-in account and not part of the input, so it cannot be
    // varied from call to call; no tries are counted here.
    const invitation = acceptableInvitation(c.var, { organizationId, token }, c.var.account.email);
    const { id } = c.var.account;
    if (cameByMail(invitation, token)) accountsIn(c.var).update(id, { addressProven: true });
    accept({ ...c.var, organizationId }, invitation, id);
    return { organizationId };
  });
}

/** An invitation never opens an existing account: that takes the account's own password. */
function accountOfInvitee(
  context: ServiceContext,
  { name, email }: Invitation,
  password: string,
): Account {
  if (findAccountByEmail(context, email)) return checkPassword(context, email, password);
  // Only a new account's password has to satisfy NewPassword; an existing one is just checked
  // against its account above.
  const passwordHash = hashPassword(NewPassword.parse(password));
  return createAccount(context, { name, email, passwordHash });
}
