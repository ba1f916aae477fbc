/*
 * Connects an account to the company, for mailboxes and Meta accounts alike. An account is found
 * by its channel type and external id together. One that is in use is refused; otherwise a single
 * record is saved, either new or built on the disconnected one.
 */
import { randomUUID } from 'node:crypto';
import { demandReference } from '#service/areas/support/settings/record-writes.ts';
import { channelsOf, inboxesOf, type StoredChannel } from '#service/areas/support/setup-records.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { logAudit } from '#service/records/audit.ts';

/** As the provider knows it; a mailbox by its address. */
type Account = Pick<StoredChannel, 'channelType'> & { externalAssetId: string };
type NewChannel = Account &
  Pick<StoredChannel, 'name' | 'displayIdentifier' | 'provider' | 'inboxId'>;

function findChannel(company: CompanyContext, { channelType, externalAssetId }: Account) {
  return channelsOf(company).where({ channelType, externalAssetId }).at(0);
}

export function isConnected(company: CompanyContext, account: Account): boolean {
  // An account without a channel counts as disconnected. Any other status, an ailing one included,
  // counts as connected.
  return (findChannel(company, account)?.status ?? 'disconnected') !== 'disconnected';
}

/** An account that was disconnected gets its old channel back, and with it its conversations. */
export function connectChannel(
  caller: MemberContext,
  details: NewChannel & Partial<StoredChannel>,
): StoredChannel {
  if (isConnected(caller, details)) {
    throw conflict('CHANNEL_ALREADY_CONNECTED', 'This account is already connected.');
  }
  // No earlier inbox is passed, so a returning channel cannot come back to an archived one.
  demandReference(inboxesOf(caller), details.inboxId);
  const before = findChannel(caller, details);
  // The order of the spreads matters. An old channel overrides the fresh id and the empty times,
  // the new details override its name and inbox, and the last three fields win over both. An old
  // version 4 becomes 5; a new channel starts at 1.
  const channel = channelsOf(caller).save({
    id: randomUUID(),
    lastInboundAt: null,
    lastOutboundAt: null,
    lastWebhookAt: null,
    lastHealthAt: null,
    ...before,
    ...details,
    status: 'connected',
    lastError: null,
    version: (before?.version ?? 0) + 1,
  });
  logAudit(caller, 'support_channel.connected', `channel:${channel.id}`, channel.name);
  return channel;
}
