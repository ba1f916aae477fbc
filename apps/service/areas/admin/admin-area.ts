import { SHORTEST_PASSWORD } from '#contracts/accounts/account.ts';
import type { SecurityPolicy } from '#contracts/company/admin.ts';
import { ADMIN_CALLS } from '#contracts/company/admin-calls.ts';
import { holdersOf, mayGrant } from '#service/directory/role-changes.ts';
import { rolesOf } from '#service/directory/roles.ts';
import type { Area } from '#service/frame/area.ts';
import { HOUR_MS } from '#service/frame/clock.ts';
import { SESSION_LIFETIME_MS } from '#service/frame/credentials.ts';
import { may, requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';

/** The same for every company, and told from the limits that signing in really keeps. */
const SECURITY_POLICY: SecurityPolicy = {
  passwordPolicy: { minLength: SHORTEST_PASSWORD },
  mfa: 'not_available',
  googleAvailable: true,
  googleHostedDomains: [],
  passkeys: 'not_available',
  sessions: { productSessionMaxAgeHours: SESSION_LIFETIME_MS / HOUR_MS, idleTimeoutMinutes: null },
};

export const adminArea: Area = {
  name: 'admin',
  mount({ company }) {
    const serve = serving(company, ADMIN_CALLS);
    serve('GET admin/security', requires('company.admin.read'), () => SECURITY_POLICY);
    serve('GET admin/roles', requires('roles.read', 'roles.manage'), (c) => ({
      roles: rolesOf(c.var).map((role) => ({
        ...role,
        grantable: mayGrant(c.var, role.permissions),
        members: holdersOf(c.var, role.id).length,
      })),
      canManage: may(c.var, 'roles.manage'),
    }));
  },
};
