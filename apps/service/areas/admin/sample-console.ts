/*
 * Fills a sample company with one custom role and a trail of audit entries. The role is saved
 * first, because the last two entries use its name. The entries are written from the oldest to the
 * newest.
 */
import { ROLE_TEMPLATES } from '#rules/people/role-permissions.ts';
import { customRolesOf } from '#service/directory/roles.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { logAudit } from '#service/records/audit.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, sampleActor, samplePerson } from '#service/sample/people.ts';

/**
 * Used as the role's id and key and in its audit entries, so all of them point to the same record.
 */
const ROLE_ID = sampleId('role front desk');

/** A role of the company's own, and the past behind what the other areas' samples show. */
export function addSampleConsole(company: CompanyContext): void {
  // Without such a template the role would hold just the five permissions listed below.
  const employee = ROLE_TEMPLATES.find(({ key }) => key === 'employee')?.permissions ?? [];
  const role = customRolesOf(company).save({
    id: ROLE_ID,
    key: ROLE_ID,
    name: 'Front desk',
    description: 'An employee who also receives visitors.',
    custom: true,
    permissions: [
      ...employee,
      'company.admin.read',
      'world.invite',
      'guests.read',
      'visitors.read',
      'visitors.manage',
    ],
  });

  // Days may be fractions, which sets the order within a day: 12.05 and 12.04 days ago lie 0.01
  // day apart, so the role's update follows its creation by about 14 minutes.
  const by = (key: SampleKey, daysAgo: number) => sampleActor(company, key, { daysAgo });
  const itself = `company:${company.organizationId}` as const;
  const { memberId, name } = samplePerson('manager');
  logAudit(by('owner', 120.2), 'address.changed', itself, 'sample');
  logAudit(by('owner', 96.1), 'member.role_changed', `member:${memberId}`, `${name} · manager`);
  logAudit(by('admin', 61.3), 'domain.added', 'domain:office.sample.example');
  logAudit(by('admin', 60.1), 'domain.verified', 'domain:office.sample.example');
  logAudit(by('hr', 33.2), 'guests.allowed', itself);
  logAudit(by('admin', 12.05), 'role.created', `role:${ROLE_ID}`, role.name);
  logAudit(by('admin', 12.04), 'role.updated', `role:${ROLE_ID}`, role.name);
}
