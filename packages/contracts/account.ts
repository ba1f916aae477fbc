import type { Language } from './language.ts';

export interface SignupAvailabilityAnswer {
  /** Whether new companies may sign up. */
  available: boolean;
  googleAvailable?: boolean;
  /** The service's guess of the visitor's country, two letters. */
  country?: string | null;
}

export interface CompanySignUpRequest {
  companyName: string;
  locale: Language;
  country: string;
  baseCurrency: string;
  timezone: string;
  /** The campaign that brought the visitor, when one is known. */
  attribution?: object;
}

export interface SignUpRequest extends CompanySignUpRequest {
  name: string;
  email: string;
  password: string;
}

/** The company that a sign-up made or an invitation led into. */
export interface JoinedCompany {
  organizationId: string;
}

export interface PendingInvitation {
  organizationId: string;
  token: string;
}

export interface AcceptInvitationRequest extends PendingInvitation {
  email: string;
  password: string;
}

export interface InvitationPreview {
  companyName: string;
  /** This, `role` and `expiresAt` may be empty. */
  inviterName: string;
  role: string;
  /** Of a role that is the company's own. */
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
