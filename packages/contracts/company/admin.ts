import type { Permission } from '#contracts/accounts/session.ts';

/** How people sign in to a company and how long they stay, as the service enforces it. */
export interface SecurityPolicy {
  passwordPolicy: { minLength: number };
  mfa: 'optional' | 'required' | 'not_available';
  googleAvailable: boolean;
  /** Empty lets any domain in. */
  googleHostedDomains: string[];
  /** Anything but "available" means that they cannot be used. */
  passkeys: string;
  /** Null where there is no such limit. */
  sessions: { productSessionMaxAgeHours: number | null; idleTimeoutMinutes: number | null };
}

export interface CompanyRole {
  id: string;
  /** What a member's `roles` hold. */
  key: string;
  /** Shown for a custom role; a standard one is named by its key. */
  name: string;
  description: string;
  custom: boolean;
  /** The caller holds all its rights. */
  grantable: boolean;
  permissions: readonly Permission[];
  /** How many hold it. */
  members: number;
}

/** One line of a company's audit log. */
export interface AuditEntry {
  id: string;
  /** Dotted, the subject first: "role.updated". */
  action: string;
  /** What it was done to, as kind and id: "role:4f1c…". */
  resource: string;
  reason?: string | undefined;
  /** Left out when the system acted. */
  actorName?: string | undefined;
  createdAt: string;
}
