import { Hono } from 'hono';
import type { JoinedCompany, SignupAvailabilityAnswer } from '#contracts/accounts/account.ts';
import {
  createAccount,
  EmailAddress,
  NewPassword,
  PersonName,
} from '#service/directory/accounts.ts';
import { membershipsOf } from '#service/directory/members.ts';
import { signInAs } from '#service/frame/credentials.ts';
import { forAnybody, type PublicEnv, signedIn } from '#service/frame/route.ts';
import { hashPassword } from '#service/frame/secrets.ts';
import { CompanyBody, foundCompany, signUpTries } from './founding.ts';

const SignUpBody = CompanyBody.extend({
  name: PersonName,
  email: EmailAddress,
  password: NewPassword,
});

export function signUpRoutes() {
  const routes = new Hono<PublicEnv>();

  routes.get('/signup-availability', forAnybody, (c) =>
    c.json<SignupAvailabilityAnswer>({ available: true, googleAvailable: true, country: null }),
  );

  routes.post('/signup', forAnybody, async (c) => {
    const { name, email, password, ...company } = SignUpBody.parse(await c.req.json());
    signUpTries.count(c.var, email);
    const owner = createAccount(c.var, { name, email, passwordHash: hashPassword(password) });
    signInAs(c, owner.id);
    return c.json<JoinedCompany>({ organizationId: foundCompany(c.var, owner.id, company) });
  });

  routes.post('/signup/company', signedIn, async (c) => {
    const company = CompanyBody.parse(await c.req.json());
    const { id: ownerId, email } = c.var.account;
    signUpTries.count(c.var, email);
    // Somebody whose first answer was lost presses again, and does not want a twin.
    const founded = membershipsOf(c.var, ownerId).find(
      (own) => own.member.role === 'owner' && own.company.name === company.companyName,
    );
    const organizationId = founded?.company.id ?? foundCompany(c.var, ownerId, company);
    return c.json<JoinedCompany>({ organizationId });
  });

  return routes;
}
