/*
 * Runs servers on free local ports over temporary directories and checks them from outside: what
 * outlasts a restart, who may open the data, which hosts and paths are answered, and which content
 * security policy comes with a page. `start` gives each server a browser-like client and closes
 * the server when the test is finished. Tests about a restart close the first server themselves,
 * because the data directory stays locked until then.
 */
import { readdir, readFile } from 'node:fs/promises';
import { get, type IncomingMessage } from 'node:http';
import { join } from 'node:path';
import { Readable } from 'node:stream';
import { expect, onTestFinished, test } from 'vitest';
import { outboxIn } from './areas/outbox/outbox.ts';
import { type ServerOptions, startServer } from './server.ts';
import { DataInUse } from './store/data-lock.ts';
import { temporaryDirectory } from './testing/data-directory.ts';
import { TestClient } from './testing/test-client.ts';
import { startTestService } from './testing/test-service.ts';

const OWNER = { email: 'owner@sample.example', password: 'first password' };
const INVITED = 'karim.mansour@sample.example';

/**
 * The given options are spread last, so a test can replace any default, such as the password or
 * the port.
 */
async function start(dataDirectory: string, options: Partial<ServerOptions> = {}) {
  const server = await startServer({
    port: 0,
    dataDirectory,
    samplePassword: OWNER.password,
    // Any request that is not the service's gets this text, which lets a test tell who has
    // answered.
    serveWeb: (_request, response) => response.end('the page'),
    ...options,
  });
  onTestFinished(server.close);
  return { ...server, browser: new TestClient({ origin: server.origin, fetch }) };
}

test('sessions and changes outlast a restart, and the data file holds no secret', async () => {
  const directory = temporaryDirectory();
  const first = await start(directory);
  await first.browser.post('product/auth/login', OWNER);
  await first.browser.loadSession();
  await first.browser.put('product/me/profile', { name: 'ليلى حداد' });
  await first.close();

  const cookie = first.browser.headers.get('Cookie') ?? '';
  // The pattern also takes in companion files that SQLite may keep beside the main one. Reading as
  // latin1 turns every byte into one character, so binary content can be searched as text.
  for (const file of (await readdir(directory)).filter((name) => name.includes('.sqlite'))) {
    const stored = await readFile(join(directory, file), 'latin1');
    expect(stored).not.toContain(OWNER.password);
    // Only the cookie's value is looked for, since its name alone would prove nothing.
    expect(stored).not.toContain(cookie.split('=')[1]);
  }

  // The new setting reaches the owner, who has chosen no password of their own. The old cookie
  // still has to work, while a login with the first password now gets 401.
  const { browser } = await start(directory, { samplePassword: 'second password' });
  browser.headers.set('Cookie', cookie);
  expect(await browser.get('product/me')).toMatchObject({ user: { name: 'ليلى حداد' } });
  await expect(browser.post('product/auth/login', OWNER)).rejects.toMatchObject({ status: 401 });
  await browser.post('product/auth/login', { ...OWNER, password: 'second password' });
});

test('the sample invitation is in the outbox at every start, until it is answered', async () => {
  const directory = await temporaryDirectory();
  // This start only fills the directory, so the mail examined below comes from a start on existing
  // data.
  await (await start(directory)).close();
  const second = await start(directory);
  const [mail, ...others] = outboxIn(second.service).filter(({ to }) => to === INVITED);
  // One mail in all, not one for each start.
  expect(others).toEqual([]);
  // The link carries its values after the #, written like a query string.
  const link = new URLSearchParams(mail?.link?.split('#')[1]);
  await second.browser.post('product/auth/accept-invitation', {
    organizationId: link.get('organization'),
    token: link.get('invitation'),
    email: INVITED,
    password: 'a password of his own',
  });
  await second.close();
  expect(outboxIn((await start(directory)).service).map(({ to }) => to)).not.toContain(INVITED);
});

test('a second service leaves the data of a running one alone', async () => {
  const directory = temporaryDirectory();
  const { service } = await start(directory);
  // Received but not yet passed to `keep`, so these bytes belong to an upload that is still under
  // way when the second start is refused.
  const upload = await service.bytes.receive(Readable.from([Buffer.from('under way')]));
  await expect(start(directory)).rejects.toThrow(DataInUse);
  expect(String(service.bytes.read(upload))).toBe('under way');
});

