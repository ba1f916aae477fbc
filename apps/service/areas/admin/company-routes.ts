/*
 * Serves the general part of the admin console: overview, security policy, audit log and company
 * profile. The first three are plain reads. Saving the profile is the involved one, because a new
 * time zone also touches working hours and the watch on due days; it checks the caller's version,
 * writes, follows up on the zone, logs and then reads the profile again for the answer.
 */
import { SHORTEST_PASSWORD } from '#contracts/accounts/password-length.ts';
import type { CompanyProfile, SecurityPolicy } from '#contracts/company/admin.ts';
import { ADMIN_CALLS } from '#contracts/company/admin-calls.ts';
import { fieldsOf } from '#rules/records/fields-of.ts';
import { watchDueDaysAnew } from '#service/areas/finance/receivables.ts';
import { keepingPastHours } from '#service/areas/hr/past-hours.ts';
import { type Company, companiesIn } from '#service/directory/companies.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { HOUR_MS } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { hoursWithZones, moveHours } from '#service/frame/own-zones.ts';
import { may, requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { SESSION_LIFETIME_MS } from '#service/frame/sessions.ts';
import { refuseUnseen, withVersion } from '#service/frame/versions.ts';
import { auditPage, changedFields, logAudit } from '#service/records/audit.ts';
import { overviewFor } from './overview.ts';

/** The same for every company, and told from the limits that signing in really keeps. */
const SECURITY_POLICY: SecurityPolicy = {
  passwordPolicy: { minLength: SHORTEST_PASSWORD },
  mfa: 'not_available',
  googleAvailable: true,
  googleHostedDomains: [],
  passkeys: 'not_available',
  sessions: { productSessionMaxAgeHours: SESSION_LIFETIME_MS / HOUR_MS, idleTimeoutMinutes: null },
};

export function serveCompany(company: AreaHost['company']): void {
  const serve = serving(company, ADMIN_CALLS);
  const reads = requires('company.admin.read');

  serve('GET admin/overview', reads, (c) => overviewFor(c.var));
  serve('GET admin/security', reads, () => SECURITY_POLICY);
  serve('GET admin/audit', requires('audit.read'), (c) => auditPage(c.var, c.req.query()));
  serve('GET admin/profile', reads, (c) => profileFor(c.var));

  serve('PUT admin/profile', requires('company.settings.manage'), (c, { input, seen }) => {
    // Comes first, so a save made from an outdated form changes nothing.
    refuseUnseen(profileFor(c.var), seen);
    // Kept from before the update: the old zone and the old values are needed by the steps that
    // follow.
    const before = companiesIn(c.var).get(c.var.organizationId);
    // Both writes run inside this callback, which lets keepingPastHours act around them as one
    // step.
    keepingPastHours(c.var, () => {
      companiesIn(c.var).update(c.var.organizationId, input);
      moveHours(c.var, before.timezone, input.timezone);
    });
    // A day starts at another moment in another zone. This runs after the update, so the new zone
    // is already stored, and is left out when the zone stays the same.
    if (input.timezone !== before.timezone) watchDueDaysAnew(c.var);
    // Holds only fields whose value differs: a form sent whole with just a new zone gives the
    // single entry timezone=Asia/Tokyo. The log names the company as it was called before the
    // change.
    const changes = changedFields<Company>(before, input);
    // The same change again, after a lost answer, is no event.
    if (changes.length > 0)
      logAudit(c.var, 'company.profile_updated', `company:${before.id}`, before.name, ...changes);
    return profileFor(c.var);
  });
}

function profileFor(caller: MemberContext) {
  // Read from the store and not from the caller's company, so the answer after a save shows the
  // new values.
  const stored = companiesIn(caller).get(caller.organizationId);
  const { name, locale, country, timezone, createdAt, slug } = stored;
  const canManage = may(caller, 'company.settings.manage');
  // Only what the form can change goes into the version; the permission and the list of zones stay
  // outside it.
  const own = withVersion({ name, locale, country, timezone });
  // Lists the hours that keep a zone other than the company's. With the company in UTC, hours in
  // Asia/Tokyo appear and hours in UTC do not.
  const ownZones = hoursWithZones(caller)
    .filter((hours) => hours.timezone !== timezone)
    .map((hours) => fieldsOf(hours, 'kind', 'name', 'timezone'));
  return {
    ...own,
    ...{ createdAt, slug, status: 'active', canManage, ownZones },
  } satisfies CompanyProfile;
}
