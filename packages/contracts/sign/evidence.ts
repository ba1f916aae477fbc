export interface TrustedTime {
  valid?: boolean;
  time: string | null;
  /** The authority's distinguished name. */
  tsa: string | null;
}

interface EvidenceTrust {
  /** "none", or the PAdES level of the sealed files. */
  signatureLevel: string;
  certificate: { subject: string; issuer: string; selfSigned: boolean } | null;
  /** `state` is "rfc3161", "unavailable", or another word when none is configured. */
  trustedTimestamp: (TrustedTime & { state: string }) | null;
}

export interface EnvelopeEvidence {
  sealValid: boolean;
  verificationId: string;
  manifestSha256: string;
  eventChainRoot: string;
  keyFingerprint: string;
  verificationUrl: string;
  trust: EvidenceTrust | null;
  contentDeletedAt: string | null;
}

/** The public verification tells less than `EvidenceTrust`, and in another form. */
export interface VerificationTrust {
  trustedTimestamp?: string;
  trust?: {
    signatureLevel: string;
    certificate: { subject: string; selfSigned: boolean } | null;
    timestamp: TrustedTime | null;
  } | null;
}

export interface EvidenceSettings {
  ready: boolean;
  /** "aws_kms", "local_test", or anything else when none is set. */
  provider: string | null;
  fingerprint: string | null;
  trustedTimestamp: string;
  trust: {
    pades: {
      ready: boolean;
      certificate: {
        subject: string;
        issuer: string;
        fingerprint: string;
        selfSigned: boolean;
      } | null;
    };
    tsa: { configured: boolean; host: string | null };
  } | null;
}
