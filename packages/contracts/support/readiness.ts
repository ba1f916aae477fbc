/*
 * Describes the answers on whether the desk is ready, as a list of keyed checks, and on how much
 * of it is set up, as counts.
 */
import type { ChannelType } from './support.ts';

export type ReadinessKey =
  | 'widget_no_domains'
  | 'widget_never_loaded'
  | 'widget_draft_pending'
  | 'help_articles_expired'
  | 'knowledge_gaps_open'
  | 'queue_no_recipient'
  | 'queue_manual_routing'
  | 'queue_nobody_online'
  | 'ai_offline'
  | 'unassigned_conversations';

/**
 * The type ties no optional field to a key, so readers must cope with each being absent.
 */
export interface ReadinessCheck {
  key: ReadinessKey;
  level: 'error' | 'warning' | 'info';
  widgetId?: string;
  widgetName?: string;
  queueId?: string;
  queueName?: string;
  count?: number;
  /** Why an AI Employee is offline. */
  detail?: string;
}

export interface SupportReadiness {
  ready: boolean;
  checks: ReadinessCheck[];
}

export interface SupportOverview {
  setup: Record<'inboxes' | 'queues' | 'slas' | 'widgets', number> & {
    channels: Record<ChannelType, { connected: number; total: number }>;
  };
  meta: { platformConfigured: boolean };
  email: { inboundAvailable: boolean; outboundAvailable: boolean };
}
