/*
 * Drives Google sign-in and the hand-off to the browser through the shell's calls, and checks the
 * events, the log and the addresses that were opened. beginGoogle() starts an attempt and derives
 * the local callback address from the opened URL. consent() plays the browser's part at the
 * service and yields the address to return to. The tests fetch that address, or a spoilt variant
 * of it, and compare what follows.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { ME, signIn, startWithService } from '#desktop/testing/shell-with-service.ts';
import { offline, REMOTE, startShell, type TestShell } from '#desktop/testing/test-shell.ts';
import type { Service } from '#service/service.ts';

/**
 * Leaves out the first value of each event and joins the rest, so the order of the event's
 * properties matters: the values "failed" and "GOOGLE_FAILED" read "failed: GOOGLE_FAILED".
 */
const statuses = (shell: TestShell) =>
  shell.heard('google-sign-in').map((event) => Object.values(event).slice(1).join(': '));

async function beginGoogle(shell: TestShell, ...args: unknown[]) {
  await shell.call('googleSignIn', ...args);
  // Runs after a failed expectation too, so that no attempt stays open beyond its test.
  onTestFinished(async () => void (await shell.call('googleCancel')));
  const start = new URL(shell.system.opened.at(-1) ?? '');
  // Port and state differ from attempt to attempt, so both are read from the opened address.
  const origin = `http://127.0.0.1:${start.searchParams.get('port')}`;
  const callback = `${origin}/oauth/callback?state=${start.searchParams.get('state')}`;
  return { start, origin, callback };
}

/** Agrees on the consent page, and gives the address to which the browser is sent back. */
async function consent(service: Service, start: URL, email = 'owner@sample.example') {
  const follow = async (url: string | URL) =>
    (await service.fetch(new Request(url))).headers.get('location') ?? '';
  // The query of the first redirect identifies the attempt, and the service's callback needs it
  // back along with the chosen account.
  const attempt = (await follow(start)).split('?')[1];
  return follow(`${REMOTE}/api/v1/product/auth/google/callback?${attempt}&account=${email}`);
}

test('strangers at the port disturb no Google sign-in, and it leaves nothing in the log', async () => {
  const { shell, service } = await startWithService();
  const { start, origin, callback } = await beginGoogle(shell, 'anything', '/sample/hq');
  // Fetched only after the strangers have called, which shows that none of them used up the
  // attempt.
  const back = await consent(service, start);
  // In turn: a wrong path, a wrong method, a state one character too long, and a state of the
  // right length in characters but not in bytes, since 43 times "ä" makes 86 bytes in UTF-8.
  const strangers = await Promise.all([
    fetch(`${origin}/other`),
    fetch(callback, { method: 'POST' }),
    fetch(`${callback}x`),
    fetch(`${origin}/oauth/callback?state=${'ä'.repeat(43)}`),
  ]);
  expect(strangers.map(({ status }) => status)).toEqual([404, 404, 400, 400]);

  expect(await (await fetch(back)).text()).toContain('You are signed in.');
  expect(statuses(shell)).toEqual(['waiting', 'done']);
  expect(shell.window.sent.at(-1)).toEqual({ type: 'navigate', path: '/sample/hq' });
  expect((await shell.fetch(ME)).ok).toBe(true);
  // The first valid return closes the port, so the same address cannot be used again.
  await expect(fetch(back)).rejects.toThrow();
  for (const secret of new URL(back).searchParams.values())
    expect(shell.log()).not.toContain(secret);
});

test('who comes with an invitation ends as a member, on the company’s welcome page', async () => {
  const { shell, service } = await startWithService();
  const email = 'karim.mansour@sample.example';
  const outbox = await service.fetch(new Request(`${REMOTE}/local/outbox.json?to=${email}`));
  const token = (await outbox.json()).items[0].link.split('invitation=')[1];
  const invitation = { organizationId: service.organizationId, token };
  const { start } = await beginGoogle(shell, 'sign-in', null, invitation);
  await fetch(await consent(service, start, email));
  expect(shell.heard('navigate')).toEqual([{ type: 'navigate', path: '/app/sample/welcome' }]);
  expect(await (await shell.fetch(ME)).text()).toContain(service.organizationId);
});

// The first row shows that a foreign error text is cut from 70 to 64 characters. The others differ
// by one character: a code of 42 fails by its form, one of 43 fails later because the service
// never issued it.
test.each([
  [`&error=${'E'.repeat(70)}`, 'E'.repeat(64)],
  [`&code=${'c'.repeat(42)}`, 'GOOGLE_FAILED'],
  [`&code=${'c'.repeat(43)}`, 'GOOGLE_EXCHANGE_FAILED'],
])('a return with %s fails as %s', async (query, message) => {
  const { shell } = await startWithService();
  const { callback } = await beginGoogle(shell, 'sign-in', null);
  expect(await (await fetch(callback + query)).text()).toContain('Sign-in did not finish.');
  expect(statuses(shell)).toEqual(['waiting', `failed: ${message}`]);
});

test('a new attempt ends the old one silently, and itself after ten minutes', async () => {
  const shell = await startShell();
  const first = await beginGoogle(shell, 'sign-up', '//evil.example');
  const second = await beginGoogle(shell, 'sign-in', null, { organizationId: 'o', token: 't' });
  // The pattern is anchored at both ends, so it also shows that the route given above is not sent
  // along.
  expect(first.start.search).toMatch(/^\?intent=signup&code_challenge=.{43}&state=.{43}&port=\d+$/);
  expect(second.start.search).toMatch(/^\?intent=invitation&.*&organizationId=o&token=t$/);
  await expect(fetch(first.callback)).rejects.toThrow();
  vi.advanceTimersByTime(10 * 60_000);
  await expect(fetch(second.callback)).rejects.toThrow();
  // The replaced attempt adds no status of its own; only the second one reports its timeout.
  expect(statuses(shell)).toEqual(['waiting', 'waiting', 'cancelled: timeout']);
});

test('a service on plain HTTP is not opened unasked, even by a test build', async () => {
  const shell = await startShell({ target: { kind: 'test', remote: 'http://localhost:4600' } });
  await shell.call('googleSignIn', 'sign-in', null);
  expect(statuses(shell)).toEqual([
    'cancelled: browser unavailable',
    'failed: BROWSER_UNAVAILABLE',
  ]);
});

const handOffTo = (url: unknown) => () => Response.json({ url });

// The second address begins with the service's own, so a mere comparison of prefixes would let it
// through. Where no usable address comes back, the plain route is opened, and a refused route
// becomes "/".
test.each([
  {
    when: 'all is well',
    answer: handOffTo(`${REMOTE}/continue#code=c`),
    opens: '/continue#code=c',
  },
  { when: 'it names another site', answer: handOffTo(`${REMOTE}.evil.example/`), opens: '/files' },
  { when: 'it names no text', answer: handOffTo(7), opens: '/files' },
  { when: 'the network is down', answer: offline, opens: '/files' },
  { when: 'the route is refused', answer: offline, route: '//evil.example', opens: '/' },
])('a hand-off opens $opens when $when', async ({ answer, route = '/files', opens }) => {
  const { shell, wire } = await startWithService();
  await signIn(shell);
  // Replaced only now, because signing in needs the real service.
  wire.network = answer;
  expect(await shell.call('openInBrowser', route)).toBe(true);
  expect(shell.system.opened).toEqual([REMOTE + opens]);
});
