/*
 * Serves the signed-in person's own data: who they are, their companies, and the small settings
 * they may change themselves. The writing routes answer with what they stored, and GET product/me
 * puts account and memberships together. Where a company comes from the request, membership in it
 * is demanded before anything is written.
 */
import type { Membership, SignedInUser } from '#contracts/accounts/session.ts';
import { SESSION_CALLS } from '#contracts/accounts/session-calls.ts';
import { avatarAppearanceSchema } from '#rules/avatar/appearance.ts';
import { accountsIn, changeAccount } from '#service/directory/accounts.ts';
import type { Company } from '#service/directory/companies.ts';
import {
  type Member,
  membershipsOf,
  membersOf,
  permissionsOf,
  requireMember,
} from '#service/directory/members.ts';
import { customRolesOf } from '#service/directory/roles.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { AccountContext } from '#service/frame/context.ts';
import { signedIn } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';

export function serveMe(api: AreaHost['api']): void {
  const serve = serving(api, SESSION_CALLS);

  serve('GET product/me', signedIn, (c) => signedInUser(c.var));

  serve('PUT product/me/context', signedIn, (c, { input: { organizationId, worldId } }) => {
    // The company is the one named in the request, so it is laid over the caller's context for
    // this check. A person who is no member is refused here, before the place is remembered. The
    // world is stored as given.
    requireMember({ ...c.var, organizationId }, c.var.account.id);
    const remembered = { lastOrganizationId: organizationId, lastWorldId: worldId };
    accountsIn(c.var).update(c.var.account.id, remembered);
    return remembered;
  });

  serve('PUT product/me/profile', signedIn, (c, { input: { name } }) => {
    changeAccount(c.var, c.var.account.id, { name });
    return { name };
  });

  serve('PUT product/me/appearance', signedIn, (c, { input }) => {
    // Throws on unsound input, so the account keeps its former look.
    const appearance = avatarAppearanceSchema.parse(input);
    changeAccount(c.var, c.var.account.id, { appearance });
    return { appearance };
  });

  serve('PUT product/me/onboarding', signedIn, (c, { input: { organizationId } }) => {
    const company = { ...c.var, organizationId };
    // Onboarding is kept per membership, not per account. The id comes from the caller's own
    // membership, so nobody can mark another person.
    membersOf(company).update(requireMember(company, c.var.account.id).id, { onboarded: true });
    return { onboarded: true as const };
  });
}

function signedInUser(caller: AccountContext): SignedInUser {
  // Names the fields that may leave the service; passing the account on whole would send its
  // password hash along.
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
  // Roles and permissions are looked up in the company of this membership, so each one gets its
  // own scope.
  const scope = { store, organizationId: company.id };
  // roleName stays undefined when the role is not among the company's custom ones.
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
