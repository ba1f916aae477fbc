/*
 * Serves the calls with which members list, add, edit, test, pause, resume and remove
 * destinations, and look through or retry their deliveries. Changes to a destination pass through
 * save, which writes the audit entry and answers with the view; removal does its own logging. A
 * webhook address is reduced to its host by hostOf before anything is stored. Whether a delivery
 * can be retried is worked out on reading, from its own status and that of its destination.
 */
import { randomUUID } from 'node:crypto';
import { DESTINATION_CALLS } from '#contracts/integrations/destination-calls.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, notFound, Refusal } from '#service/frame/refusals.ts';
import { requires, requiresModule } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import { logAudit } from '#service/records/audit.ts';
import {
  deliveriesOf,
  destinationsOf,
  destinationView,
  type StoredDelivery,
  type StoredDestination,
} from './destinations.ts';
import { delivering, postTest } from './posting.ts';

const RECENT = { orderBy: 'createdAt', descending: true, limit: 50 } as const;

export function serveDestinations(company: AreaHost['company']): void {
  const serve = serving(company, DESTINATION_CALLS);
  const manages = requires('integrations.admin');
  // The module is asked for once, on the shared path, so the routes below name only their
  // permissions.
  company.use('/integrations/destinations/*', requiresModule('module.integrations'));

  serve(
    'GET integrations/destinations',
    requires('company.admin.read', 'integrations.admin'),
    (c) => ({
      destinations: destinationsOf(c.var).all().map(destinationView),
    }),
  );

  // The address is taken out of the input first, so that spreading the settings cannot store it.
  serve('POST integrations/destinations', manages, (c, { input: { webhookUrl, ...settings } }) =>
    save(c.var, 'added', {
      ...settings,
      id: randomUUID(),
      endpointHost: hostOf(webhookUrl),
      status: 'active',
      lastAcceptedAt: null,
      lastErrorCode: null,
      version: 1,
    }),
  );

  serve('PUT integrations/destinations/:id', manages, (c, { id, input }) => {
    const { version, webhookUrl, ...settings } = input;
    // Checked before the address is looked at, so a stale version is refused whatever else was
    // sent.
    const changed = revise(destinationsOf(c.var).get(id), version, settings);
    // Without a new address the host, the status and the last error stay as they were.
    if (!webhookUrl) return save(c.var, 'updated', changed);
    // A new address is a new chance for a destination that had stopped.
    const status = changed.status === 'error' ? 'active' : changed.status;
    // A paused destination stays paused with its new address; only an error turns into active.
    const endpointHost = hostOf(webhookUrl);
    return save(c.var, 'updated', { ...changed, endpointHost, status, lastErrorCode: null });
  });

  serve('POST integrations/destinations/:id/test', manages, (c, { id }) =>
    postTest(c.var, destinationsOf(c.var).get(id)),
  );

  serve('POST integrations/destinations/:id/pause', manages, (c, { id }) =>
    move(c.var, id, 'active', 'paused'),
  );

  serve('POST integrations/destinations/:id/resume', manages, (c, { id }) =>
    move(c.var, id, 'paused', 'active'),
  );

  serve('POST integrations/destinations/:id/remove', manages, (c, { id }) => {
    const destination = destinationsOf(c.var).find(id);
    // Removing twice is no error: the second call gets the same answer and leaves no audit entry.
    if (!destination) return { id };
    const deliveries = deliveriesOf(c.var);
    // The deliveries go first, so none is left pointing to a destination that no longer exists.
    for (const delivery of deliveries.where({ destinationId: id })) deliveries.remove(delivery.id);
    destinationsOf(c.var).remove(id);
    logAudit(c.var, 'integration.channel_removed', `destination:${id}`, destination.name);
    return { id };
  });

  serve('GET integrations/destinations/:id/deliveries', manages, (c, { id }) => {
    const destination = destinationsOf(c.var).get(id);
    const recent = deliveriesOf(c.var).where({ destinationId: id }, RECENT);
    return { deliveries: recent.map((one) => ({ ...one, canRetry: canRetry(one, destination) })) };
  });

  serve(
    'POST integrations/destinations/:id/deliveries/:deliveryId/retry',
    manages,
    (c, { id, deliveryId }) => {
      const delivery = deliveriesOf(c.var).get(deliveryId);
      // The delivery has to belong to the destination in the path; otherwise it counts as not
      // found.
      if (delivery.destinationId !== id) throw notFound();
      if (!canRetry(delivery, destinationsOf(c.var).get(id))) {
        throw conflict('NOT_RETRYABLE', 'This post cannot be sent again now.');
      }
      // At once, so that the list which the page loads next tells how it went.
      delivering.run(c.var, { id: deliveryId }, undefined);
      return { id: deliveryId };
    },
  );
}

function canRetry({ status }: StoredDelivery, destination: StoredDestination): boolean {
  return destination.status === 'active' && (status === 'failed' || status === 'held');
}

function hostOf(webhookUrl: string): string {
  const url = URL.canParse(webhookUrl) ? new URL(webhookUrl) : undefined;
  if (url?.protocol !== 'https:') {
    throw new Refusal(400, 'WEBHOOK_URL_INVALID', 'A webhook has an https address.');
  }
  return url.hostname;
}

/** In any other status nothing changes: it has stopped by itself, or a colleague was quicker. */
function move(caller: MemberContext, id: string, from: 'active' | 'paused', to: typeof from) {
  const destination = destinationsOf(caller).get(id);
  if (destination.status !== from) return destinationView(destination);
  // No version is asked for here, unlike in an edit, because the expected status already guards
  // the change.
  return save(caller, to === 'paused' ? 'paused' : 'resumed', { ...destination, status: to });
}

/**
 * The word in done ends the name of the audit event: added gives integration.channel_added.
 */
function save(caller: MemberContext, done: string, destination: StoredDestination) {
  const { id, name } = destination;
  logAudit(caller, `integration.channel_${done}`, `destination:${id}`, name);
  return destinationView(destinationsOf(caller).save(destination));
}
