import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { z } from 'zod';
import type { JoinedCompany, SignupAvailabilityAnswer } from '#contracts/account.ts';
import { LANGUAGES } from '#contracts/language.ts';
import { visibleName } from '#contracts/names.ts';
import { isValidTimeZone } from '#contracts/time-zones.ts';
import {
  accountsIn,
  createAccount,
  EmailAddress,
  NewPassword,
  PersonName,
} from '#service/directory/accounts.ts';
import { ALL_MODULES, companiesIn } from '#service/directory/companies.ts';
import { addMember, membershipsOf } from '#service/directory/members.ts';
import { HOUR_MS, timestamp } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { signInAs } from '#service/frame/credentials.ts';
import { forAnybody, type PublicEnv, signedIn } from '#service/frame/route.ts';
import { hashPassword } from '#service/frame/secrets.ts';
import { defineTryLimit } from '#service/frame/try-limit.ts';
import { provideCompany } from '#service/sample/provisions.ts';
import { freeSlugFor } from './slugs.ts';

const CompanyBody = z.object({
  companyName: visibleName({ min: 2, max: 120 }),
  locale: z.enum(LANGUAGES),
  country: z.string().regex(/^[A-Z]{2}$/),
  baseCurrency: z.string().regex(/^[A-Z]{3}$/),
  // Some browsers cannot tell theirs, which is no reason to turn a company away.
  timezone: z.string().refine(isValidTimeZone).catch('UTC'),
});
const SignUpBody = CompanyBody.extend({
  name: PersonName,
  email: EmailAddress,
  password: NewPassword,
});

const signUpTries = defineTryLimit({ tries: 10, withinMs: HOUR_MS });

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

function foundCompany(
  context: ServiceContext,
  ownerId: string,
  { companyName, ...region }: z.infer<typeof CompanyBody>,
): string {
  const { id: organizationId } = companiesIn(context).save({
    ...region,
    id: randomUUID(),
    name: companyName,
    slug: freeSlugFor(context, companyName),
    formerSlugs: [],
    modules: [...ALL_MODULES],
    defaultWorldId: null,
    createdAt: timestamp(context.clock),
  });
  const company = { ...context, organizationId };
  addMember(company, { accountId: ownerId, role: 'owner' });
  accountsIn(context).update(ownerId, { lastOrganizationId: organizationId, lastWorldId: null });
  provideCompany(company);
  return organizationId;
}
