/*
 * Checks how the polling hook stops and which delivery it prefers, with timeouts under the test's
 * control and the API's request function mocked.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import type { Delivery, MemberInvitation } from '#contracts/people/members.ts';
import { productApi } from '#core/service/product-api.ts';
import { useInviteDeliveryPolling } from './use-invite-delivery-polling.ts';

const invitationWith = (delivery: Delivery): MemberInvitation => ({
  id: 'i',
  membershipId: 'm',
  status: 'pending',
  expiresAt: '',
  delivery,
});
/**
 * Starts in flight, which makes the hook poll. Its stamp is the oldest of the three used here.
 */
const QUEUED = invitationWith({ status: 'queued', updatedAt: '10:00' });

async function follow(answer: () => Promise<unknown>) {
  // Only the two timeout functions are faked, so everything else that depends on time runs as
  // usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const loads = vi.spyOn(productApi.http, 'request').mockImplementation(answer);
  const { result, act } = await renderHook(() => useInviteDeliveryPolling('org', [QUEUED]));
  // The async advance lets promises settle between timers. That matters because each load sets the
  // next timeout only after its answer.
  const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
  return { loads, result, wait };
}

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('an e-mail that never arrives is asked after 24 times, failures included', async () => {
  const { loads, wait } = await follow(() => Promise.reject(new Error('offline')));
  // 24 loads at 2,500 ms apart take 60,000 ms, so 200,000 would leave room for many more if there
  // were no limit.
  await wait(200_000);
  expect(loads).toHaveBeenCalledTimes(24);
});

test('asking ends with the delivery, and a newer list wins over what was polled', async () => {
  const invitations = [invitationWith({ status: 'delivered', updatedAt: '10:01' })];
  const { loads, result, wait } = await follow(async () => ({ invitations }));
  await wait(2500);
  // The first wait reaches one load, which reports the delivery. These 10 seconds would fit four
  // more.
  await wait(10_000);
  expect(loads).toHaveBeenCalledTimes(1);
  expect(result.current.current(QUEUED)?.status).toBe('delivered');
  // 10:02 is later than the polled 10:01, so the invitation's own delivery has to win.
  const resent = invitationWith({ status: 'queued', updatedAt: '10:02' });
  expect(result.current.current(resent)?.status).toBe('queued');
});
