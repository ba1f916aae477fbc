import type { Permission } from '#contracts/accounts/session.ts';
import { ROLE_TEMPLATES } from '#rules/people/role-permissions.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

type Scope = Pick<CompanyContext, 'store' | 'organizationId'>;

export interface Role {
  /** What a member's `role` holds. A standard role's is its key. */
  id: string;
  key: string;
  name: string;
  description: string;
  custom: boolean;
  permissions: readonly Permission[];
}

const STANDARD_ROLES: readonly Role[] = ROLE_TEMPLATES.map((template) => ({
  ...template,
  id: template.key,
  description: '',
  custom: false,
}));

/** Changed only through `role-changes.ts`. */
export const customRolesOf = companyCollection<Role>('roles');

/** The standard ones, then the company's own. */
export function rolesOf(company: Scope): Role[] {
  return [...STANDARD_ROLES, ...customRolesOf(company).all()];
}

export function findRole(company: Scope, id: string): Role | undefined {
  return STANDARD_ROLES.find((role) => role.id === id) ?? customRolesOf(company).find(id);
}
