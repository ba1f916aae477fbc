/*
 * Checks what survives a restart: one test damages a stored file and expects only its own content
 * to be lost, the other follows the last route through sign-in and sign-out. whatIsKept() asks one
 * question for each of the three files.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { ME, signIn, startWithService } from '#desktop/testing/shell-with-service.ts';
import type { TestShell } from '#desktop/testing/test-shell.ts';

const PICTURE = '/textures/oak.jpg';

async function whatIsKept(shell: TestShell) {
  const settings = await shell.call('settings');
  return {
    settings: JSON.stringify(settings).includes('"beta"'),
    session: (await shell.fetch(ME)).ok,
    cache: (await shell.fetch(PICTURE)).ok,
  };
}

const FILES = [
  { file: 'desktop-state.json', loses: 'settings', line: 'stored state unreadable' },
  { file: 'session.bin', loses: 'session', line: 'stored session unreadable' },
  { file: 'asset-cache/index.json', loses: 'cache', line: 'index unreadable' },
];

// Three files times two contents make six tests. The first content is no JSON at all, the second
// is valid JSON of the wrong shape.
test.each(FILES.flatMap((row) => ['{"cut', '[]'].map((content) => ({ ...row, content }))))(
  '$file holding $content costs a log line and the $loses, nothing else',
  async ({ file, content, loses, line }) => {
    const { shell, service, wire, restart } = await startWithService();
    await signIn(shell);
    await shell.call('setSettings', { updateChannel: 'beta' });
    wire.network = () => new Response('oak', { headers: { 'cache-control': 'max-age=600' } });
    await shell.fetch(PICTURE);
    // Quitting comes first, as the cache is flushed then and would overwrite the damaged file.
    shell.app.quit();

    writeFileSync(join(shell.folder, file), content);
    // The network no longer serves the picture, so it can only come from the cache.
    wire.network = service.fetch;
    const again = await restart();
    const all = { settings: true, session: true, cache: true };
    expect(await whatIsKept(again)).toEqual({ ...all, [loses]: false });
    expect(again.log()).toContain(line);
  },
);

test('the last office is remembered, and opened again, only for who was signed in', async () => {
  const { shell, restart } = await startWithService();
  // Sent before anyone is signed in, so it must not be remembered.
  await shell.call('route', '/strangers');
  await signIn(shell);
  expect(await shell.call('ready')).toEqual({ path: null });
  // Only the first route is kept. The blank, the API path, null and the 513 characters of the last
  // one leave it as it is.
  for (const route of ['/sample/hq', '/with blank', '/api/v1', null, `/${'x'.repeat(512)}`]) {
    await shell.call('route', route);
  }

  const again = await restart();
  expect(await again.call('ready')).toEqual({ path: '/sample/hq' });
  await again.call('signOut');
  await signIn(again, 'admin');
  expect(await again.call('ready')).toEqual({ path: null });
});
