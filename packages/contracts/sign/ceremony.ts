import type { Language } from '#contracts/language.ts';
import type { VerificationTrust } from './evidence.ts';
import type { AttachmentKind, LinkChannel } from './identity.ts';
import type { DeliveryState, EnvelopeStatus, FilledField, SignBrand } from './sign.ts';

export const DISCLOSURE_VERSION = '2026-10-18.1';

export type CeremonyStep =
  | 'access_code'
  | 'authenticate'
  | 'consent'
  | 'sign'
  | 'done'
  | 'declined'
  | 'closed'
  | 'waiting_turn'
  | 'delegated';

export interface SessionGrant {
  sessionToken: string;
}

/** All of one signer's ceremony. Every call of the session answers with it. */
export interface SigningSession {
  step: CeremonyStep;
  recipient: { name: string; email: string; locale: Language };
  envelope: {
    reference: string;
    title: string;
    sender: string;
    company: string;
    message: string;
    expiresAt: string | null;
    status: EnvelopeStatus;
    brand?: SignBrand;
  };
  identity: {
    inPerson: { hostName: string } | null;
    witness: { forName: string } | null;
    delegation: { delegatedFrom: string | null; allowed: boolean };
    accessCode: { lockedUntil: string | null; attemptsLeft: number | null };
    /** Of the one-time code. */
    channel: 'email' | LinkChannel;
    phoneHint: string | null;
    attachments: RequestedFile[];
  };
  authentication: {
    otp: {
      expiresAt: string | null;
      sentAt: string | null;
      resendAfter: string | null;
      delivery: DeliveryState;
      attemptsLeft: number | null;
    };
  };
  disclosure: { version: string; accepted: boolean };
  completedDownload: boolean;
  declineReasonRequired: boolean;
  progress: { requiredDone: number; requiredTotal: number };
  documents: SessionDocument[];
  fields: FilledField[];
}

export interface SessionDocument {
  id: string;
  name: string;
  /** One entry for each page. Their shapes are read from the document itself. */
  pages: readonly unknown[];
}

export interface RequestedFile {
  id: string;
  label: string;
  required: boolean;
  accept: AttachmentKind;
  uploaded: { id: string; name: string; size: number } | null;
}

export interface VerificationRecord extends VerificationTrust {
  /** "verified", "not_found", or another word for a known record that does not verify. */
  status: string;
  verified: boolean;
  contentDeleted?: boolean;
  company?: string;
  reference?: string;
  completedAt?: string | null;
  documentCount?: number;
  recipientCount?: number;
  seal?: {
    valid: boolean;
    keyFingerprint?: string;
    /** @ours */
    provider?: 'local_test';
  };
  brand?: SignBrand;
}

export interface HashMatchResult {
  matches: boolean;
  documentPosition: number | null;
}

export interface PublicLinkForm {
  company: string;
  title: string;
  intro: string;
  locale: Language;
  /** "active", "paused", "expired", "full", or another word when it cannot be used. */
  state: string;
}

export interface PublicCodeRequest {
  requestId: string;
  email: string;
}
