import type { Permission } from '#contracts/accounts/session.ts';

/** Any of these admits, turns away and shows out. */
export const HOST_PERMISSIONS = ['visitors.manage', 'guests.manage', 'world.invite'] as const;

export function mayActOnVisits(permissions: readonly Permission[]): boolean {
  return HOST_PERMISSIONS.some((one) => permissions.includes(one));
}
