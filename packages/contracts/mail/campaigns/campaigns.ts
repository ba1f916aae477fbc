export const CAMPAIGN_STATUSES = [
  'draft',
  'ready',
  'scheduled',
  'sending',
  'paused',
  'sent',
  'failed',
  'cancelled',
] as const;
export type CampaignStatus = (typeof CAMPAIGN_STATUSES)[number];

/** Its progress changes by itself. */
export function isLiveStatus(status: CampaignStatus): boolean {
  return status === 'sending' || status === 'paused';
}

/** Ids of lists and segments. */
export interface CampaignAudience {
  includeLists: string[];
  includeSegments: string[];
  excludeLists: string[];
  excludeSegments: string[];
}

export interface AbVariant {
  key: 'a' | 'b';
  /** Only of B, and only what the test compares: A has the campaign's own. */
  subject?: string | undefined;
  senderId?: string | undefined;
  templateId?: string | undefined;
}

export interface AbTestSettings {
  variable: 'subject' | 'sender' | 'content';
  variants: AbVariant[];
  /** Of the audience, for both variants together. */
  samplePercent: number;
  testDurationHours: number;
  winnerMetric: 'click' | 'conversion' | 'open';
  /** With fewer accepted mails in a variant, nothing is decided and A goes out. */
  minSample: number;
}

/** When mails go out to people of whose habits too little is known. */
export interface SmartSendWindow {
  startHour: number;
  endHour: number;
  /** From 1 for Monday to 7 for Sunday, ascending. */
  weekdays: number[];
  /** Nobody waits longer. */
  horizonHours: number;
  /** How sure a guess from somebody's history has to be. */
  minConfidence: number;
}

export interface CampaignTracking {
  opens: boolean;
  clicks: boolean;
}

/** What members edit. */
export interface CampaignDraft {
  name: string;
  kind: 'regular' | 'ab_test';
  subject: string;
  preheader: string;
  senderId: string | null;
  replyTo: string | null;
  templateId: string | null;
  audience: CampaignAudience;
  /** In which the schedule is entered and shown. */
  timezone: string;
  abTest: AbTestSettings | null;
  sendTiming: 'now' | 'scheduled' | 'smart';
  smartWindow: SmartSendWindow;
  /** Null follows the company's settings. */
  tracking: CampaignTracking | null;
}

export interface CampaignProgress {
  total: number;
  queued: number;
  processing: number;
  sent: number;
  failed: number;
  suppressed: number;
  skipped: number;
  /** Handed to the provider, without a word of what became of them. */
  unknown?: number | undefined;
}

export interface AudienceName {
  id: string;
  name: string;
  archived: boolean;
}

export interface Campaign extends CampaignDraft {
  id: string;
  status: CampaignStatus;
  sender: { name: string; email: string } | null;
  /** @ours The lists and segments of its audience, those too that are archived by now. */
  audienceNames?: AudienceName[] | undefined;
  /** For smart timing the moment at which the window opens. */
  scheduledAt: string | null;
  sendStartedAt: string | null;
  sentAt: string | null;
  progress: CampaignProgress | null;
  deferredReason: string | null;
  deferredUntil: string | null;
  lastError: string | null;
  archived: boolean;
  createdAt: string;
  updatedAt: string;
  version: number;
}

const PRE_SEND_CHECK_KEYS = [
  'sender_verified',
  'domain_verified',
  'subject',
  'content',
  'unsubscribe',
  'company_address',
  'images',
  'recipients',
  'suppression',
  'pacing',
  'provider',
  'sending_suspended',
] as const;
export type PreSendCheckKey = (typeof PRE_SEND_CHECK_KEYS)[number];

export interface PreSendCheck {
  key: PreSendCheckKey;
  ok: boolean;
  detail?: string | undefined;
}

/** How many people an audience has, and why others are left out. */
export interface AudiencePreview {
  eligible: number;
  selected: number;
  duplicatesRemoved: number;
  excluded: number;
  unsubscribed: number;
  /** @ours Who never agreed; without it they count as unsubscribed. */
  pending?: number | undefined;
  suppressed: number;
  invalid: number;
}

export interface PreSendResult {
  /** False blocks sending. */
  ok: boolean;
  checks: PreSendCheck[];
  audience?: AudiencePreview | undefined;
}

/** Proposed by the writing assistant. */
export interface SubjectIdea {
  subject: string;
  preheader: string;
}

/** What became of one mail of a test. */
export interface TestDelivery {
  to: string;
  status: string;
  reason?: string | undefined;
}
