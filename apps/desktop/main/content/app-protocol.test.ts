/*
 * Serves a small folder of shipped files and a fake network through the app protocol, then judges
 * by the body which source answered. A second test looks at the headers that go with each source.
 */
import { expect, test } from 'vitest';
import { folderWith, REMOTE, startShell } from '#desktop/testing/test-shell.ts';

async function startServing() {
  const folder = folderWith({
    'renderer/index.html': 'page',
    'renderer/bundle/main-Ab3_d-9Z.js': 'script',
    'renderer/brand/logo.png': 'shipped logo',
    'secret.txt': 'secret',
  });
  // A forwarded request carries the client header and a cache download does not, so the body says
  // which way the request went.
  const network = ({ url, headers }: Request) =>
    new Response(
      `${headers.has('x-velkari-client') ? 'proxy' : 'cache'} ${url.replace(REMOTE, '')}`,
    );
  return startShell({ folder, network, target: { connect: [REMOTE, 'wss://*.rooms.example'] } });
}

// The rows pin down the order of the checks. "/apiary" is a page, because the API pattern needs a
// slash or the end after "api". "/worlds/hq" has no file ending, yet goes to the cache, which is
// tried before the page fallback. The dot in "?tab=a.b" does not count as an ending, since only
// the path is tested.
test.each([
  ['GET', '/', 'page'],
  ['GET', '/app/acme/work?tab=a.b', 'page'],
  ['GET', '/bundle/main-Ab3_d-9Z.js', 'script'],
  ['GET', '/brand/logo.png', 'shipped logo'],
  ['GET', '/worlds/hq.json?v=2', 'cache /worlds/hq.json?v=2'],
  ['GET', '/worlds/hq', 'cache /worlds/hq'],
  ['GET', '/api/v1/product/content/public/1', 'cache /api/v1/product/content/public/1'],
  ['POST', '/api/v1/product/content/public/1', 'proxy /api/v1/product/content/public/1'],
  ['GET', '/api', 'proxy /api'],
  ['GET', '/apiary', 'page'],
  ['POST', '/index.html', 'Method not allowed'],
  ['GET', '/missing.js', 'Not found'],
  ['GET', '.evil/index.html', 'Not found'],
  ['GET', '/..%2Fsecret.txt', 'Not found'],
  ['GET', '/bundle/%2e%2e%2f%2e%2e%2fsecret.txt', 'Not found'],
  ['GET', '/..%5Csecret.txt', 'Not found'],
  ['GET', '/index.html%00.txt', 'Not found'],
  ['GET', '/%E0.txt', 'Not found'],
])('%s %s is answered with "%s"', async (method, path, text) => {
  const answer = await (await startServing()).fetch(path, { method });
  expect(await answer.text()).toBe(text);
});

test('whatever can be opened as a page comes with a policy, and only hashed files last', async () => {
  const shell = await startServing();
  const headerOf = async (path: string, name: string) =>
    (await shell.fetch(path)).headers.get(name);
  for (const path of ['/sample/hq', '/index.html']) {
    expect(await headerOf(path, 'content-security-policy')).toContain(
      `connect-src 'self' blob: data: ${REMOTE} wss://service.example https://assets.example wss://*.rooms.example;`,
    );
    expect(await headerOf(path, 'cache-control')).toBe('no-cache');
  }
  // One path comes from the cache and one is forwarded; both must be barred from running as the
  // app's origin.
  for (const path of ['/textures/drawing.svg', '/api/v1/files/1']) {
    expect(await headerOf(path, 'content-security-policy')).toBe('sandbox');
    expect(await headerOf(path, 'x-content-type-options')).toBe('nosniff');
  }
  expect(await headerOf('/bundle/main-Ab3_d-9Z.js', 'cache-control')).toContain('immutable');
});
