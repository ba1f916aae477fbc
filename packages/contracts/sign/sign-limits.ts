export const MAX_TITLE_LENGTH = 200;
/** Of people, and of what a company keeps: templates and public links. */
export const MAX_NAME_LENGTH = 160;

/** Until a company chooses another default. */
export const USUAL_EXPIRY_DAYS = 30;

/**
 * The request schemas take their caps on pages, documents, recipients and fields from here.
 * `maxPdfBytes` is 10 MiB; raising it also calls for a longer base64 text in
 * DocumentUploadRequest, which has its own number.
 */
export const SIGN_LIMITS = {
  maxPdfBytes: 10_485_760,
  maxPdfPages: 500,
  maxDocuments: 10,
  maxRecipients: 50,
  maxFields: 500,
  maxSignatureImageBytes: 524_288,
  maxSignatureWidth: 2000,
  maxSignatureHeight: 1000,
  otpLength: 6,
  otpTtlSeconds: 600,
  otpMaxAttempts: 5,
  otpResendCooldownSeconds: 60,
  sessionTtlSeconds: 7200,
  sessionIdleSeconds: 1800,
  resendCooldownSeconds: 60,
} as const;

/**
 * At 25 rows a job, a full batch of 1000 rows takes 40 jobs.
 */
export const SIGN_ENTERPRISE_LIMITS = {
  bulkMaxRows: 1000,
  bulkMaxCsvBytes: 1_000_000,
  bulkMaxColumns: 40,
  bulkRowsPerJob: 25,
  publicCodeTtlSeconds: 600,
  publicCodeMaxAttempts: 5,
  publicStartsPerEmailHour: 3,
  publicStartsPerIpHour: 10,
  retentionMinYears: 1,
  retentionMaxYears: 50,
} as const;

/**
 * The two access code lengths bound the schema in `identity-requests.ts`.
 */
export const IDENTITY_LIMITS = {
  accessCodeMin: 4,
  accessCodeMax: 20,
  accessCodeMaxAttempts: 5,
  accessCodeLockSeconds: 900,
  maxAttachmentBytes: 5_242_880,
  maxAttachmentRequests: 10,
  maxDelegations: 3,
  phoneMessagesPerHour: 6,
} as const;
