/*
 * Runs the channel routes through signed-in test clients, from the start of a Meta consent to the
 * refusals a member can meet. Each test starts its own service, and `travel` plays the browser's
 * round trip: it starts an attempt, brings the answer back and reads the outcome from the
 * redirect. The expectations lean on the sample setup, which already holds a connected WhatsApp
 * number, a mailbox and a website chat.
 */
import { expect, test } from 'vitest';
import type { SupportChannelCalls } from '#contracts/support/channel-calls.ts';
import { supportId } from '#service/areas/support/sample/sample-setup.ts';
import { HOUR_MS } from '#service/frame/clock.ts';
import type { TestClient } from '#service/testing/test-client.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';
import { META_BUSINESS_ID } from './meta-assets.ts';

async function start() {
  const service = await startTestService();
  const owner = await service.signIn('owner');
  const channels = owner.calls<SupportChannelCalls>();

  /** Gives the query with which `returning` lands on the channels page. */
  async function travel(account: string, returning: TestClient = owner) {
    // The attempt is always started by the owner, whoever returns with it; that is how a test can
    // let a colleague bring back someone else's answer.
    const attempt =
      new URL((await channels('POST support/channels/meta/start')()).url).searchParams.get(
        'attempt',
      ) ?? '';
    const query = new URLSearchParams({ attempt, account });
    const answer = await returning.send(`${COMPANY}/support/channels/meta/callback?${query}`);
    // The Location is a path without a host, so it needs the service's origin as a base before it
    // can be parsed.
    return Object.fromEntries(
      new URL(answer.headers.get('Location') ?? '', service.origin).searchParams,
    );
  }

  return { service, channels, travel };
}

test('a grant is for the member who set out, and not for long', async () => {
  const { service, channels, travel } = await start();
  const colleague = await service.signIn('admin');
  // An empty account stands for a member who declined.
  expect(await travel('')).toEqual({ meta: 'cancelled' });
  // The colleague may use the route, so the refusal comes from the attempt belonging to the owner
  // and not from missing rights.
  expect(await travel(META_BUSINESS_ID, colleague)).toEqual({
    meta: 'failed',
    code: 'OAUTH_STATE_INVALID',
  });

  const { meta: grantId = '' } = await travel(META_BUSINESS_ID);
  const expired = { code: 'META_GRANT_EXPIRED' };
  // The first number is connected in the sample setup, the second is still free.
  expect((await channels('GET support/channels/meta/grants/:id')(grantId)).whatsapp).toMatchObject([
    { connected: true },
    { connected: false },
  ]);
  // Someone else's grant answers with the same code as an expired one, so the reply does not tell
  // which it was.
  await expect(
    colleague.calls<SupportChannelCalls>()('GET support/channels/meta/grants/:id')(grantId),
  ).rejects.toMatchObject(expired);
  // An hour is well past the 30 minutes a grant lasts.
  await service.clock.advance(HOUR_MS);
  await expect(channels('GET support/channels/meta/grants/:id')(grantId)).rejects.toMatchObject(
    expired,
  );
});

// Each row stops at a different check. The first account exists but is in use, the second is a
// messenger id asked for as WhatsApp, so no pair of type and id matches, and the third is found
// but may not be messaged from.
test.each([
  ['whatsapp', '109900000000142', 'CHANNEL_ALREADY_CONNECTED'],
  ['whatsapp', '112200000000002', 'META_ASSET_UNKNOWN'],
  ['messenger', '112200000000002', 'META_ASSET_INELIGIBLE'],
] as const)('the %s account %s is refused: %s', async (channelType, assetId, code) => {
  const { channels, travel } = await start();
  const { meta: grantId = '' } = await travel(META_BUSINESS_ID);
  const assets = [{ channelType, assetId, inboxId: null }];
  await expect(
    channels('POST support/channels/meta/select')({ grantId, assets }),
  ).rejects.toMatchObject({ code });
});

test('a disconnected mailbox gets its channel back; a website chat is not disconnected here', async () => {
  const { channels } = await start();
  const id = supportId('channel email');
  await channels('POST support/channels/:id/disconnect')(id);
  expect(await channels('POST support/channels/:id/test')(id)).toMatchObject({ ok: false });
  // The capitals and the leading space are deliberate: the address must still lead to the channel
  // that was disconnected, shown by the same `id` below.
  const again = { name: 'Care', address: ' Care@Sample.example', brand: '', inboxId: null };
  expect(await channels('POST support/channels/email')(again)).toMatchObject({
    id,
    status: 'connected',
  });
  await expect(
    channels('POST support/channels/:id/disconnect')(supportId('channel web')),
  ).rejects.toMatchObject({
    code: 'USE_WIDGET',
  });
});
