/*
 * Answers the sign-up calls: whether sign-up is open, a new person with a company, and a signed-in
 * person who founds one. Both founding calls count a try against the e-mail address first and end
 * in foundCompany, whose id they return.
 */
import { SESSION_CALLS } from '#contracts/accounts/session-calls.ts';
import { createAccount } from '#service/directory/accounts.ts';
import { membershipsOf } from '#service/directory/members.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { signInAs } from '#service/frame/credentials.ts';
import { forAnybody, signedIn } from '#service/frame/route.ts';
import { hashPassword } from '#service/frame/secrets.ts';
import { serving } from '#service/frame/serving.ts';
import { foundCompany, signUpTries } from './new-companies.ts';

export function serveSignUp(api: AreaHost['api']): void {
  const serve = serving(api, SESSION_CALLS);

  serve('GET product/auth/signup-availability', forAnybody, () => ({
    available: true,
    googleAvailable: true,
    country: null,
  }));

  serve('POST product/auth/signup', forAnybody, (c, { input }) => {
    // Name, address and password are split off, so that foundCompany receives the company's fields
    // alone.
    const { name, email, password, ...company } = input;
    // Counted before the account is created, so a try that fails at a later step has been counted
    // too.
    signUpTries.count(c.var, email);
    const owner = createAccount(c.var, { name, email, passwordHash: hashPassword(password) });
    signInAs(c, owner.id);
    return { organizationId: foundCompany(c.var, owner.id, company) };
  });

  serve('POST product/auth/signup/company', signedIn, (c, { input: company }) => {
    const { id: ownerId, email } = c.var.account;
    signUpTries.count(c.var, email);
    // Somebody whose first answer was lost presses again, and does not want a twin.
    const founded = membershipsOf(c.var, ownerId).find(
      (own) => own.member.role === 'owner' && own.company.name === company.companyName,
    );
    // Pressing twice for "Cedar" gives the first company's id both times. The name must match
    // exactly and the person must be its owner; any other name founds another company.
    return { organizationId: founded?.company.id ?? foundCompany(c.var, ownerId, company) };
  });
}
