import type { Open } from '#contracts/open-set.ts';
import type { ConnectionProvider, ConnectionState } from './integrations.ts';

export const CHANNEL_PROVIDERS = ['slack', 'teams'] as const;
export type ChannelProvider = (typeof CHANNEL_PROVIDERS)[number];

/** What a channel can be told of, by group and in the order in which it is offered. */
export const CHANNEL_EVENTS = {
  work: ['task.completed', 'project.completed'],
  people: ['member.joined'],
} as const;

export type ChannelEventGroup = keyof typeof CHANNEL_EVENTS;
export type ChannelEvent = Open<(typeof CHANNEL_EVENTS)[ChannelEventGroup][number]>;

export const WEBHOOK_URL_LENGTH = { min: 20, max: 2048 };
export const POSTS_PER_HOUR = { min: 1, max: 600, usual: 60 };

export interface DestinationSettings {
  name: string;
  channelLabel: string;
  events: ChannelEvent[];
  /** "minimal" posts only the kind of event, without names. */
  detailLevel: 'standard' | 'minimal';
  locale: 'en' | 'ar';
  maxPerHour: number;
}

export interface ChannelDestination extends Omit<DestinationSettings, 'channelLabel'> {
  id: string;
  channelLabel?: string | null;
  provider: ChannelProvider;
  /** All that is ever told of the webhook's address, which is the channel's secret. */
  endpointHost: string;
  status: Open<'active' | 'paused' | 'error'>;
  state: ConnectionState;
  lastAcceptedAt: string | null;
  lastErrorCode: string | null;
  version: number;
}

export interface DestinationTestResult {
  outcome: Open<'accepted' | 'failed'>;
  errorCode?: string | undefined;
  statusCode?: number | undefined;
}

export interface DestinationDelivery {
  id: string;
  eventKey: ChannelEvent;
  title: string;
  createdAt: string;
  attempts: number;
  statusCode: number | null;
  errorCode?: string | undefined;
  nextAttemptAt?: string | undefined;
  /** "held" was not tried: the hour's posts were used up, or the destination was not active. */
  status: Open<'queued' | 'retrying' | 'accepted' | 'failed' | 'held'>;
  canRetry: boolean;
}

export interface IntegrationCard {
  key: 'bookings' | ConnectionProvider | ChannelProvider;
  state: ConnectionState;
  total: number;
  healthy: number;
  lastSuccessAt: string | null;
  lastErrorCode: string | null;
  canManage: boolean;
}

export interface IntegrationHubSummary {
  cards: IntegrationCard[];
  legacy: {
    key: Open<'google_sign_in' | 'email' | 'push'>;
    count?: number;
    state: Open<'configured' | 'not_configured' | 'local'>;
  }[];
}
