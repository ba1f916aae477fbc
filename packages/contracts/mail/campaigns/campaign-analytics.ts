import type { AbTestSettings, CampaignTracking } from './campaigns.ts';

type Rate = number | null;

export interface CampaignCounts {
  selected: number;
  eligible: number;
  submitted: number;
  rejected: number;
  delivered: number;
  bounced: number;
  softBounced: number;
  complaints: number;
  unsubscribes: number;
  uniqueOpens: number;
  totalOpens: number;
  uniqueClicks: number;
  totalClicks: number;
  conversions: number;
  uniqueConverters: number;
  assistedConversions: number;
}

/** As fractions of 1; null where there is nothing to divide by. */
export interface CampaignRates {
  delivery: Rate;
  open: Rate;
  click: Rate;
  bounce: Rate;
  complaint: Rate;
  clickToOpen: Rate;
  unsubscribe: Rate;
  conversionPerDelivered: Rate;
  conversionPerClicker: Rate;
}

export interface CampaignAnalytics {
  counts: CampaignCounts;
  rates: CampaignRates;
  tracking: CampaignTracking;
  /** Without and with only those that look like a proxy's or a scanner's. */
  opens: { estimated: number; suspect: number };
  /** In major units. */
  revenue: { currency: string; attributed: number; refunded: number; assisted: number };
  attribution: { windowDays: number };
  /** By the hour. */
  timeline: { bucket: string; delivered: number; opens: number; clicks: number }[];
  variants: {
    key: 'a' | 'b';
    sent: number;
    uniqueOpens: number;
    uniqueClicks: number;
    conversions: number;
    winner: boolean;
  }[];
  abDecision: {
    reason: 'metric' | 'insufficient_sample' | 'tie' | 'no_holdout';
    metric: AbTestSettings['winnerMetric'];
    minSample: number;
  } | null;
  /** `reason` may be followed by ":" and the zone that was used. */
  smartSend: { reason: string; recipients: number; waiting: number }[];
  links: {
    id: string;
    url: string;
    label: string;
    uniqueClicks: number;
    totalClicks: number;
    ctr: number;
  }[];
}
