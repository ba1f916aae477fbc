import { expect, test } from 'vitest';
import { grantableRoles, PERMISSION_CATALOGUE, ROLE_TEMPLATES } from './role-permissions.ts';

const BELOW_OWNER = 'admin manager employee sales finance hr support restricted';

test.each([
  { role: 'owner', count: 162, grants: `owner ${BELOW_OWNER}` },
  { role: 'admin', count: 155, grants: BELOW_OWNER },
  { role: 'manager', count: 72, grants: 'manager employee support restricted' },
  { role: 'employee', count: 38, grants: 'employee restricted' },
  { role: 'sales', count: 52, grants: 'sales restricted' },
  { role: 'finance', count: 51, grants: 'finance restricted' },
  { role: 'hr', count: 49, grants: 'hr restricted' },
  { role: 'support', count: 43, grants: 'employee support restricted' },
  { role: 'restricted', count: 8, grants: 'restricted' },
])('$role holds $count known permissions and may grant $grants', ({ role, count, grants }) => {
  const permissions = ROLE_TEMPLATES.find(({ key }) => key === role)?.permissions ?? [];
  expect(permissions).toHaveLength(count);
  expect(PERMISSION_CATALOGUE.filter((known) => permissions.includes(known))).toHaveLength(count);
  expect(grantableRoles(permissions).join(' ')).toBe(grants);
});

test('one missing permission rules a role out, and no permissions rule out all', () => {
  const nearlyAll = PERMISSION_CATALOGUE.filter((permission) => permission !== 'payroll.export');
  expect(grantableRoles(nearlyAll).join(' ')).toBe(BELOW_OWNER);
  expect(grantableRoles([])).toEqual([]);
});
