/*
 * Holds the rules the integration screens share: which connectors are listed, which of them are
 * stores, what state a connector is in and how a sync run is summed up. They are plain functions
 * without React.
 */
import {
  type MailConnector,
  STORE_PROVIDERS,
  type StoreIntegration,
  type StoreProvider,
} from '#contracts/mail/integrations/store-integrations.ts';
import type { Tone } from '#core/kit/styles/tone.ts';

/** The mail area's own interfaces stand beside the stores. */
export interface ConnectorEntry extends Omit<MailConnector, 'provider'> {
  provider: StoreProvider | 'rest_api' | 'webhooks';
}

/**
 * No blocking and no integration, so connectorState calls these entries 'available'.
 */
const OWN = { availability: 'ready', blockedReason: null, integration: null } as const;

/**
 * The own interfaces come last and are there even when the given list is empty.
 */
export function connectorEntries(connectors: readonly MailConnector[]): ConnectorEntry[] {
  return [...connectors, { ...OWN, provider: 'rest_api' }, { ...OWN, provider: 'webhooks' }];
}

export function isStore(provider: ConnectorEntry['provider']): provider is StoreProvider {
  return STORE_PROVIDERS.some((one) => one === provider);
}

export function isActive(
  integration: StoreIntegration | null | undefined,
): integration is StoreIntegration {
  // The first check is needed: for null, `integration?.status` is undefined, which also differs
  // from 'disconnected'.
  return Boolean(integration) && integration?.status !== 'disconnected';
}

const TONES = {
  blocked_external: 'warning',
  connected: 'success',
  connecting: 'info',
  error: 'danger',
  available: 'muted',
} as const satisfies Record<string, Tone>;

export function connectorState({
  availability,
  integration,
}: Pick<MailConnector, 'availability' | 'integration'>): { state: keyof typeof TONES; tone: Tone } {
  // Blocking is tested first and so wins over a live integration. The cast leaves out
  // 'disconnected', which isActive has already ruled out.
  const state =
    availability === 'blocked_external'
      ? availability
      : isActive(integration)
        ? (integration.status as 'connected' | 'connecting' | 'error')
        : 'available';
  return { state, tone: TONES[state] };
}

/** What a run came to: only the counters that moved. */
export function runResults({
  error,
  stats,
}: {
  error: string | null;
  stats: Readonly<Record<string, unknown>>;
}): string {
  if (error) return error;
  // Drops falsy values, so a counter at 0 goes: contacts 2, products 0, orders 5 becomes
  // "contacts=2 orders=5".
  const moved = Object.entries(stats).filter(([, value]) => value);
  return moved.map(([name, value]) => `${name}=${value}`).join(' ') || '—';
}
