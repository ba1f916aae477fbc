export const MAILBOX_LIMITS = {
  /** To, Cc and Bcc together. */
  maxRecipients: 100,
  /** All attachments of one message together. */
  maxAttachmentBytes: 20 * 1024 * 1024,
  maxAttachmentsPerMessage: 20,
  maxReadMessageBytes: 35 * 1024 * 1024,
  maxDownloadBytes: 35 * 1024 * 1024,
  sendsPerHour: 200,
  maxSubjectLength: 998,
  /** Counted in characters. */
  maxBodyBytes: 1_000_000,
  initialSyncMessages: 500,
  defaultPersonalAccountsPerUser: 5,
  defaultCompanyAccounts: 50,
} as const;

export const MAILBOX_LENGTHS = {
  address: 320,
  displayName: 200,
  /** Of the task, ticket or customer that is made of a message. */
  recordName: 200,
} as const;

/** Of a mailbox's list, at a time. */
export const THREADS_PER_PAGE = 50;
export const MAX_THREADS_PER_ACTION = 100;
