import type { Permission } from '#contracts/accounts/session.ts';
import { WORLD_PERMISSIONS } from '#contracts/office/live.ts';
import {
  COMMUNICATION_PERMISSIONS,
  COMPANY_ADMIN_PERMISSIONS,
  GUEST_ADMIN_PERMISSIONS,
  PERMISSION_ACTIONS,
  PERMISSION_AREAS,
  type PermissionAction,
  type PermissionArea,
  VISITOR_ADMIN_PERMISSIONS,
} from '#contracts/rights.ts';

// Order matters throughout: the permission matrix and the role choices follow it.

/** Every action on every area, area by area. */
function allow(
  areas: readonly PermissionArea[],
  actions: readonly PermissionAction[],
): Permission[] {
  return areas.flatMap((area) => actions.map((action) => `${area}.${action}` as const));
}

const ASSIGNABLE_PERMISSIONS: readonly Permission[] = [
  ...COMMUNICATION_PERMISSIONS,
  ...allow(PERMISSION_AREAS, PERMISSION_ACTIONS),
  'company.confidential.read',
  'company.restricted.read',
];

export const PERMISSION_CATALOGUE: readonly Permission[] = [
  ...ASSIGNABLE_PERMISSIONS,
  ...WORLD_PERMISSIONS,
  ...GUEST_ADMIN_PERMISSIONS,
  ...COMPANY_ADMIN_PERMISSIONS,
  ...VISITOR_ADMIN_PERMISSIONS,
];

const TALK_AND_WALK: Permission[] = [
  ...allow(['communications'], ['read', 'create', 'update']),
  'communications.meeting.join',
  'communications.meeting.invite',
  'communications.call.create',
  'communications.screen.share',
  'communications.recording.read',
  'communications.transcript.read',
  'world.join',
  'world.room.enter',
  'world.interact',
  'world.directory.read',
  'world.presence.read',
];

const MEMBER_BASE_PERMISSIONS: Permission[] = [
  ...TALK_AND_WALK,
  'ai.read',
  ...allow(['projects', 'tasks', 'files'], ['read', 'create', 'update']),
  'people.read',
  ...allow(['mailbox'], ['read', 'create', 'update', 'delete']),
  ...allow(['bookings'], ['read', 'create', 'update']),
];

const MANAGER: Permission[] = [
  ...allow(
    ['projects', 'tasks', 'crm', 'sales', 'support', 'files'],
    ['read', 'create', 'update', 'export'],
  ),
  ...allow(['sign'], ['read', 'create', 'update', 'delete', 'export']),
  ...allow(['tasks', 'support'], ['approve']),
  ...allow(['people', 'analytics'], ['read']),
  ...allow(['ai'], ['read', 'approve']),
  ...allow(['mailbox'], ['read', 'create', 'update', 'delete', 'admin']),
  ...allow(['bookings'], ['read', 'create', 'update', 'export', 'admin']),
  'company.admin.read',
  'company.confidential.read',
  ...allow(['communications'], ['read', 'create', 'update']),
  'communications.meeting.join',
  'communications.meeting.invite',
  'communications.meeting.moderate',
  'communications.meeting.record',
  'communications.call.create',
  'communications.screen.share',
  'communications.guest.invite',
  'communications.guest.admit',
  'communications.recording.read',
  'communications.transcript.read',
  'communications.support.manage',
  'world.join',
  'world.invite',
  'world.room.enter',
  'world.room.manage',
  'world.interact',
  'world.directory.read',
  'world.presence.read',
  'guests.read',
  'guests.manage',
  ...VISITOR_ADMIN_PERMISSIONS,
];

const EMPLOYEE: Permission[] = [
  ...allow(['projects', 'tasks', 'files'], ['read', 'create', 'update']),
  ...allow(['people', 'crm', 'sales', 'support'], ['read']),
  ...allow(['support'], ['create', 'update']),
  ...allow(['sign', 'ai'], ['read']),
  ...allow(['mailbox'], ['read', 'create', 'update', 'delete']),
  ...allow(['bookings'], ['read', 'create', 'update']),
  ...TALK_AND_WALK,
];

const SALES: Permission[] = [
  ...MEMBER_BASE_PERMISSIONS,
  ...allow(['crm', 'sales'], ['read', 'create', 'update', 'export']),
  'company.confidential.read',
  'company.restricted.read',
  ...allow(['sign'], ['read', 'create', 'update', 'export']),
  ...allow(['marketing', 'analytics', 'support'], ['read']),
  'communications.guest.invite',
  'communications.guest.admit',
  'visitors.read',
];

const FINANCE: Permission[] = [
  ...MEMBER_BASE_PERMISSIONS,
  ...allow(['finance'], ['read', 'create', 'update', 'approve', 'export', 'admin']),
  ...allow(['sales'], ['read', 'create', 'update', 'export']),
  ...allow(['crm', 'analytics'], ['read']),
  'company.confidential.read',
  'company.restricted.read',
  ...allow(['sign'], ['read', 'create', 'update']),
  ...allow(['automation'], ['read', 'approve']),
];

const HR: Permission[] = [
  ...MEMBER_BASE_PERMISSIONS,
  ...allow(['people'], ['create', 'update', 'approve', 'export', 'admin']),
  'company.confidential.read',
  ...allow(['sign'], ['read', 'create', 'update']),
  ...allow(['automation'], ['read', 'approve']),
  'analytics.read',
  'company.admin.read',
  'guests.read',
  'guests.manage',
  ...VISITOR_ADMIN_PERMISSIONS,
];

const SUPPORT: Permission[] = [
  ...MEMBER_BASE_PERMISSIONS,
  ...allow(['support'], ['read', 'create', 'update']),
  ...allow(['crm'], ['read', 'create']),
  ...allow(['sales', 'sign'], ['read']),
  'company.confidential.read',
  'communications.support.manage',
  'communications.guest.invite',
  'communications.guest.admit',
];

const RESTRICTED: Permission[] = [
  ...allow(['tasks', 'files'], ['read']),
  'communications.meeting.join',
  'communications.screen.share',
  'world.join',
  'world.room.enter',
  'world.interact',
  'world.presence.read',
];

const ADMIN = PERMISSION_CATALOGUE.filter((permission) => !permission.startsWith('payroll.'));

export const ROLE_TEMPLATES = [
  { key: 'owner', name: 'Organization Owner', permissions: PERMISSION_CATALOGUE },
  { key: 'admin', name: 'Organization Admin', permissions: ADMIN },
  { key: 'manager', name: 'Organization Manager', permissions: MANAGER },
  { key: 'employee', name: 'Organization Employee', permissions: EMPLOYEE },
  { key: 'sales', name: 'Organization Sales', permissions: SALES },
  { key: 'finance', name: 'Organization Finance', permissions: FINANCE },
  { key: 'hr', name: 'Organization HR', permissions: HR },
  { key: 'support', name: 'Organization Support', permissions: SUPPORT },
  { key: 'restricted', name: 'Organization Restricted Employee', permissions: RESTRICTED },
] as const;

export type RoleKey = (typeof ROLE_TEMPLATES)[number]['key'];

/** Nobody hands out a right that they do not hold themselves. */
export function grantableRoles(permissions: Iterable<Permission>): RoleKey[] {
  const held = new Set(permissions);
  const templates = ROLE_TEMPLATES.filter((role) => role.permissions.every((one) => held.has(one)));
  return templates.map(({ key }) => key);
}
