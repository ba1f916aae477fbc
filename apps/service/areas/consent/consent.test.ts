/*
 * Runs consent attempts against a test service with a clock it can move, and checks which answers
 * finish accepts.
 */
import { expect, test } from 'vitest';
import { MINUTE_MS } from '#service/frame/clock.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { defineConsent } from './consent.ts';

const shop = defineConsent<string>('shop');
const CEDAR = { id: 'cedar.shop.example', name: 'Cedar' };

test('an answer counts only in time, for its own kind and for an account that was offered', async () => {
  const service = await startTestService();
  const begin = () => {
    const path = shop.begin(service, 'orders', {
      provider: 'A shop',
      asks: ['Connect?', 'هل تريد الربط؟'],
      accounts: [CEDAR],
      answerPath: '/back',
    });
    // The same shape as the query that reaches answerPath, so finish can take it directly.
    return { path, attempt: path.split('attempt=')[1] ?? '', account: CEDAR.id };
  };
  const [good, forged, late] = [begin(), begin(), begin()];

  // A wrong kind is turned away without using up the attempt, which is why the next line can still
  // finish it.
  expect(defineConsent('drive').finish(service, good)).toBeUndefined();
  expect(shop.finish(service, good)).toEqual({ purpose: 'orders', account: CEDAR });
  // The question does not set takesOthers, so an address that was not offered counts as no choice
  // and only the purpose comes back.
  expect(shop.finish(service, { ...forged, account: 'a@b.example' })).toEqual({
    purpose: 'orders',
  });
  // Exactly the lifetime of an attempt. It holds only while the time is below expiresAt, so it is
  // over at this very moment.
  await service.clock.advance(10 * MINUTE_MS);
  expect((await service.visitor().send(late.path)).status).toBe(410);
  expect(shop.finish(service, late)).toBeUndefined();
});
