import type { Permission } from '#contracts/accounts/session.ts';
import type { Meeting, MeetingTitle } from '#contracts/communications/meetings.ts';
import type { LooselyVersioned } from '#contracts/fields.ts';
import type { Language } from '#contracts/language.ts';
import type { Open } from '#contracts/open-set.ts';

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

export interface CompanyRole extends LooselyVersioned {
  id: string;
  /** What a member's `roles` hold. */
  key: string;
  /** Shown for a custom role; a standard one is named by its key. */
  name: string;
  description?: string;
  custom: boolean;
  /** The caller holds all its rights. */
  grantable: boolean;
  permissions: readonly Permission[];
  /** How many hold it. */
  members: number;
}

/** One line of a company's audit log. */
export interface AuditEntry {
  /** @ours */
  id?: string;
  /** Dotted, the subject first: "role.updated". */
  action: string;
  /** What it was done to, as kind and id: "role:4f1c…". */
  resource: string;
  reason?: string | undefined;
  /** Left out when the system acted. */
  actorName?: string | undefined;
  createdAt: string;
}

export interface RoleList {
  roles: CompanyRole[];
  canManage: boolean;
}

export interface PermissionCatalogue {
  /** In the order in which they are shown. */
  groups: { id: string; keys: Permission[] }[];
  /** The caller's own. */
  held: Permission[];
}

export interface WorldSummary {
  id: string;
  name: string;
  status: 'published' | 'draft' | 'archived';
  floors: number;
  rooms: number;
}

export interface WorldStructure {
  buildings: { id: string; name: string }[];
  floors: { id: string; name: string; level: number; buildingId: string; rooms: number }[];
  rooms: { id: string; name: string; nameAr?: string; type: string; floorId: string }[];
  counts: { floors: number; rooms: number; zones: number; entities: number };
}

export interface AttentionPoint {
  code: Open<'noOffice' | 'channelsStopped' | 'invitationsExpired' | 'domainsUnverified'>;
  severity: Open<'critical' | 'warning'>;
  count?: number;
  /** Below the administration's base. */
  link: string;
}

export interface AdminOverview {
  team: { members: number; invited: number };
  now: {
    guestsWaiting: number;
    /** Null when the service cannot tell. */
    online: number | null;
    inMeetings: number;
    presenceSource: 'live' | 'unavailable';
  };
  attention: AttentionPoint[];
  today: {
    pendingApprovals: number;
    upcomingMeetings: (MeetingTitle & Pick<Meeting, 'id' | 'type' | 'startsAt' | 'status'>)[];
  };
  workspace: { worlds: WorldSummary[] };
}

/** An event on the window, for whatever else on the page shows the brand. */
export const BRAND_CHANGED = 'velkari:brand-changed';

interface BrandLook {
  displayName: string | null;
  logoUrl: string | null;
  /** "#" and six hexadecimal digits. */
  accent: string | null;
}

export interface Branding extends BrandLook, LooselyVersioned {
  uploadedLogo: boolean;
  canManage: boolean;
}

export interface CompanyProfile extends LooselyVersioned {
  name: string;
  locale: Language;
  country: string;
  timezone: string;
  status: 'active' | 'restricted' | 'suspended';
  createdAt: string;
  slug: string;
  canManage: boolean;
  /** @ours Hours that keep another time zone than the company's. */
  ownZones?: {
    kind: 'schedule' | 'support' | 'booking' | 'office';
    name: string;
    timezone: string;
  }[];
}
