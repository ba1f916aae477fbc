/*
 * Checks how calls of the page are forwarded to the service, by sending them through a started
 * shell whose network a test can replace. The cases cover the headers that pass in each direction,
 * the calls that are sent again after a refusal, the rewriting of redirects, and what the page and
 * the log get when no answer comes. The last table tests the device label alone.
 */
import { expect, test } from 'vitest';
import { signIn, startWithService } from '#desktop/testing/shell-with-service.ts';
import { REMOTE, startShell } from '#desktop/testing/test-shell.ts';
import { deviceLabel } from './remote.ts';
import { TOKEN_PATH } from './tokens.ts';

/**
 * Equals the replay limit in request-body.ts, where a body of exactly this size is still held in
 * memory.
 */
const LIMIT = 8 * 1024 * 1024;

test('the page can neither send nor see credentials, nor pass for another client', async () => {
  const { shell, wire } = await startWithService();
  const signedIn = await signIn(shell);
  expect([signedIn.ok, signedIn.headers.has('x-velkari-desktop-session')]).toEqual([true, false]);

  // Echoes what it received, so that the answer shows which headers really left the process.
  wire.network = ({ url, headers }) =>
    Response.json(
      { url, headers: Object.fromEntries(headers) },
      { headers: { 'set-cookie': 'a=b', 'content-encoding': 'gzip', 'content-length': '9' } },
    );
  const headers = { cookie: 'a=b', origin: 'x', referer: 'x', 'x-velkari-client': 'web', own: '1' };
  const answer = await shell.fetch('/api/v1/echo?q=1', { headers });
  expect([...answer.headers.keys()]).toEqual([
    'content-security-policy',
    'content-type',
    'x-content-type-options',
  ]);
  expect(await answer.json()).toEqual({
    url: `${REMOTE}/api/v1/echo?q=1`,
    headers: {
      own: '1',
      authorization: expect.stringMatching(/^Bearer vkd_/),
      'x-velkari-client': 'desktop',
      'x-velkari-desktop-version': '1.4.0',
      'x-velkari-device': 'Velkari for Linux · desk',
    },
  });
});

// One byte above the limit turns the body into a stream, which can be read only once, so that call
// is not repeated. A guest's credential is not ours to renew.
test.each([
  { call: 'a GET', init: {}, sizes: [0, 0] },
  {
    call: 'a POST of 8 MiB',
    init: { method: 'POST', body: Buffer.alloc(LIMIT) },
    sizes: [LIMIT, LIMIT],
  },
  {
    call: 'a larger one',
    init: { method: 'POST', body: Buffer.alloc(LIMIT + 1) },
    sizes: [LIMIT + 1],
  },
  { call: 'a DELETE without a body', init: { method: 'DELETE' }, sizes: [0] },
  { call: 'a guest’s call', init: { headers: { authorization: 'Bearer guest' } }, sizes: [0] },
])('$call that meets 401 is sent with $sizes bytes', async ({ init, sizes }) => {
  const { shell, service, wire, timesCalled } = await startWithService();
  await signIn(shell);
  const received: number[] = [];
  wire.network = async (request) => {
    // Token calls still reach the test service, so that a renewal can succeed, and they are not
    // recorded in `received`.
    if (request.url.endsWith(TOKEN_PATH)) return service.fetch(request);
    received.push((await request.arrayBuffer()).byteLength);
    return new Response('', { status: 401 });
  };
  expect((await shell.fetch('/api/v1/strict', init)).status).toBe(401);
  // Each second sending must come with exactly one token call: two sizes mean one renewal, one
  // size means none.
  expect([received, timesCalled(TOKEN_PATH)]).toEqual([sizes, sizes.length - 1]);
});

// Locations are resolved against the called address, so `next` becomes a neighbour of
// `/api/v1/moved`. One that cannot be parsed is removed and reads as null.
test.each([
  [`${REMOTE}/files/1?a=b#c`, '/files/1?a=b#c'],
  [`${REMOTE}//evil.example/1`, '/.//evil.example/1'],
  ['next', '/api/v1/next'],
  ['https://files.example/1', 'https://files.example/1'],
  ['https://[', null],
])('a redirect to %s reaches the page as %s', async (location, seen) => {
  const network = () => new Response(null, { status: 302, headers: { location } });
  const answer = await (await startShell({ network })).fetch('/api/v1/moved');
  expect(answer.headers.get('location')).toBe(seen);
});

test('without a network the page gets an error that it knows, and the log no query', async () => {
  const shell = await startShell();
  const answer = await shell.fetch('/api/v1/search?q=private');
  expect(answer.status).toBe(503);
  expect(await answer.json()).toMatchObject({ error: { code: 'NETWORK_UNAVAILABLE' } });
  expect(shell.log()).toContain('"path":"/api/v1/search"');
});

test('a call that the page has given up is not logged as a lost network', async () => {
  const shell = await startShell();
  await shell.fetch('/api/v1/search', { signal: AbortSignal.abort() });
  expect(shell.log()).not.toContain('API unreachable');
});

// The apostrophe and the line break fall out, ë stays because it fits in Latin-1, and Arabic
// letters become their percent-encoded UTF-8 bytes. When nothing is left of the name, the
// separator goes too.
test.each([
  ['darwin', 'Zoë’s\r\nMac', 'Velkari for macOS · ZoësMac'],
  ['win32', 'جهاز', 'Velkari for Windows · %D8%AC%D9%87%D8%A7%D8%B2'],
  ['freebsd', '!', 'Velkari for Linux'],
])('a %s machine called %j is labelled %s', (platform, hostName, label) => {
  expect(new Headers({ label: deviceLabel({ platform, hostName }) }).get('label')).toBe(label);
});
