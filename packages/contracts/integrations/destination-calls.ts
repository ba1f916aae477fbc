/*
 * Lists the calls that manage the chat channels to which events are posted, from the hub's summary
 * down to a single delivery. Creating and changing a destination share one set of settings and
 * differ in what they add to it. The other calls send no body that is described here: the path
 * alone says which destination or delivery is meant.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { wholeIn } from '#contracts/fields.ts';
import { visibleName } from '#contracts/names.ts';
import { memberOf } from '#contracts/open-set.ts';
import {
  CHANNEL_EVENTS,
  CHANNEL_PROVIDERS,
  type ChannelDestination,
  type DestinationDelivery,
  type DestinationTestResult,
  type IntegrationHubSummary,
  POSTS_PER_HOUR,
  WEBHOOK_URL_LENGTH,
} from './destinations.ts';

/**
 * The groups of events are flattened into one list, so an event added to any group of
 * CHANNEL_EVENTS is covered here too. A name is needed, while the label may be empty.
 */
const Settings = z.object({
  name: visibleName({ max: 80 }),
  channelLabel: z.string().trim().max(120),
  events: z.array(memberOf(Object.values(CHANNEL_EVENTS).flat())),
  detailLevel: z.enum(['standard', 'minimal']),
  locale: z.enum(['en', 'ar']),
  maxPerHour: wholeIn(POSTS_PER_HOUR),
});

const WebhookUrl = z.string().max(WEBHOOK_URL_LENGTH.max);
const Creation = Settings.extend({ provider: z.enum(CHANNEL_PROVIDERS), webhookUrl: WebhookUrl });
/**
 * The provider is no part of a change. The webhook address may be left out because a reader is
 * only ever given its host and could not send the whole address back.
 */
const Change = Settings.extend({ version: z.int(), webhookUrl: WebhookUrl.optional() });

export const DESTINATION_CALLS = {
  'GET integrations/hub': gives<IntegrationHubSummary>(),
  /** Those of the hub that have no card. */
  'GET admin/integrations': gives<IntegrationHubSummary['legacy']>(),
  'GET integrations/destinations': gives<{ destinations: ChannelDestination[] }>(),
  'POST integrations/destinations': takes(Creation).gives<ChannelDestination>(),
  'PUT integrations/destinations/:id': takes(Change).gives<ChannelDestination>(),
  'POST integrations/destinations/:id/test': gives<DestinationTestResult>(),
  'POST integrations/destinations/:id/pause': gives<Unread>(),
  'POST integrations/destinations/:id/resume': gives<Unread>(),
  'POST integrations/destinations/:id/remove': gives<Unread>(),
  'GET integrations/destinations/:id/deliveries': gives<{ deliveries: DestinationDelivery[] }>(),
  'POST integrations/destinations/:id/deliveries/:deliveryId/retry': gives<Unread>(),
};

export type DestinationCalls = typeof DESTINATION_CALLS;
