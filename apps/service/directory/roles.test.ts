/*
 * Runs custom roles against a started test service: what they grant, who may change or delete
 * them, and what the audit log keeps of it. Each test calls `start`, which has the owner create
 * one role that nobody holds yet. Calling `assign` gives it to the restricted member, and tests
 * that need a free role leave that out.
 */
import { expect, test, vi } from 'vitest';
import { DAY_MS } from '#service/frame/clock.ts';
import { auditPage } from '#service/records/audit.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';
import { membersOf, permissionsOf } from './members.ts';
import { changeRole, createRole, deleteRole } from './role-changes.ts';

async function start() {
  const service = await startTestService();
  // Rights are worked out anew at each call, so a context made before a role change would still
  // carry the old set.
  const as = (key: SampleKey) => {
    const person = samplePerson(key);
    const account = { id: person.accountId, name: person.name };
    return { ...service, account, permissions: new Set(permissionsOf(service, person)) };
  };
  const details = { name: 'Auditor', description: '' };
  const role = createRole(as('owner'), {
    ...details,
    permissions: ['company.admin.read', 'payroll.read'],
  });
  const { memberId } = samplePerson('restricted');
  const assign = (id: string) => membersOf(service).update(memberId, { role: id });
  return { service, as, role, assign, memberId };
}

test('a custom role gives its rights in its own company, and a change counts at once', async () => {
  const { service, as, role, assign, memberId } = await start();
  const tom = await service.signIn('restricted');
  assign(role.id);
  await tom.get(`${COMPANY}/admin/security`);
  // Custom roles are looked up by company, so the same id finds nothing under another one.
  expect(permissionsOf({ ...service, organizationId: 'other' }, { role: role.id })).toEqual([]);

  // Listening starts after `assign`, so the one call expected below can only come from
  // `changeRole`.
  const heard = vi.fn();
  service.events.on('memberChanged', heard);
  expect(changeRole(as('owner'), role.id, { permissions: [] }).name).toBe('Auditor');
  expect(heard.mock.calls).toEqual([[expect.objectContaining({ memberId })]]);
  await expect(tom.get(`${COMPANY}/admin/security`)).rejects.toMatchObject({ status: 403 });
});

test('rights that one lacks, standard roles and roles in use are out of reach', async () => {
  const { as, role, assign } = await start();
  expect(() => createRole(as('admin'), role)).toThrow('cannot hand out');
  // Even emptying the role is refused, so the rights it already has count, not just the new ones.
  expect(() => changeRole(as('admin'), role.id, { permissions: [] })).toThrow('cannot hand out');
  expect(() => deleteRole(as('admin'), role.id)).toThrow('cannot hand out');
  // Standard roles are not in the company's own collection, hence "not found" even for the owner.
  expect(() => changeRole(as('owner'), 'employee', { name: 'Staff' })).toThrow('Nothing was found');
  assign(role.id);
  expect(() => deleteRole(as('owner'), role.id)).toThrow('Members hold');
});

test('the audit log tells who did what, newest first, and is filtered by how actions begin', async () => {
  const { service, as, role } = await start();
  changeRole(as('owner'), role.id, { permissions: ['payroll.read', 'audit.read'] });
  // `payroll.read` is in both the old and the new set, so only the two differences are named.
  expect(auditPage(service, { action: 'role.updated' }).items[0]?.reason).toBe(
    'Auditor · +audit.read −company.admin.read',
  );
  deleteRole(as('owner'), role.id);
  const actions = (action: string) =>
    // The sample company has a past of its own.
    auditPage(service, { action })
      .items.filter(({ createdAt }) => Date.parse(createdAt) > service.clock.now() - DAY_MS)
      .map((entry) => entry.action);
  expect(actions('role.')).toEqual(['role.deleted', 'role.updated', 'role.created']);
  expect(actions('role.c')).toEqual(['role.created']);
  expect(auditPage(service, { limit: '1' })).toMatchObject({
    items: [{ actorName: 'Layla Haddad', resource: `role:${role.id}` }],
    nextCursor: expect.any(String),
  });
});
