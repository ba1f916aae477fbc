/*
 * Maps a domain's status to its label, hint and tone, and decides whether it may become the
 * primary one; both rest on the same test for proven records.
 */
import type { CompanyDomain } from '#contracts/company/addresses.ts';

const LOOKS = {
  pending: { label: 'domainPending', hint: 'domainPendingHint', tone: 'warning' },
  verified: { label: 'domainVerified', hint: 'domainVerifiedHint', tone: 'info' },
  active: { label: 'domainActive', hint: 'domainActiveHint', tone: 'success' },
} as const;

/** Every other status is one before the records are proven. */
export function domainLook(status: string) {
  // The type guard narrows the status to a key of LOOKS, so an unknown status gets the pending
  // look instead of undefined.
  return isProven(status) ? LOOKS[status] : LOOKS.pending;
}

export function mayBePrimary({ status, isPrimary }: CompanyDomain): boolean {
  return !isPrimary && isProven(status);
}

function isProven(status: string): status is 'verified' | 'active' {
  return status === 'verified' || status === 'active';
}
