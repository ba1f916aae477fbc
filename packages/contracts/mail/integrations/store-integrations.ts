/** Shops and sites that feed the audience of marketing mail. */

import type { Open } from '#contracts/open-set.ts';

export const STORE_PROVIDERS = ['shopify', 'woocommerce', 'wordpress'] as const;
export type StoreProvider = (typeof STORE_PROVIDERS)[number];

export interface StoreIntegration {
  id: string;
  status: 'connecting' | 'connected' | 'error' | 'disconnected';
  storeUrl: string;
  /** Read as inbound when it is missing. */
  dataDirection?: 'inbound' | 'outbound' | 'both';
  lastSyncAt: string | null;
  lastError: string | null;
  counts: { contacts: number; products: number; orders: number };
}

export interface MailConnector {
  provider: StoreProvider;
  /** Blocked until the platform's owner has set the connector up. */
  availability: 'ready' | 'blocked_external';
  blockedReason: Open<'provider_not_configured'> | null;
  integration: StoreIntegration | null;
}

export interface IntegrationSyncRun {
  /** @ours */
  id?: string;
  kind: 'initial' | 'incremental' | 'export' | 'webhook' | 'verification';
  status: 'running' | 'completed' | 'failed';
  startedAt: string;
  finishedAt: string | null;
  stats: Record<string, number>;
  error: string | null;
}

export interface IntegrationEvent {
  /** @ours */
  id?: string;
  /** As the store names it. */
  topic: string;
  outcome: 'applied' | 'ignored' | 'failed' | 'received';
  /** Whether its signature was right. */
  verified: boolean;
  receivedAt: string;
}

export interface StoreIntegrationDetail
  extends Pick<StoreIntegration, 'storeUrl' | 'status' | 'lastSyncAt'> {
  lastVerifiedAt: string | null;
  /** Where the store posts its events. */
  webhookUrl?: string;
  runs: IntegrationSyncRun[];
  events: IntegrationEvent[];
}
