/*
 * Binds the support desk's basic records to company routes. Settings lie flat on the result, while
 * inboxes, queues, service targets and business hours each have their own nested object with the
 * same four operations: `list`, `create`, `update` and `archive`. The last two address a record by
 * its id in the path, and a record is archived by a POST, with no DELETE route among them.
 * Channels have a group of their own because they don't follow that pattern.
 */
import { type Caller, callsIn } from '#contracts/calling/caller.ts';
import type { SupportChannelCalls } from '#contracts/support/channel-calls.ts';
import type { SupportSetupCalls } from '#contracts/support/setup-calls.ts';
import type { SupportCalls } from '#contracts/support/support-calls.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

/** What the desk is made of: its settings, inboxes, queues, targets, hours and channels. */
export function supportDeskRecordsApi(company: ApiScope) {
  // The two contracts are joined so that one caller serves the settings and the four kinds of
  // record.
  const call = callsIn<SupportCalls & SupportSetupCalls>(company);
  return {
    settings: call('GET support/settings'),
    saveSettings: call('PUT support/settings'),
    countOlder: call('GET support/settings/older'),
    inboxes: {
      list: call('GET support/inboxes'),
      create: call('POST support/inboxes'),
      update: call('PUT support/inboxes/:id'),
      archive: call('POST support/inboxes/:id/archive'),
    },
    queues: {
      list: call('GET support/queues'),
      create: call('POST support/queues'),
      update: call('PUT support/queues/:id'),
      archive: call('POST support/queues/:id/archive'),
    },
    slas: {
      list: call('GET support/slas'),
      create: call('POST support/slas'),
      update: call('PUT support/slas/:id'),
      archive: call('POST support/slas/:id/archive'),
    },
    businessHours: {
      list: call('GET support/business-hours'),
      create: call('POST support/business-hours'),
      update: call('PUT support/business-hours/:id'),
      archive: call('POST support/business-hours/:id/archive'),
    },
    channels: channelOperations(callsIn<SupportCalls & SupportChannelCalls>(company)),
  };
}

/**
 * Creating a channel depends on its kind: email has a single call, whereas Meta is split into
 * starting, reading a grant by its id and selecting. None of the three Meta routes takes a channel
 * id; updating, disconnecting, testing and templates do.
 */
function channelOperations(call: Caller<SupportCalls & SupportChannelCalls>) {
  return {
    list: call('GET support/channels'),
    availability: call('GET support/channels/availability'),
    createEmail: call('POST support/channels/email'),
    update: call('PUT support/channels/:id'),
    disconnect: call('POST support/channels/:id/disconnect'),
    test: call('POST support/channels/:id/test', { repeatable: true }),
    templates: call('GET support/channels/:id/templates'),
    metaStart: call('POST support/channels/meta/start'),
    metaGrant: call('GET support/channels/meta/grants/:id'),
    metaSelect: call('POST support/channels/meta/select'),
  };
}
