/*
 * Runs the page server and the instance lock for real, over a local port and a socket in a fresh
 * folder, and checks whom each lets in or turns away.
 */
import { writeFileSync } from 'node:fs';
import { get } from 'node:http';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { folderWith } from '#desktop/testing/test-shell.ts';
import { LOCAL_HOST } from './addresses.ts';
import { claimInstance } from './instance-lock.ts';
import { startPageServer } from './page-server.ts';

test.each([
  { who: 'the window', host: LOCAL_HOST, hasPass: true, status: 200 },
  { who: 'another program', host: LOCAL_HOST, hasPass: false, status: 403 },
  { who: 'a site that has rebound its name', host: 'evil.example', hasPass: true, status: 403 },
])('the page’s port answers $who with $status', async ({ host, hasPass, status }) => {
  const { port, pass, close } = await startPageServer(async () => new Response('private'));
  onTestFinished(close);
  const headers = { host, cookie: `${pass.name}=${hasPass ? pass.value : 'guess'}` };
  const answered = new Promise((resolve) => {
    get({ host: '127.0.0.1', port, headers }, (answer) => resolve(answer.resume().statusCode));
  });
  expect(await answered).toBe(status);
});

test('a start takes over from one that was killed, and hears of the starts after it', async () => {
  const folder = folderWith();
  // A plain file under the socket's name refuses connections like a dead socket, so the claim must
  // remove it before listening.
  writeFileSync(join(folder, 'instance.sock'), '');
  const heard: string[][] = [];
  const claim = (...args: string[]) => claimInstance(folder, args, (later) => heard.push(later));
  const first = await claim('first');
  onTestFinished(() => void first?.close());
  expect(await Promise.all([claim('a', 'b c'), claim('d')])).toEqual([null, null]);
  // A later start returns once its arguments are written, perhaps before they are read, and two
  // starts may arrive in either order.
  await expect.poll(() => heard.toSorted()).toEqual([['a', 'b c'], ['d']]);
});
