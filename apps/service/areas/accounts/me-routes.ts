import { Hono } from 'hono';
import { z } from 'zod';
import type { Membership, SignedInUser } from '#contracts/accounts/session.ts';
import { avatarAppearanceSchema } from '#rules/avatar/appearance.ts';
import { accountsIn, changeAccount, PersonName } from '#service/directory/accounts.ts';
import type { Company } from '#service/directory/companies.ts';
import {
  type Member,
  membershipsOf,
  membersOf,
  permissionsOf,
  requireMember,
} from '#service/directory/members.ts';
import { customRolesOf } from '#service/directory/roles.ts';
import type { AccountContext } from '#service/frame/context.ts';
import { type AccountEnv, signedIn } from '#service/frame/route.ts';

const CompanyBody = z.object({ organizationId: z.string() });
const ContextBody = CompanyBody.extend({ worldId: z.string().max(64).nullable().default(null) });
const ProfileBody = z.object({ name: PersonName });

export function meRoutes() {
  const routes = new Hono<AccountEnv>().use(signedIn);

  routes.get('/', (c) => c.json(signedInUser(c.var)));

  routes.put('/context', async (c) => {
    const { organizationId, worldId } = ContextBody.parse(await c.req.json());
    requireMember({ ...c.var, organizationId }, c.var.account.id);
    const remembered = { lastOrganizationId: organizationId, lastWorldId: worldId };
    accountsIn(c.var).update(c.var.account.id, remembered);
    return c.json(remembered);
  });

  routes.put('/profile', async (c) => {
    const { name } = ProfileBody.parse(await c.req.json());
    changeAccount(c.var, c.var.account.id, { name });
    return c.json({ name });
  });

  routes.put('/appearance', async (c) => {
    const appearance = avatarAppearanceSchema.parse(await c.req.json());
    changeAccount(c.var, c.var.account.id, { appearance });
    return c.json({ appearance });
  });

  routes.put('/onboarding', async (c) => {
    const { organizationId } = CompanyBody.parse(await c.req.json());
    const company = { ...c.var, organizationId };
    membersOf(company).update(requireMember(company, c.var.account.id).id, { onboarded: true });
    return c.json({ onboarded: true });
  });

  return routes;
}

function signedInUser(caller: AccountContext): SignedInUser {
  const { id, name, email, appearance, avatarPreset } = caller.account;
  return {
    user: { id, name, email, appearance, avatarPreset },
    memberships: membershipsOf(caller, id).map(({ company, member }) =>
      membership(caller, company, member),
    ),
    lastOrganizationId: caller.account.lastOrganizationId,
    lastWorldId: caller.account.lastWorldId,
  };
}

function membership({ store }: AccountContext, company: Company, member: Member): Membership {
  const scope = { store, organizationId: company.id };
  return {
    organizationId: company.id,
    name: company.name,
    slug: company.slug,
    roles: [member.role],
    roleName: customRolesOf(scope).find(member.role)?.name,
    permissions: permissionsOf(scope, member),
    modules: company.modules,
    onboarded: member.onboarded,
    defaultWorldId: company.defaultWorldId ?? undefined,
    timezone: company.timezone,
  };
}
