/*
 * Describes guest links, guest visits and promotions as the calls answer with them. A link and a
 * visit both carry the full policy beside a few of its values.
 */
import type { Open } from '#contracts/open-set.ts';
import type { Delivery } from '#contracts/people/members.ts';
import type { GuestPolicy, GuestPreset } from './guest-policy.ts';
import type { VisitStatus } from './vocabulary.ts';

/**
 * The hours a link may be valid, up to a week. as const keeps the exact numbers in the type, and
 * the link request accepts these and no others.
 */
export const GUEST_LINK_VALIDITY_HOURS = [2, 8, 24, 72, 168] as const;

export interface GuestPolicySetting {
  /** The company receives guests. */
  enabled: boolean;
  canManage: boolean;
}

/** As listed. Its address is told once, when it is issued. */
export interface GuestLink {
  id: string;
  /**
   * Naming undefined lets a field be set to it explicitly even under exactOptionalPropertyTypes.
   */
  displayName?: string | undefined;
  guestEmail?: string | undefined;
  preset: GuestPreset;
  /**
   * Has its own preset, and under validity its own expiresAt and maxUses, so code that changes one
   * of these must mind both places.
   */
  policy: GuestPolicy;
  hostName: string | null;
  useCount?: number;
  maxUses: number | null;
  lastUsedAt: string | null;
  expiresAt: string;
  status: 'active' | 'revoked' | 'expired' | 'exhausted';
}

export interface IssuedGuestLink {
  id: string;
  link: string;
  delivery: Delivery;
}

export interface GuestVisit {
  id: string;
  displayName: string;
  /** The account of a guest who is signed in. */
  user: { name: string; email: string; verified: boolean } | null;
  status: VisitStatus;
  preset: GuestPreset;
  policy: GuestPolicy;
  capabilities: string[];
  hostName: string | null;
  expiresAt: string;
  /**
   * This and the moments below may be missing, so order visits by them only with a fallback.
   */
  createdAt?: string;
  requestedAt?: string;
  decidedAt?: string;
  lastSeenAt?: string;
  endedAt?: string;
  revokedAt?: string;
  promotion: GuestPromotion | null;
}

export interface GuestPromotion {
  status: Open<'invited' | 'completed' | 'revoked'>;
  targetRole: string;
  createdAt: string;
}
