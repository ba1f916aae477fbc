/*
 * Runs the channels through a test service: a destination is made over the API, a completed task
 * is posted to it, and the outbox and the delivery list show what came of it. Time moves only when
 * a test advances the clock, which is how hourly limits and repeated attempts are reached without
 * waiting.
 */
import { expect, test } from 'vitest';
import type { DestinationCalls } from '#contracts/integrations/destination-calls.ts';
import type { DestinationSettings } from '#contracts/integrations/destinations.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { HOUR_MS } from '#service/frame/clock.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { destinationsOf } from './destinations.ts';
import { postToChannels } from './posting.ts';

/**
 * Put into the webhook's path, so that finding it in an answer, a record or a post proves a leak.
 */
const SECRET = 'T0/B0/s3cr3t';
const SETTINGS: DestinationSettings = {
  name: 'Delivery',
  channelLabel: '',
  events: ['task.completed'],
  detailLevel: 'standard',
  locale: 'en',
  maxPerHour: 60,
};

/**
 * Starts a fresh service for each test, with one Slack destination made by an admin. The host
 * decides how posting goes: in these tests gone.invalid answers 404.
 */
async function startWithChannel(host: string, settings: Partial<DestinationSettings> = {}) {
  const service = await startTestService();
  const call = (await service.signIn('admin')).calls<DestinationCalls>();
  const made = await call('POST integrations/destinations')({
    ...SETTINGS,
    ...settings,
    provider: 'slack',
    webhookUrl: `https://${host}/${SECRET}`,
  });
  async function complete(title: string) {
    await service.store.transaction(() => postToChannels(service, 'task.completed', title));
    // Lets the delivery that is due now run, without moving the time.
    await service.clock.advance(0);
  }
  const recent = async () =>
    (await call('GET integrations/destinations/:id/deliveries')(made.id)).deliveries;
  const posted = () => outboxIn(service).filter(({ channel }) => channel === 'webhook');
  return { service, call, made, complete, recent, posted };
}

test('a webhook’s address is neither answered, stored nor shown, and an edit keeps it', async () => {
  const { service, call, made, complete, posted } = await startWithChannel('hooks.example');
  const change = call('PUT integrations/destinations/:id');
  const changed = await change(made.id, { ...SETTINGS, detailLevel: 'minimal', version: 1 });
  await complete('Secret merger');

  // The minimal level leaves the text empty, so the task's title does not go out.
  expect(posted()).toMatchObject([{ to: 'hooks.example', subject: 'Task completed', text: '' }]);
  expect(JSON.stringify([made, changed, destinationsOf(service).all(), posted()])).not.toContain(
    SECRET,
  );
  // The first edit raised the version to 2, so a second edit that still says 1 is refused.
  await expect(change(made.id, { ...SETTINGS, version: 1 })).rejects.toMatchObject({ status: 409 });
  await expect(
    change(made.id, { ...SETTINGS, version: 2, webhookUrl: 'http://hooks.example/plain' }),
  ).rejects.toMatchObject({ code: 'WEBHOOK_URL_INVALID' });
});

test('what passes the hour’s limit is held, and can be sent in the next', async () => {
  const { service, call, made, complete, recent, posted } = await startWithChannel(
    'hooks.example',
    { maxPerHour: 1 },
  );
  await complete('First');
  await complete('Second');
  // The newest delivery comes first, so this is the second post.
  const [held] = await recent();
  expect(held).toMatchObject({ title: 'Second', status: 'held', canRetry: true });

  await service.clock.advance(HOUR_MS);
  const retry = () =>
    call('POST integrations/destinations/:id/deliveries/:deliveryId/retry')(
      made.id,
      held?.id ?? '',
    );
  await retry();
  // The first retry has sent it, so it is neither held nor failed any more.
  await expect(retry()).rejects.toMatchObject({ code: 'NOT_RETRYABLE' });
  expect(posted().map(({ text }) => text)).toEqual(['Second', 'First']);
});

test('a channel that keeps refusing stops, until it gets a new address', async () => {
  const { service, call, made, complete, recent } = await startWithChannel('gone.invalid');
  await complete('Launch');
  expect(await recent()).toMatchObject([{ status: 'retrying', attempts: 1, statusCode: 404 }]);
  await service.clock.advance(HOUR_MS);
  await complete('Not even tried');
  // Still a single delivery: the second task left none, because the destination had already
  // stopped.
  expect(await recent()).toMatchObject([{ status: 'failed', attempts: 3, canRetry: false }]);
  // Resuming works from a pause only, so the error stays.
  expect(await call('POST integrations/destinations/:id/resume')(made.id)).toMatchObject({
    state: 'error',
  });

  const webhookUrl = 'https://hooks.example/new-address';
  // Version 1 still fits, so stopping did not count as an edit.
  await call('PUT integrations/destinations/:id')(made.id, { ...SETTINGS, version: 1, webhookUrl });
  // The delivery itself is still failed; it can be retried because its destination is active
  // again.
  expect(await recent()).toMatchObject([{ canRetry: true }]);
});
