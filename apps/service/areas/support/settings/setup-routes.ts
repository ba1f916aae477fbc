/*
 * Serves the support settings and the making, changing and archiving of inboxes, queues, SLAs and
 * business hours. Those records go straight to their shared write rules, while settings are put
 * together here. The three default ids a client sees are not part of the stored settings: they are
 * read from the flags on the records themselves, and written back by moving those flags. Changing
 * settings therefore touches up to four places, and the answer is read afresh afterwards.
 */
import type { Hono } from 'hono';
import type { SupportSettings } from '#contracts/support/desk-setup.ts';
import { SUPPORT_SETUP_CALLS } from '#contracts/support/setup-calls.ts';
import { inboxesOf, queuesOf, slasOf } from '#service/areas/support/setup-records.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import { logSettings } from '#service/records/audit.ts';
import { countOlder } from './auto-close-and-retention.ts';
import { defaultIdIn, moveDefault } from './default-record.ts';
import { demandReference } from './record-writes.ts';
import { hoursWrites, inboxWrites, queueWrites, slaWrites } from './setup-writes.ts';
import { saveSupportSettings, supportSettingsOf } from './support-settings.ts';

export function serveSetup(company: Hono<ServiceEnv>): void {
  const serve = serving(company, SUPPORT_SETUP_CALLS);
  const admin = requires('support.admin');

  serve('GET support/settings', admin, (c) => settingsWithDefaults(c.var));
  // Query values arrive as text. A missing or empty `messageDays` stays undefined and not 0, while
  // "0" is passed on as the number 0.
  serve('GET support/settings/older', admin, (c, { input: { messageDays, visitDays } }) => ({
    count: countOlder(c.var, {
      messageDays: messageDays ? Number(messageDays) : undefined,
      visitDays: Number(visitDays),
    }),
  }));
  serve('PUT support/settings', admin, (c, { input }) => changeSettings(c.var, input));

  serve('POST support/inboxes', admin, (c, { input }) => inboxWrites.create(c.var, input));
  serve('PUT support/inboxes/:id', admin, (c, { id, input }) =>
    inboxWrites.update(c.var, id, input),
  );
  serve('POST support/inboxes/:id/archive', admin, (c, { id }) => inboxWrites.archive(c.var, id));

  serve('POST support/queues', admin, (c, { input }) => queueWrites.create(c.var, input));
  serve('PUT support/queues/:id', admin, (c, { id, input }) =>
    queueWrites.update(c.var, id, input),
  );
  serve('POST support/queues/:id/archive', admin, (c, { id }) => queueWrites.archive(c.var, id));

  serve('POST support/slas', admin, (c, { input }) => slaWrites.create(c.var, input));
  serve('PUT support/slas/:id', admin, (c, { id, input }) => slaWrites.update(c.var, id, input));
  serve('POST support/slas/:id/archive', admin, (c, { id }) => slaWrites.archive(c.var, id));

  serve('POST support/business-hours', admin, (c, { input }) => hoursWrites.create(c.var, input));
  serve('PUT support/business-hours/:id', admin, (c, { id, input }) =>
    hoursWrites.update(c.var, id, input),
  );
  serve('POST support/business-hours/:id/archive', admin, (c, { id }) =>
    hoursWrites.archive(c.var, id),
  );
}

function settingsWithDefaults(company: CompanyContext): SupportSettings {
  // The record's own id is left out, as it is not part of what the client gets.
  const { id, ...settings } = supportSettingsOf(company);
  return {
    ...settings,
    defaultInboxId: defaultIdIn(inboxesOf(company)),
    defaultQueueId: defaultIdIn(queuesOf(company)),
    defaultSlaId: defaultIdIn(slasOf(company)),
  };
}

function changeSettings(caller: MemberContext, sent: SupportSettings): SupportSettings {
  // The default ids are taken out so that they never reach the stored settings, where they would
  // become a second source beside the flags.
  const { version, defaultInboxId, defaultQueueId, defaultSlaId, ...changes } = sent;
  // Read before anything is saved, because the audit entry needs the old defaults as well as the
  // old settings.
  const before = settingsWithDefaults(caller);
  // The version sent is for the settings record alone; the records whose flags move raise their
  // own.
  saveSupportSettings(caller, revise(supportSettingsOf(caller), version, changes));
  for (const [records, id] of [
    [inboxesOf(caller), defaultInboxId],
    [queuesOf(caller), defaultQueueId],
    [slasOf(caller), defaultSlaId],
  ] as const) {
    // Null passes and then leaves that kind without a default. An id must belong to a record in
    // use, even if it is already the default, since no earlier reference is given.
    demandReference(records, id);
    moveDefault(records, id);
  }
  logSettings(caller, 'support_setup.updated', 'settings:support', before, sent);
  // Read again so that the answer carries the new version and the defaults as they now stand.
  return settingsWithDefaults(caller);
}
