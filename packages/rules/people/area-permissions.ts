import type { Permission } from '#contracts/accounts/session.ts';
import { inAppPath } from '#contracts/notifications/notifications.ts';

/** Any one of them opens the area's page, or a part of it; an empty list asks for none. */
export const AREA_RIGHTS = {
  home: [],
  people: ['people.read', 'people.admin'],
  work: ['projects.read', 'tasks.read'],
  customers: ['crm.read', 'sales.read'],
  email: ['mailbox.read'],
  messages: ['communications.read'],
  meetings: ['communications.read'],
  bookings: ['bookings.read'],
  files: ['files.read'],
  finance: ['finance.read'],
  reports: ['analytics.read'],
  mail: ['marketing.read'],
  sign: ['sign.read'],
  support: ['support.read'],
  ailune: ['ai.read'],
  settings: [],
  admin: ['company.admin.read', 'people.admin'],
} as const satisfies Record<string, readonly Permission[]>;

/** For those without the area's right, links lead to a part of its page. */
export const PART_RIGHTS = {
  finance: ['sales.read'],
  reports: ['projects.read', 'finance.read', 'sales.read'],
  // Whoever is invited joins, also where the list of meetings is closed to them.
  meetings: ['communications.meeting.join'],
} as const satisfies Partial<Record<keyof typeof AREA_RIGHTS, readonly Permission[]>>;

/**
 * Where a link below the company's home leads somebody: to its page, or to another on which they can
 * do the same. Null where they may open neither.
 */
export function linkFor(
  permissions: readonly Permission[],
  link: string | null | undefined,
): string | null {
  const path = inAppPath(link);
  const [area = ''] = path?.split(/[/?#]/, 1) ?? [];
  const rights: Partial<Record<string, readonly Permission[]>> = AREA_RIGHTS;
  const parts: Partial<Record<string, readonly Permission[]>> = PART_RIGHTS;
  const asked = [...(rights[area] ?? []), ...(parts[area] ?? [])];
  if (asked.length === 0 || asked.some((right) => permissions.includes(right))) return path;
  // Hosts let their visitors in from the office, too.
  const isAtDoor = path?.startsWith('admin/visitors/') && permissions.includes('world.join');
  return isAtDoor ? 'world' : null;
}
