/*
 * Checks how the desktop session renews, stores and drops its tokens, seen from outside through
 * page calls, bridge calls and the vault file. Most tests sign in against the test service and
 * then move a clock or swap the network to reach the state they need. `timesCalled` counts the
 * requests to a path, and `restart` shows what was stored. The last table tests the parsing of the
 * session header alone.
 */
import { existsSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { ME, signIn, startWithService } from '#desktop/testing/shell-with-service.ts';
import { testCipher } from '#desktop/testing/test-cipher.ts';
import { offline, type TestShell } from '#desktop/testing/test-shell.ts';
import { LOGOUT_PATH } from './session.ts';
import { parseSessionHeader, TOKEN_PATH } from './tokens.ts';

const ACCESS_LIFETIME_MS = 15 * 60_000;

const vaultOf = ({ folder }: TestShell) => join(folder, 'session.bin');
const isTokenCall = (request: Request) => request.url.endsWith(TOKEN_PATH);

async function signedIn() {
  const world = await startWithService();
  await signIn(world.shell);
  return world;
}

test('a token is renewed a minute before its end, once for all calls that wait', async () => {
  const { shell, timesCalled } = await signedIn();
  // This leaves 61 seconds of the 15 minutes, just outside the margin. One second more leaves 60,
  // and the next call must renew.
  vi.advanceTimersByTime(ACCESS_LIFETIME_MS - 61_000);
  await shell.fetch(ME);
  expect(timesCalled(TOKEN_PATH)).toBe(0);
  vi.advanceTimersByTime(1000);
  const answers = await Promise.all(Array.from({ length: 12 }, () => shell.fetch(ME)));
  expect(answers.every(({ ok }) => ok)).toBe(true);
  expect(timesCalled(TOKEN_PATH)).toBe(1);
});

test('calls that the service refuses share one renewal, also one whose refusal comes late', async () => {
  const { shell, service, wire, timesCalled } = await signedIn();
  // The service's clock is moved here, so that the service itself refuses the token.
  await service.clock.advance(ACCESS_LIFETIME_MS);
  wire.network = async (request) => {
    const answer = await service.fetch(request);
    // Holds the late refusal back until the other two calls have renewed the token and finished.
    // `early` is assigned further down, but the await above ensures that this happens before it is
    // read.
    if (request.url.endsWith('?late')) await early;
    return answer;
  };
  const late = shell.fetch(`${ME}?late`);
  const early = Promise.all([shell.fetch(ME), shell.fetch(ME)]);
  expect([...(await early), await late].map(({ status }) => status)).toEqual([200, 200, 200]);
  expect(timesCalled(TOKEN_PATH)).toBe(1);
});

// Of these answers only the refusal of the token ends the session. The others say nothing about
// the token, so the session and its vault stay for a later try.
test.each([
  { when: 'the network is down', answer: offline, stays: true },
  { when: 'the service is ill', answer: () => new Response('', { status: 500 }), stays: true },
  { when: 'the answer is no JSON', answer: () => new Response('<html>'), stays: true },
  { when: 'the token is refused', answer: () => new Response('', { status: 401 }), stays: false },
])('when $when at a renewal, the session stays: $stays', async ({ answer, stays }) => {
  const { shell, service, wire } = await signedIn();
  vi.advanceTimersByTime(ACCESS_LIFETIME_MS);
  wire.network = (request) => (isTokenCall(request) ? answer(request) : service.fetch(request));
  // The call itself fails in all four cases, since no fresh token could be had; the next one, with
  // the network restored, shows whether the session survived.
  expect((await shell.fetch(ME)).status).toBe(401);
  wire.network = service.fetch;
  expect((await shell.fetch(ME)).ok).toBe(stays);
  expect(existsSync(vaultOf(shell))).toBe(stays);
  expect(shell.heard('session').at(-1)?.state.signedIn).toBe(stays);
});

test.each([200, 401])(
  'a late answer %i to a renewal leaves a newer sign-in alone',
  async (status) => {
    const { shell, service, wire, restart } = await signedIn();
    vi.advanceTimersByTime(ACCESS_LIFETIME_MS);
    // The newer sign-in takes place inside the token call, so the answer to the renewal is sure to
    // come after it. With 200 it brings tokens of the former session, with 401 it would end the
    // session; neither may touch the new one.
    wire.network = async (request) => {
      if (!isTokenCall(request)) return service.fetch(request);
      // With a credential of its own, the sign-in does not wait for the renewal.
      await signIn(shell, 'admin', { authorization: 'none' });
      return status === 200 ? service.fetch(request) : new Response('', { status });
    };
    expect(await (await shell.fetch(ME)).text()).toContain('admin@sample.example');
    wire.network = service.fetch;
    // After a restart only the vault can tell who is signed in, so this shows that the stored
    // session is the newer one too.
    expect(await (await (await restart()).fetch(ME)).text()).toContain('admin@sample.example');
  },
);

test('the vault is for its owner and for the service that filled it', async () => {
  const { shell, restart } = await signedIn();
  // The mask removes the file type bits and leaves the permissions: read and write for the owner
  // alone.
  expect(statSync(vaultOf(shell)).mode & 0o777).toBe(0o600);
  const elsewhere = await restart({ target: { remote: 'https://other.example' } });
  expect(await elsewhere.call('session')).toEqual({ signedIn: false, expiresIn: null });
  // Back at the first service the session is there again, so the start for another one did not
  // delete the vault.
  expect(await (await restart()).call('session')).toEqual({ signedIn: true, expiresIn: null });
});

test('without the system’s encryption a session works and is not stored', async () => {
  const cipher = { ...testCipher, isAvailable: async () => false };
  const { shell } = await startWithService({ cipher });
  await signIn(shell);
  expect([(await shell.fetch(ME)).ok, existsSync(vaultOf(shell))]).toEqual([true, false]);
});

test('a sign-out during the encryption leaves no vault behind', async () => {
  // Signs out before the encrypted text is returned, which puts the sign-out between the start of
  // storing and the writing of the file.
  const encrypt = async (text: string) => {
    await shell.call('signOut');
    return testCipher.encrypt(text);
  };
  const { shell } = await startWithService({ cipher: { ...testCipher, encrypt } });
  await signIn(shell);
  expect(existsSync(vaultOf(shell))).toBe(false);
});

test.each([
  { way: 'the page', signOut: (shell: TestShell) => shell.fetch(LOGOUT_PATH, { method: 'POST' }) },
  { way: 'the bridge', signOut: (shell: TestShell) => shell.call('signOut') },
])('signing out through $way holds, even without a network', async ({ signOut }) => {
  const { shell, wire, timesCalled } = await signedIn();
  wire.network = offline;
  await signOut(shell);
  expect(await shell.call('session')).toMatchObject({ signedIn: false });
  // One call to the sign-out path shows that the service was tried, although the sign-out does not
  // depend on its answer.
  expect([timesCalled(LOGOUT_PATH), existsSync(vaultOf(shell))]).toEqual([1, false]);
});

/**
 * A lifetime of 86,400 seconds, one day, is the longest accepted: the table shows one second more
 * being refused.
 */
const issued = {
  accessToken: `abc_${'a'.repeat(43)}`,
  refreshToken: `abcd_${'r'.repeat(43)}`,
  expiresIn: 86_400,
};
/**
 * Node writes base64url without padding, so the padded case below has to add its `=` by hand.
 */
const header = (change: object) =>
  Buffer.from(JSON.stringify({ ...issued, ...change })).toString('base64url');

// A case without `parsed` expects null. The first one shows that an unknown field is left out of
// the result and does not make the header invalid.
test.each([
  { form: 'sound', text: header({ extra: 1 }), parsed: issued },
  { form: 'too long-lived', text: header({ expiresIn: 86_401 }) },
  { form: 'expired', text: header({ expiresIn: 0 }) },
  { form: 'timed by a text', text: header({ expiresIn: '60' }) },
  { form: 'mixed up', text: header({ accessToken: issued.refreshToken }) },
  { form: 'oversized', text: header({ extra: 'x'.repeat(700) }) },
  { form: 'padded', text: `${header({})}=` },
  { form: 'no JSON', text: 'abcd' },
])('a session header that is $form', ({ text, parsed = null }) => {
  expect(parseSessionHeader(text)).toEqual(parsed);
});
