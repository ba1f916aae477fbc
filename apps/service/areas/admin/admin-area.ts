import type { SecurityPolicy } from '#contracts/admin.ts';
import { SHORTEST_PASSWORD } from '#service/directory/accounts.ts';
import type { Area } from '#service/frame/area.ts';
import { HOUR_MS } from '#service/frame/clock.ts';
import { SESSION_LIFETIME_MS } from '#service/frame/credentials.ts';
import { requires } from '#service/frame/route.ts';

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
    company.get('/admin/security', requires('company.admin.read'), (c) => c.json(SECURITY_POLICY));
  },
};
