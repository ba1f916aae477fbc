/*
 * Runs the pairing calls against a test service, with one client as the headset and another as the
 * employee who approves. startPairing builds both and hands out poll and decide, so the pairing
 * tests are sequences of those steps with checks between them. They cover an answer lost on the
 * way, signing out, and the three ends that open no session; a separate table covers reading a
 * typed code. Order matters, since polling an approved pairing is what signs the headset in.
 */
import { expect, test } from 'vitest';
import type { HeadsetCalls } from '#contracts/accounts/headset-calls.ts';
import { normalizePairingCode, type PairedHeadset } from '#contracts/accounts/headsets.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { TestClient } from '#service/testing/test-client.ts';
import { startTestService } from '#service/testing/test-service.ts';

const calls = (browser: TestClient) => browser.calls<HeadsetCalls>('product/');

async function startPairing() {
  const service = await startTestService();
  const headset = service.visitor();
  headset.headers.set('User-Agent', 'Mozilla/5.0 (X11; Linux x86_64; Quest 3) AppleWebKit/537.36');
  const member = await service.signIn('employee');
  const [wearer, approver] = [calls(headset), calls(member)];
  const { deviceCode, userCode, ...rest } = await wearer('POST xr/pairing')();
  const poll = async () => (await wearer('POST xr/pairing/poll')({ deviceCode })).status;
  const decide = (approve: boolean) => approver('POST xr/pairing/decide')({ userCode, approve });
  return { service, headset, member, wearer, approver, deviceCode, userCode, rest, poll, decide };
}

// BCDA-2345 and BCDF-2340 have the right length and fail on the A and the 0; the last two have
// seven and nine signs.
test.each([
  { typed: 'bcdf 2345', code: 'BCDF-2345' },
  { typed: ' BCDF-2345 ', code: 'BCDF-2345' },
  { typed: 'bcdf2345', code: 'BCDF-2345' },
  { typed: 'BCDA-2345', code: '' },
  { typed: 'BCDF-2340', code: '' },
  { typed: 'BCDF-234', code: '' },
  { typed: 'BCDF-23456', code: '' },
])('"$typed" is read as "$code"', ({ typed, code }) => {
  expect(normalizePairingCode(typed)).toBe(code);
});

test('an approved headset is signed in as the member, even when an answer is lost', async () => {
  const { headset, approver, userCode, rest, poll, decide } = await startPairing();
  expect(rest.verifyUrl).toBe('http://localhost/xr/pair');
  expect(await poll()).toBe('pending');
  await expect(headset.get('product/me')).rejects.toMatchObject({ status: 401 });

  // Lower case and a space for the dash: the lookup has to normalise what is typed before it takes
  // the digest.
  const typed = userCode.toLowerCase().replace('-', ' ');
  expect(await approver('POST xr/pairing/lookup')({ userCode: typed })).toEqual({
    deviceLabel: 'Quest 3',
  });
  await decide(true);
  await expect(decide(false)).rejects.toMatchObject({ code: 'HEADSET_CODE_INVALID' });

  expect(await poll()).toBe('approved');
  // Overwriting the cookie plays the lost answer: the next poll ends the first session and opens
  // another, and the one after finds its own cookie valid and changes nothing.
  headset.setCookie('velkari_session', 'lost');
  expect(await poll()).toBe('approved');
  expect(await poll()).toBe('approved');
  expect(await headset.get('product/me')).toMatchObject({ user: { name: 'Yusuf Karim' } });
  // Two would mean that the session of the lost answer was still open.
  expect(await approver('GET xr/devices')()).toHaveLength(1);
});

test('signing a headset out ends its session at once, and its code opens no other', async () => {
  const { service, headset, member, approver, poll, decide } = await startPairing();
  await decide(true);
  await poll();
  await headset.loadSession();
  const shown = await headset.get<PairedHeadset[]>('product/xr/devices');
  expect(shown).toMatchObject([{ deviceLabel: 'Quest 3', current: true }]);
  const [device] = await approver('GET xr/devices')();
  expect(device).toMatchObject({ current: false });

  const path = `product/xr/devices/${device?.sessionId}`;
  const colleague = await service.signIn('owner');
  expect(await colleague.get('product/xr/devices')).toEqual([]);
  await expect(colleague.delete(path)).rejects.toMatchObject({ status: 403 });
  await member.delete(path);
  // The second call finds the session gone and must still succeed.
  await member.delete(path);
  await expect(headset.get('product/me')).rejects.toMatchObject({ status: 401 });
  // The stored status is still approved; isUsed without a session turns the answer into cancelled.
  expect(await poll()).toBe('cancelled');
  await expect(headset.get('product/me')).rejects.toMatchObject({ status: 401 });
});

test.each(['denied', 'cancelled', 'expired'] as const)(
  'a code that is %s stays so',
  async (end) => {
    const { service, headset, wearer, deviceCode, poll, decide } = await startPairing();
    // Ten minutes is exactly the lifetime: a pending pairing whose expiresAt equals now already
    // counts as over.
    if (end === 'denied') await decide(false);
    else if (end === 'cancelled') await wearer('POST xr/pairing/cancel')({ deviceCode });
    else await service.clock.advance(10 * MINUTE_MS);
    expect(await poll()).toBe(end);
    await expect(decide(true)).rejects.toMatchObject({ code: 'HEADSET_CODE_INVALID' });
    expect(await poll()).toBe(end);
    await expect(headset.get('product/me')).rejects.toMatchObject({ status: 401 });
  },
);
