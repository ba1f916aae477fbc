/*
 * Boils a mailbox's status, connection and sync state down to one health word, and looks up
 * whether a provider can be connected.
 */
import type {
  Mailbox,
  MailboxProvider,
  ProviderAvailability,
} from '#contracts/mailbox/mailboxes.ts';

export type MailboxHealth =
  'reconnect' | 'error' | 'pending' | 'disconnected' | 'initial' | 'ok' | 'never';

type Vitals = Pick<Mailbox, 'status' | 'connection' | 'sync' | 'lastSyncedAt'>;

/**
 * The first match wins, so a revoked connection gives 'reconnect' even where the status is
 * 'sync_error'.
 */
export function mailboxHealth({ status, connection, sync, lastSyncedAt }: Vitals): MailboxHealth {
  const isRefused = connection.state === 'revoked' || connection.state === 'refresh_failed';
  if (status === 'auth_required' || isRefused) return 'reconnect';
  if (status === 'sync_error') return 'error';
  if (status === 'pending') return 'pending';
  if (status === 'disconnected' || status === 'archived') return 'disconnected';
  // Once a sync has succeeded, the phase 'initial' alone no longer counts as a first sync.
  if (status === 'connecting' || (sync.phase === 'initial' && !sync.lastSuccessAt))
    return 'initial';
  return lastSyncedAt ? 'ok' : 'never';
}

export function providerAvailability(
  providers: readonly ProviderAvailability[],
  provider: MailboxProvider,
) {
  const entry = providers.find((one) => one.provider === provider);
  if (!entry) return { available: false, reason: 'not_configured' };
  return { available: entry.available === true, reason: entry.reason ?? null };
}
