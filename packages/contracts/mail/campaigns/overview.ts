import type { CampaignStatus } from './campaigns.ts';

/** Where a company stands with its marketing mail. */
export interface MailOverview {
  contacts: { total: number; subscribed: number; unsubscribed: number; newLast30Days: number };
  campaigns: { drafts: number; scheduled: number; sending: number; sentLast30Days: number };
  senders: { verified: number; pending: number };
  domains: { verified: number; pending: number };
  recent: {
    id: string;
    name: string;
    status: CampaignStatus;
    sentAt: string | null;
    updatedAt: string;
  }[];
  /** While the provider delivers to verified addresses only. */
  providerBanner?: 'sandbox' | undefined;
  usage: { sendingSuspended: boolean; suspendedReason: string | null };
  /** Of the last 30 days, the rates as fractions of 1. */
  deliverability: {
    delivered: number;
    bounced: number;
    complaints: number;
    bounceRate: number | null;
    complaintRate: number | null;
  };
}

const RECOMMENDATION_CODES = [
  'dmarc_missing',
  'domain_unverified',
  'no_default_sender',
  'bounce_rate_high',
  'complaint_rate_high',
] as const;
export type RecommendationCode = (typeof RECOMMENDATION_CODES)[number];
