/*
 * Registers the company's support channel routes, those for Meta included, each behind a rights
 * check. A mailbox is handed to connectChannel, which also decides whether an old channel comes
 * back. Moving a channel to another inbox and disconnecting it share one path: load the record,
 * turn website chats away, build the revised record, log, then save. Testing skips that guard, so
 * it works on a website chat too, and leaves no audit entry here.
 */
import type { Hono } from 'hono';
import { SUPPORT_CHANNEL_CALLS } from '#contracts/support/channel-calls.ts';
import { demandReference } from '#service/areas/support/settings/record-writes.ts';
import { channelsOf, inboxesOf, type StoredChannel } from '#service/areas/support/setup-records.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { digest } from '#service/frame/secrets.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import { logAudit } from '#service/records/audit.ts';
import { connectChannel } from './connecting.ts';
import { serveMeta } from './meta-routes.ts';
import { templatesOf } from './templates.ts';

export function serveChannels(company: Hono<ServiceEnv>): void {
  const serve = serving(company, SUPPORT_CHANNEL_CALLS);
  const admin = requires('support.admin');
  serveMeta(company);

  serve('GET support/channels/availability', admin, () => ({
    meta: { connectAvailable: true },
    email: { inboundAvailable: true },
  }));

  serve('POST support/channels/email', admin, (c, { input: { address, ...details } }) =>
    connectChannel(c.var, {
      ...details,
      channelType: 'email',
      provider: 'email',
      displayIdentifier: address,
      externalAssetId: address,
      forwardingAddress: forwardingAddressFor(c.var, address),
    }),
  );

  serve('PUT support/channels/:id', admin, (c, { id, input: { version, inboxId } }) => {
    const before = withoutWidget(c.var, id);
    const channel = revise(before, version, { inboxId });
    // Runs before the log and the save, so a refused inbox leaves neither an audit entry nor a
    // change. Passing the present inbox lets a channel keep one that has since been archived.
    demandReference(inboxesOf(c.var), inboxId, before.inboxId);
    logAudit(c.var, 'support_setup.updated', `channel:${id}`, channel.name);
    return channelsOf(c.var).save(channel);
  });

  serve('POST support/channels/:id/disconnect', admin, (c, { id }) => {
    const channel = withoutWidget(c.var, id);
    // Disconnecting twice is harmless: the second call gives the record back with no new version
    // and no second audit entry.
    if (channel.status === 'disconnected') return channel;
    logAudit(c.var, 'support_channel.disconnected', `channel:${id}`, channel.name);
    // The request carries no version, so the record's own is handed to revise.
    return channelsOf(c.var).save(revise(channel, channel.version, { status: 'disconnected' }));
  });

  serve('POST support/channels/:id/test', admin, (c, { id }) => {
    const lastHealthAt = timestamp(c.var.clock);
    // The time is stamped whatever the outcome, even on a disconnected channel. Only the status
    // decides `ok`; no message is sent from here.
    const { status, lastError } = channelsOf(c.var).update(id, { lastHealthAt });
    const ok = status === 'connected';
    return { ok, detail: ok ? '' : (lastError?.message ?? '') };
  });

  serve(
    'GET support/channels/:id/templates',
    requires('support.read', 'support.admin'),
    (c, { id }) => templatesOf(channelsOf(c.var).get(id)),
  );
}

function forwardingAddressFor({ organizationId }: CompanyContext, address: string): string {
  // The organization is part of the digested text, so the key does not depend on the mailbox
  // alone. Twelve characters of it go into the address, in lower case.
  const key = digest(`${organizationId} ${address}`).slice(0, 12).toLowerCase();
  return `support-${key}@inbound.velkari.example`;
}

/** A website chat's inbox and state are its widget's. */
function withoutWidget(company: CompanyContext, id: string): StoredChannel {
  const channel = channelsOf(company).get(id);
  if (channel.channelType === 'web') throw conflict('USE_WIDGET', 'Change its widget instead.');
  return channel;
}
