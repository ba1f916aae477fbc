import type { AvatarAppearance, BaseLookId } from '#contracts/office/appearance.ts';
import type { WORLD_PERMISSIONS } from '#contracts/office/live.ts';
import type * as rights from '#contracts/rights.ts';

/** An area, a dot and a verb, sometimes with more parts: "people.read", "company.admin.read". */
export type Permission =
  | `${rights.PermissionArea}.${rights.PermissionAction}`
  | `company.${'confidential' | 'restricted'}.read`
  | (typeof WORLD_PERMISSIONS)[number]
  | (typeof rights.COMMUNICATION_PERMISSIONS)[number]
  | (typeof rights.GUEST_ADMIN_PERMISSIONS)[number]
  | (typeof rights.COMPANY_ADMIN_PERMISSIONS)[number]
  | (typeof rights.VISITOR_ADMIN_PERMISSIONS)[number];

/** "module." followed by a name: "module.mailbox". */
export type ModuleKey = string;

export interface SessionAnswer {
  /** Sent back as "X-CSRF-Token" with every call that changes something. */
  csrf: string;
}

export interface Membership {
  organizationId: string;
  /** The company's name. */
  name: string;
  /** The company's address word. */
  slug?: string;
  /** Role keys, such as "owner" or "employee". */
  roles: readonly string[];
  /** @ours Of the first role, when it is the company's own. */
  roleName?: string | undefined;
  permissions: readonly Permission[];
  /** Left out only when there are none. */
  modules: readonly ModuleKey[] | undefined;
  onboarded: boolean;
  defaultWorldId?: string;
  /** The company's IANA time zone. */
  timezone?: string;
}

export interface AccountUser {
  id: string;
  name: string;
  email: string;
  appearance?: AvatarAppearance;
  /** The look of accounts from before `appearance`. */
  avatarPreset?: BaseLookId;
}

export interface SignedInUser {
  user: AccountUser;
  memberships: readonly Membership[];
  lastOrganizationId: string | null;
  lastWorldId: string | null;
}
