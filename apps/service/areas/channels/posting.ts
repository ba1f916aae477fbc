/*
 * Records one delivery for each active channel that listens to an event, then lets a job post it
 * and write down how it went. The job is handed only the row's id and reads row and destination
 * again, so what counts is their state at the time of posting, not at queuing. A try leaves the
 * row accepted, retrying or failed; a delivery that may not go out now is held. A test takes the
 * same posting step directly and leaves no delivery row, so it uses up none of the hourly
 * allowance.
 */
import { randomUUID } from 'node:crypto';
import type { ChannelEvent, DestinationTestResult } from '#contracts/integrations/destinations.ts';
import { CHANNEL_EVENT_WORDS } from '#rules/integrations/channel-event-words.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { sendOut } from '#service/areas/outbox/outbox.ts';
import { HOUR_MS, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { deliveriesOf, destinationsOf, type StoredDestination } from './destinations.ts';

/**
 * Indexed by the tries made before the current one. A first failure (0) waits one minute, a second
 * (1) ten minutes, and a third (2) finds no entry and is final.
 */
const RETRY_AFTER_MS = [MINUTE_MS, 10 * MINUTE_MS];

const POSTS = defineTexts({
  ...CHANNEL_EVENT_WORDS,
  test: ['A test from Velkari', 'رسالة تجريبية من فيلكاري'],
});

/** For the other areas: tells every active channel that has asked for this kind of event. */
export function postToChannels(company: CompanyContext, eventKey: ChannelEvent, title: string) {
  for (const destination of destinationsOf(company).where({ status: 'active' })) {
    if (!destination.events.includes(eventKey)) continue;
    // Saved before the job is scheduled, because the job gives up quietly when it finds no row
    // under the id.
    const { id } = deliveriesOf(company).save({
      id: randomUUID(),
      destinationId: destination.id,
      eventKey,
      title: destination.detailLevel === 'standard' ? title : '',
      createdAt: timestamp(company.clock),
      attempts: 0,
      statusCode: null,
      status: 'queued',
    });
    delivering.schedule(company, { id }, { key: id });
  }
}

export const delivering = defineJob<{ id: string }>({
  name: 'channels/deliver',
  run: (company, { id }) => deliver(company, id),
});

export function postTest(company: CompanyContext, destination: StoredDestination) {
  return post(company, destination, POSTS.text(destination.locale, 'test'), '');
}

function deliver(company: CompanyContext, id: string): void {
  const deliveries = deliveriesOf(company);
  const stored = deliveries.find(id);
  if (!stored) return;
  // Drops the time left by an earlier retry. The saves below all start from this copy, so a row
  // has a next time only while it is retrying.
  const delivery = { ...stored, nextAttemptAt: undefined };
  const destination = destinationsOf(company).get(delivery.destinationId);
  // Checked before posting, so a held delivery keeps its count of attempts. With a limit of 60,
  // the sixtieth acceptance within the hour makes the next one held.
  if (destination.status !== 'active' || isHourUsedUp(company, destination)) {
    deliveries.save({ ...delivery, status: 'held' });
    return;
  }

  const subject = POSTS.word(destination.locale, 'e_', delivery.eventKey);
  const {
    outcome,
    errorCode,
    statusCode = null,
  } = post(company, destination, subject, delivery.title);
  const tried = { ...delivery, attempts: delivery.attempts + 1, errorCode, statusCode };
  const inMs = RETRY_AFTER_MS[delivery.attempts];
  if (outcome === 'accepted') {
    deliveries.save({ ...tried, status: 'accepted', acceptedAt: timestamp(company.clock) });
  } else if (inMs) {
    deliveries.save({
      ...tried,
      status: 'retrying',
      nextAttemptAt: timestamp(company.clock, inMs),
    });
    delivering.schedule(company, { id }, { inMs, key: id });
  } else {
    deliveries.save({ ...tried, status: 'failed' });
    // From here `postToChannels` passes this destination over, and deliveries already queued for
    // it are held.
    destinationsOf(company).update(destination.id, { status: 'error' });
  }
}

function isHourUsedUp(company: CompanyContext, { id, maxPerHour }: StoredDestination): boolean {
  const acceptedAt = { above: timestamp(company.clock, -HOUR_MS) };
  return deliveriesOf(company).count({ destinationId: id, acceptedAt }) >= maxPerHour;
}

/** Into the outbox. A host under `.invalid` plays a channel whose webhook was deleted. */
function post(
  company: CompanyContext,
  { id, endpointHost }: StoredDestination,
  subject: string,
  text: string,
): DestinationTestResult {
  if (endpointHost.endsWith('.invalid')) {
    const errorCode = 'CHANNEL_NOT_FOUND';
    // Noted at the first failed try, while the status stays as it is until `deliver` runs out of
    // retries.
    destinationsOf(company).update(id, { lastErrorCode: errorCode });
    return { outcome: 'failed', errorCode, statusCode: 404 };
  }
  sendOut(company, { channel: 'webhook', to: endpointHost, subject, text });
  destinationsOf(company).update(id, {
    lastAcceptedAt: timestamp(company.clock),
    lastErrorCode: null,
  });
  return { outcome: 'accepted', statusCode: 200 };
}
