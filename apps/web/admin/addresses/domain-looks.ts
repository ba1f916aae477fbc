const LOOKS = {
  pending: { label: 'domainPending', hint: 'domainPendingHint', tone: 'warning' },
  verified: { label: 'domainVerified', hint: 'domainVerifiedHint', tone: 'info' },
  active: { label: 'domainActive', hint: 'domainActiveHint', tone: 'success' },
} as const;

/** Every other status is one before the records are proven. */
export function domainLook(status: string) {
  return status === 'active' || status === 'verified' ? LOOKS[status] : LOOKS.pending;
}
