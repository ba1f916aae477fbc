export const RECIPIENT_STATUSES = [
  'queued',
  'processing',
  'sent',
  'failed',
  'suppressed',
  'skipped',
  'unknown',
] as const;
export type RecipientStatus = (typeof RECIPIENT_STATUSES)[number];

export const RECIPIENT_ACTIVITIES = [
  'delivered',
  'opened',
  'clicked',
  'bounced',
  'complained',
  'unsubscribed',
] as const;
export type RecipientActivity = (typeof RECIPIENT_ACTIVITIES)[number];

/** One person of a campaign's audience, with the first time of everything that was heard. */
export interface CampaignRecipient extends Partial<Record<`${RecipientActivity}At`, string>> {
  id: string;
  email: string;
  name?: string | undefined;
  variant?: string | undefined;
  status: RecipientStatus;
  errorCode?: string | undefined;
  sentAt?: string | undefined;
}

export interface CampaignRecipientPage {
  items: CampaignRecipient[];
  nextCursor: string | null;
  /** Under all filters. */
  total: number;
  /** Of the whole campaign. */
  counts: Record<'all' | RecipientActivity, number>;
}

/** A mail as it was when the sending began. */
export interface SentContent {
  variant: 'a' | 'b';
  subject: string;
  html: string;
}
