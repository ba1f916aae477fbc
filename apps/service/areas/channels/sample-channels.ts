/*
 * Fills a company with two destinations and one delivery for each, in the states that posting
 * would leave behind. The destinations are saved first because the deliveries take their ids from
 * them. Times are counted back from the company's clock.
 */
import type { ChannelEvent } from '#contracts/integrations/destinations.ts';
import { HOUR_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { deliveriesOf, destinationsOf } from './destinations.ts';

/** One channel that works, and one whose webhook somebody has deleted. */
export function addSampleChannels(company: CompanyContext): void {
  const hoursAgo = (hours: number) => timestamp(company.clock, -hours * HOUR_MS);
  const usual = { detailLevel: 'standard', locale: 'en', maxPerHour: 60, version: 1 } as const;
  const working = destinationsOf(company).save({
    ...usual,
    id: sampleId('destination welcome'),
    provider: 'slack',
    name: 'Team news',
    channelLabel: '#general',
    endpointHost: 'hooks.chat.example',
    events: ['member.joined', 'project.completed'],
    status: 'active',
    lastAcceptedAt: hoursAgo(2),
    lastErrorCode: null,
  });
  // The host ends in `.invalid`, so a test sent to this channel fails with the same error code
  // that is stored here.
  const stopped = destinationsOf(company).save({
    ...usual,
    id: sampleId('destination management'),
    provider: 'teams',
    name: 'Management',
    channelLabel: 'Weekly review',
    endpointHost: 'hooks.chat.invalid',
    events: ['member.joined'],
    status: 'error',
    lastAcceptedAt: hoursAgo(430),
    lastErrorCode: 'CHANNEL_NOT_FOUND',
  });

  const eventKey: ChannelEvent = 'member.joined';
  // The same two hours as the working channel's last acceptance, so that channel and its delivery
  // agree.
  const joined = { eventKey, title: samplePerson('newcomer').name, createdAt: hoursAgo(2) };
  deliveriesOf(company).save({
    ...joined,
    id: sampleId('delivery accepted'),
    destinationId: working.id,
    status: 'accepted',
    acceptedAt: joined.createdAt,
    attempts: 1,
    statusCode: 200,
  });
  // Three attempts are the first try and both retries, after which `deliver` marks the delivery
  // failed and its destination as in error.
  deliveriesOf(company).save({
    ...joined,
    id: sampleId('delivery failed'),
    destinationId: stopped.id,
    status: 'failed',
    attempts: 3,
    statusCode: 404,
    errorCode: 'CHANNEL_NOT_FOUND',
  });
}
