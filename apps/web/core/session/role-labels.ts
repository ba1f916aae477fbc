/** The entry text of each built-in role. A company's own roles have none. */
export const ROLE_LABELS = {
  owner: 'roleOwner',
  admin: 'roleAdmin',
  manager: 'roleManager',
  employee: 'roleEmployee',
  sales: 'roleSales',
  finance: 'roleFinance',
  hr: 'roleHr',
  support: 'roleSupport',
  restricted: 'roleRestricted',
} as const;

export function isBuiltInRole(role: string): role is keyof typeof ROLE_LABELS {
  return Object.hasOwn(ROLE_LABELS, role);
}
