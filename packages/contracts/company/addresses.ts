export interface PathResolution {
  organizationId: string;
  worldId?: string | null;
  /** Present when the address used a former slug of the company. */
  canonicalSlug?: string | null;
}

export interface HostResolution {
  organizationId: string;
  worldId?: string | null;
  organizationName: string;
}

export interface CompanyDomain {
  id: string;
  hostname: string;
  /** "active", "verified", or an earlier state while its DNS records are not proven. */
  status: string;
  isPrimary: boolean;
  lastCheckedAt: string | null;
  txtRecordName: string;
  txtRecordValue: string;
  cnameTarget: string;
}

export interface CompanyAddress {
  appHost: string;
  slug: string;
  slugUpdatedAt?: string;
  defaultWorldId: string | null;
  worlds: { id: string; name: string; status: string; slug: string | null }[];
  domains: CompanyDomain[];
}
