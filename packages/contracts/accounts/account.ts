export interface SignupAvailabilityAnswer {
  /** Whether new companies may sign up. */
  available: boolean;
  googleAvailable?: boolean;
  /** The service's guess of the visitor's country, two letters. */
  country?: string | null;
}

/** The company that a sign-up made or an invitation led into. */
export interface JoinedCompany {
  organizationId: string;
}

export interface PendingInvitation {
  organizationId: string;
  token: string;
}

export interface InvitationPreview {
  companyName: string;
  /** This, `role` and `expiresAt` may be empty. */
  inviterName: string;
  role: string;
  /** @ours Of a role that is the company's own. */
  roleName?: string | undefined;
  expiresAt: string;
  invitedEmailMasked: string;
  accountExists: boolean;
  accepted: boolean;
  revoked: boolean;
  expired: boolean;
}

export interface PushSubscriptionRecord {
  endpoint: string;
  keys: { p256dh: string; auth: string };
}

export const EMAIL_CODE_LENGTH = 6;

export interface AccountSecurity {
  methods: { password: { configured: boolean }; google: { connected: boolean; email: string } };
  /** Until then, a fresh sign-in with Google stands in for the password. */
  stepUpUntil: string | null;
  googleAvailable: boolean;
}

export interface EmailChangeState {
  email: string;
  /** The change that waits for its code. */
  pending: { email: string; attemptsLeft: number } | null;
}

export interface DataExport {
  id: string;
  /** "requested", "processing", "ready"; any other is finished. */
  status: string;
  requestedAt: string;
  expiresAt: string | null;
}

export function isBeingPrepared({ status }: DataExport): boolean {
  return status === 'requested' || status === 'processing';
}

export interface AccountClosure {
  /** Every status but "failed" is an active closure. */
  status: string;
  scheduledAt: string;
  onHold: boolean;
  cancellable: boolean;
}

export interface AccountPrivacy {
  exports: DataExport[];
  /** How long an export takes at most. */
  exportDays: number;
  closure: AccountClosure | null;
  closureGraceDays: number;
  soleOwnerOf: { name: string }[];
  /** The proof that a closure needs: "password", "google", "apple"; any other means none. */
  confirmation: string;
  recentlyVerified: boolean;
}
