// The names of the rights. Order matters: the permission matrix follows it.

export const PERMISSION_AREAS = [
  'people',
  'payroll',
  'finance',
  'crm',
  'sales',
  'projects',
  'tasks',
  'support',
  'marketing',
  'communications',
  'files',
  'automation',
  'ai',
  'integrations',
  'analytics',
  'sign',
  'mailbox',
  'bookings',
] as const;

/**
 * `as const` keeps the words as literals. PermissionAction is built from them, so a word added
 * here widens that type too.
 */
export const PERMISSION_ACTIONS = [
  'read',
  'create',
  'update',
  'delete',
  'approve',
  'export',
  'admin',
] as const;

export type PermissionArea = (typeof PERMISSION_AREAS)[number];
export type PermissionAction = (typeof PERMISSION_ACTIONS)[number];

/**
 * These have three parts, not an area and an action, and words such as "join" are not in
 * PERMISSION_ACTIONS. PermissionArea and PermissionAction therefore do not describe them.
 */
export const COMMUNICATION_PERMISSIONS = [
  'communications.meeting.join',
  'communications.meeting.invite',
  'communications.meeting.moderate',
  'communications.meeting.record',
  'communications.call.create',
  'communications.screen.share',
  'communications.guest.invite',
  'communications.guest.admit',
  'communications.recording.read',
  'communications.recording.delete',
  'communications.transcript.read',
  'communications.transcript.create',
  'communications.transcript.delete',
  'communications.support.manage',
  'communications.file.guest_grant',
] as const;

export const GUEST_ADMIN_PERMISSIONS = ['guests.read', 'guests.manage', 'guests.promote'] as const;
/**
 * "company", "roles" and "audit" are not in PERMISSION_AREAS, so a walk over areas and actions
 * does not come upon these names.
 */
export const COMPANY_ADMIN_PERMISSIONS = [
  'company.admin.read',
  'company.settings.manage',
  'roles.read',
  'roles.manage',
  'audit.read',
] as const;
export const VISITOR_ADMIN_PERMISSIONS = ['visitors.read', 'visitors.manage'] as const;
