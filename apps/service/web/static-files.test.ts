/*
 * Runs the static file handler behind a real HTTP server on a free loopback port, with temporary
 * folders for the built application and the public files. The tests share these folders and change
 * files in them between requests, to see how entity tags and caching follow the content.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { fingerprintOf } from './fingerprint.ts';
import { serveStaticFiles } from './static-files.ts';

const root = mkdtempSync(join(tmpdir(), 'velkari-'));
const folders = { built: join(root, 'built'), publicFiles: join(root, 'public') };
const server = createServer(serveStaticFiles(folders));
const get = (path: string, headers = {}) =>
  fetch(`http://127.0.0.1:${(server.address() as AddressInfo).port}${path}`, { headers });

beforeAll(async () => {
  for (const folder of Object.values(folders)) mkdirSync(folder);
  writeFileSync(join(folders.built, 'index.html'), 'the page');
  writeFileSync(join(folders.publicFiles, 'index.json'), '[]');
  // Lies beside the two served folders, so a path that climbs out of either would reach it.
  writeFileSync(join(root, 'secret.txt'), 'the database');
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
});

afterAll(() => {
  server.close();
  rmSync(root, { recursive: true });
});

// The slash in "..%2F" is encoded because fetch would resolve a plain "/../" before sending it.
// "%E0%A4%A" ends in an incomplete escape, which can't be decoded and gives 400.
test.each([
  ['/sample/hq?room=1', 200, 'the page'],
  ['/index.json', 200, '[]'],
  ['/characters/missing.glb', 404, ''],
  ['/..%2Fsecret.txt', 404, ''],
  ['/%E0%A4%A', 400, ''],
])('%s is answered with %i "%s"', async (path, status, body) => {
  const response = await get(path);
  expect([response.status, await response.text()]).toEqual([status, body]);
});

test('a file is sent again only when it has changed', async () => {
  const known = { 'if-none-match': (await get('/index.json')).headers.get('etag') };
  expect((await get('/index.json', known)).status).toBe(304);
  // The length grows from 2 to 8 bytes, so the tag differs even if both writes fall into the same
  // millisecond.
  writeFileSync(join(folders.publicFiles, 'index.json'), '["pack"]');
  expect(await (await get('/index.json', known)).json()).toEqual(['pack']);
});

test('a file is cached for good only under the fingerprint of what it holds', async () => {
  const file = join(folders.publicFiles, 'chair.glb');
  writeFileSync(file, 'a chair');
  const address = `/chair.glb?v=${await fingerprintOf(file)}`;
  const caching = async (path: string) => (await get(path)).headers.get('cache-control');
  expect(await caching(address)).toContain('immutable');
  expect(await caching('/chair.glb')).toBe('public, max-age=300');
  writeFileSync(file, 'a better chair');
  // The address still carries the old fingerprint, which no longer matches the file, so the
  // lasting cache is withdrawn.
  expect(await caching(address)).toBe('public, max-age=300');
});
