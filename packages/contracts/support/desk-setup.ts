/*
 * Shapes of the records a support desk is set up from, plus one settings record for the whole
 * desk. Records refer to each other by id, not by nesting: a queue names its inbox, SLA policy and
 * business hours, and an inbox names its default queue. Apart from the list of routing modes these
 * are types only, so nothing here checks a value at run time. Ranges and rules between fields are
 * held by the request schemas in setup-calls.ts.
 */
import type { Open } from '#contracts/open-set.ts';
import type { WeeklyHours } from '#contracts/weekly-hours.ts';
import type { ChannelType } from './support.ts';
import type { Priority } from './tickets.ts';

export const ROUTING_MODES = ['manual', 'round_robin', 'least_busy'] as const;
/**
 * Derived from the list, which also feeds the queue schema, so a new mode is added in one place.
 */
export type RoutingMode = Open<(typeof ROUTING_MODES)[number]>;

interface SetupRecord {
  id: string;
  name: string;
  version: number;
}

export interface SupportInbox extends SetupRecord {
  description: string;
  brand: string;
  defaultQueueId: string | null;
  isDefault: boolean;
  memberUserIds: string[];
  openCount: number;
}

export interface SupportQueue extends SetupRecord {
  description: string;
  inboxId: string | null;
  teamId: string | null;
  /** Null for the company's default policy. */
  defaultSlaId: string | null;
  /** Null for always open. */
  businessHoursId: string | null;
  routingMode: RoutingMode;
  /**
   * From 1 to 500 when written, so 0 cannot be used to pause a queue.
   */
  capacityPerAgent: number;
  routingPriority: number;
  isDefault: boolean;
  members: { userId: string; role: 'agent' | 'manager' }[];
  openCount: number;
}

export interface SlaPolicy extends SetupRecord {
  description: string;
  responseMinutes: number;
  /**
   * Never below `responseMinutes` when written: 60 and 60 pass, 60 to respond and 30 to resolve do
   * not.
   */
  resolutionMinutes: number;
  /** Null for any priority. */
  priority: Priority | null;
  useBusinessHours: boolean;
  /**
   * May be null only while `useBusinessHours` is false; the schema refuses the other case.
   */
  businessHoursId: string | null;
  pauseWhenWaiting: boolean;
  warningPercent: number;
  isDefault: boolean;
}

export interface BusinessHours extends SetupRecord {
  timezone: string;
  schedule: WeeklyHours;
  closedDates: string[];
}

export interface SupportChannel extends SetupRecord {
  channelType: ChannelType;
  provider: 'meta' | 'email' | 'velkari';
  status:
    | 'connected'
    | 'not_configured'
    | 'needs_attention'
    | 'disconnected'
    | 'provider_unavailable';
  /** The number, page, account or address as the customer sees it. */
  displayIdentifier: string;
  /** Null for the company's default inbox. */
  inboxId: string | null;
  inboxName: string | null;
  externalAssetId?: string;
  externalAccountId?: string;
  forwardingAddress?: string;
  lastInboundAt: string | null;
  lastOutboundAt: string | null;
  lastWebhookAt: string | null;
  lastHealthAt: string | null;
  lastError: { code: string; message: string; at: string } | null;
}

export interface CannedReply extends SetupRecord {
  shortcut: string | null;
  body: string;
  language: 'any' | 'ar' | 'en';
  actions: {
    status?: 'in_progress' | 'waiting' | 'resolved';
    priority?: Priority;
    addTags?: string[];
  };
}

/**
 * Has no id or name because there is one per desk, yet keeps a version that its update must send.
 */
export interface SupportSettings {
  version: number;
  defaultInboxId: string | null;
  defaultQueueId: string | null;
  defaultSlaId: string | null;
  /** How long a ticket stays resolved before it is closed. */
  autoCloseDays: number;
  csatEnabled: boolean;
  /** Null keeps messages. */
  messageRetentionDays: number | null;
  visitorRetentionDays: number;
}
