import { mkdtemp, readdir, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { type ServerOptions, startServer } from './server.ts';
import { TestClient } from './testing/test-client.ts';

const OWNER = { email: 'owner@sample.example', password: 'first password' };

async function temporaryDirectory(): Promise<string> {
  const directory = await mkdtemp(join(tmpdir(), 'velkari-service-'));
  onTestFinished(() => rm(directory, { recursive: true }));
  return directory;
}

async function start(dataDirectory: string, options: Partial<ServerOptions> = {}) {
  const server = await startServer({
    port: 0,
    dataDirectory,
    samplePassword: OWNER.password,
    serveWeb: (_request, response) => response.end('the page'),
    ...options,
  });
  onTestFinished(server.close);
  return { ...server, browser: new TestClient({ origin: server.origin, fetch }) };
}

test('sessions and changes outlast a restart, and the data file holds no secret', async () => {
  const directory = await temporaryDirectory();
  const first = await start(directory);
  await first.browser.post('product/auth/login', OWNER);
  await first.browser.loadSession();
  await first.browser.put('product/me/profile', { name: 'ليلى حداد' });
  await first.close();

  const cookie = first.browser.headers.get('Cookie') ?? '';
  for (const file of await readdir(directory)) {
    const stored = await readFile(join(directory, file), 'latin1');
    expect(stored).not.toContain(OWNER.password);
    expect(stored).not.toContain(cookie.split('=')[1]);
  }

  const { browser } = await start(directory, { samplePassword: 'second password' });
  browser.headers.set('Cookie', cookie);
  expect(await browser.get('product/me')).toMatchObject({ user: { name: 'ليلى حداد' } });
  await expect(browser.post('product/auth/login', OWNER)).rejects.toMatchObject({ status: 401 });
  await browser.post('product/auth/login', { ...OWNER, password: 'second password' });
});

test('only its own paths reach the service, and an oversized body is still answered', async () => {
  const { browser } = await start(await temporaryDirectory());
  expect(await (await browser.send('/apiary')).text()).toBe('the page');
  await expect(browser.get('/api/v2/anything')).rejects.toMatchObject({ code: 'NOT_FOUND' });
  const oversized = browser.post('product/auth/login', { email: 'x'.repeat(5_000_000) });
  await expect(oversized).rejects.toMatchObject({ status: 413 });
});

test('a taken port is reported as such', async () => {
  const directory = await temporaryDirectory();
  const port = Number(new URL((await start(directory)).origin).port);
  await expect(start(directory, { port })).rejects.toMatchObject({ code: 'EADDRINUSE' });
});