test('only its own paths reach the service, and an oversized body is still answered', async () => {
  const { browser } = await start(temporaryDirectory());
  // This path begins with the letters of /api without being one of the service's, so comparing
  // bare prefixes would send it the wrong way.
  expect(await (await browser.send('/apiary')).text()).toBe('the page');
  await expect(browser.get('/api/v2/anything')).rejects.toMatchObject({ code: 'NOT_FOUND' });
  // The client has to receive a proper 413 answer rather than a broken connection.
  const oversized = browser.post('product/auth/login', { email: 'x'.repeat(5_000_000) });
  await expect(oversized).rejects.toMatchObject({ status: 413 });
});

test('a foreign name pointed at this machine gets nothing, on either port', async () => {
  const { origin, service } = await start(temporaryDirectory());
  // `get` sends the host header as given, so the address that is called and the name that is
  // claimed can differ.
  const statusOf = async (url: string, host: string) => {
    const answer = await new Promise<IncomingMessage>((done) =>
      get(url, { headers: { host } }, done),
    );
    // The body is not needed; `resume` lets it drain so that the response can end.
    return answer.resume().statusCode;
  };
  // Letter case does not matter, and the port may be missing or differ from the real one.
  for (const host of ['LOCALHOST:1', '127.0.0.1', '[::1]:80', 'office.sample.example']) {
    expect(await statusOf(`${origin}/local/outbox.json`, host), host).toBe(200);
  }
  for (const url of [origin, `${origin}/local/outbox.json`, service.secondOrigin]) {
    // Two of these begin with localhost and are foreign all the same, so a check of the beginning
    // alone would not do.
    for (const host of ['evil.example', 'localhost.evil.example', 'localhost:1@evil.example']) {
      expect(await statusOf(url, host), `${url} as ${host}`).toBe(421);
    }
  }
});

test('the page runs only its own scripts, and only pages made for it can be framed', async () => {
  const { browser, service } = await start(temporaryDirectory());
  // Splitting the header gives whole directives, which can then be compared one by one.
  const policyOf = async (path: string) =>
    (await browser.send(path)).headers.get('content-security-policy')?.split('; ');
  expect(await policyOf('/app/sample')).toEqual(
    expect.arrayContaining([
      "script-src 'self' 'wasm-unsafe-eval'",
      `frame-src 'self' blob: ${service.secondOrigin}`,
      "frame-ancestors 'self'",
    ]),
  );
  // The exact comparison shows that a page of the service carries the framing rule and nothing
  // else.
  expect(await policyOf('/local/outbox')).toEqual(["frame-ancestors 'self'"]);
  expect(await policyOf('/preview/template-studio')).toContain(
    'frame-ancestors http://localhost:* http://127.0.0.1:*',
  );
});

test('a build with an advertising tag may load it, and the tag may report', async () => {
  // The path and query are there to show that only the tag's origin enters `script-src`.
  const advertisingTag = 'https://tags.ads.example/tag.js?v=1';
  const { browser } = await start(temporaryDirectory(), { advertisingTag });
  const policy = (await browser.send('/sign-up')).headers.get('content-security-policy');
  expect(policy).toContain("script-src 'self' 'wasm-unsafe-eval' https://tags.ads.example;");
  // The pattern cannot cross a semicolon, so https: must stand within `connect-src` itself.
  expect(policy).toMatch(/connect-src [^;]* https:;/);
});

test('the second origin has its own routes and none of the first', async () => {
  const { origin, secondOrigin, visitor } = await startTestService({
    name: 'widget',
    // The route is added to `secondSite` alone, so the first origin must answer 404 for the same
    // path. The last check turns this round with a path of the first origin.
    mount: ({ secondSite }) => void secondSite.get('/widget/:id', (c) => c.text(c.req.param('id'))),
  });
  expect(await (await visitor().send(`${secondOrigin}/widget/7`)).text()).toBe('7');
  expect((await visitor().send(`${origin}/widget/7`)).status).toBe(404);
  expect((await visitor().send(`${secondOrigin}/local/outbox`)).status).toBe(404);
});

test('a taken port is reported as such', async () => {
  const directory = temporaryDirectory();
  // The first server asked for port 0, so the number it really got is read from its origin. The
  // directory is in use as well, yet the port is what gets reported, because ports are taken
  // before the data is locked.
  const port = Number(new URL((await start(directory)).origin).port);
  await expect(start(directory, { port })).rejects.toMatchObject({ code: 'EADDRINUSE' });
});
