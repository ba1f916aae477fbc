/*
 * Runs the desktop shell against the local service's signed feed and checks what the page is told
 * and whether the app quits to install. serveFeed publishes a version and puts an HTTP server in
 * front of the service, where a Tamper can change or drop a file on its way to the updater. The
 * update tests start a shell on that server, wait for a state with reaches or outcomeOf, and send
 * the commands a page would send. The last tests call verifyManifest, updateErrorCode and
 * notesText directly, without a shell.
 */
import { generateKeyPairSync, sign } from 'node:crypto';
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { UpdateState } from '#contracts/desktop/desktop.ts';
import { signedMessage } from '#contracts/desktop/desktop-updates.ts';
import { verifyManifest } from '#desktop/runtime/updater/signed-feed.ts';
import { ME } from '#desktop/testing/shell-with-service.ts';
import {
  folderWith,
  type ShellOptions,
  startShell,
  type TestShell,
} from '#desktop/testing/test-shell.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { notesText, updateErrorCode } from './update-wording.ts';

const FEED = '/local/desktop/updates';

/** Changes a file of the feed on its way; null takes it away. */
type Tamper = (file: string, content: string) => string | null;

/** The real updater against the local service's signed feed. The running version is 1.4.0. */
async function serveFeed(version: string, tamper: Tamper = (_, content) => content) {
  const service = await startTestService();
  const switches = service.visitor();
  await switches.put(FEED, { version, notes: '<p>Faster <b>doors</b></p>' });
  const read = async (path: string) =>
    (await service.fetch(new Request(service.origin + path))).text();
  // The query is cut off before the tamper sees the path, so a test can match a file by its
  // ending, while the service still gets the full url. Null is answered with 404, but an empty
  // string stays a 200 with an empty body, so a missing manifest and an empty one differ on the
  // wire.
  const server = createServer(async ({ url = '' }, response) => {
    const content = tamper(url.split('?')[0] ?? '', await read(url));
    response.writeHead(content === null ? 404 : 200).end(content);
  });
  // Port 0 lets the system pick a free port, which address() can tell only once the server
  // listens; the feed address below depends on it.
  await once(server.listen(0, '127.0.0.1'), 'listening');
  onTestFinished(() => void server.close());
  const target = {
    kind: 'test',
    updateFeed: `http://127.0.0.1:${(server.address() as AddressInfo).port}${FEED}`,
    updatePublicKey: await read(`${FEED}/public-key.pem`),
  } as const;
  return {
    switches,
    // The settings are written to the state file before the shell starts, so they already hold for
    // its first check.
    start: (settings: object = {}) => {
      const folder = folderWith({ 'desktop-state.json': JSON.stringify({ settings }) });
      return startShell({ target, folder, network: service.fetch });
    },
  };
}

/** Without `expect.poll`, which would move the stopped clock. */
async function reaches(shell: TestShell, ...statuses: UpdateState['status'][]) {
  // Looks at the latest state alone and has no limit of its own: a status that never comes ends as
  // a test timeout. setImmediate gives the network a turn without needing the clock.
  for (;;) {
    const state = shell.heard('update').at(-1)?.state;
    if (state && statuses.includes(state.status)) return state;
    await new Promise(setImmediate);
  }
}

/**
 * 'available' is left out, so a test that has to stop there names it to reaches itself.
 */
const outcomeOf = (shell: TestShell) => reaches(shell, 'none', 'ready', 'error', 'disabled');

test('a newer version is downloaded, and installed only after the meeting', async () => {
  const shell = await (await serveFeed('1.5.0')).start();
  const ready = { status: 'ready', version: '1.5.0', notes: 'Faster doors', mandatory: false };
  expect(await outcomeOf(shell)).toEqual(ready);
  await shell.call('ready');

  // The order counts: the same command must first leave the app running during the meeting and
  // then quit it afterwards. The turn given by setImmediate lets a late quit show before hasQuit
  // is read.
  for (const inMeeting of [true, false]) {
    await shell.call('meeting', inMeeting);
    await shell.call('updateInstall');
    await new Promise(setImmediate);
    expect(shell.app.hasQuit).toBe(!inMeeting);
  }
  expect(shell.heard('quit-requested')).toEqual([]);
});

/**
 * change('.sig', () => null) gives a Tamper that takes away files ending in .sig and passes the
 * others on as they are.
 */
const change =
  (ending: string, edit: (content: string) => string | null): Tamper =>
  (file, content) =>
    file.endsWith(ending) ? edit(content) : content;

// The codes stand without their UPDATE_ prefix, which the test adds. The made-up signature is 88
// characters of valid base64 and decodes to 64 bytes, the length of an Ed25519 signature, so it
// has to fail by its value and not by its shape.
test.each([
  [
    'a changed manifest',
    change('.yml', (text) => text.replace('1.5.0', '1.5.1')),
    'SIGNATURE_INVALID',
  ],
  ['a made-up signature', change('.sig', () => `${'A'.repeat(86)}==`), 'SIGNATURE_INVALID'],
  ['no signature', change('.sig', () => null), 'SIGNATURE_INVALID'],
  ['a changed file', change('.bin', (text) => text.toUpperCase()), 'CHECKSUM_MISMATCH'],
  ['no manifest', change('.yml', () => null), 'FEED_UNAVAILABLE'],
  ['an empty manifest', change('.yml', () => ''), 'FEED_UNAVAILABLE'],
])('a feed with %s installs nothing', async (_, tamper, code) => {
  const shell = await (await serveFeed('1.5.0', tamper)).start();
  const failure = { status: 'error', message: `UPDATE_${code}`, retryable: true };
  expect(await outcomeOf(shell)).toEqual(failure);
  await shell.call('updateInstall');
  await new Promise(setImmediate);
  expect(shell.app.hasQuit).toBe(false);
});

test('a pre-release cannot be had on the stable channel, and comes once beta is chosen', async () => {
  const shell = await (await serveFeed('2.0.0-beta.1')).start();
  expect(await outcomeOf(shell)).toMatchObject({ status: 'none' });
  // Asking for the download outright must not get round the channel either, so the state is read
  // again after it.
  await shell.call('updateDownload');
  expect(await shell.call('updateState')).toMatchObject({ status: 'none' });

  await shell.call('setSettings', { updateChannel: 'beta' });
  // This call has to move the state on from 'none' before it resolves, or outcomeOf would return
  // the old 'none' at once.
  await shell.call('updateCheck');
  expect(await outcomeOf(shell)).toMatchObject({ status: 'ready', version: '2.0.0-beta.1' });
});

test('an older release is left alone, and the feed is asked again after four hours', async () => {
  const { start, switches } = await serveFeed('1.3.0');
  const shell = await start({ autoDownloadUpdates: false });
  expect(await outcomeOf(shell)).toMatchObject({ status: 'none' });
  await switches.put(FEED, { version: '1.5.0' });
  // Lets pending promises settle first, so that a timer set by their work exists before the clock
  // jumps four hours.
  await vi.advanceTimersByTimeAsync(0);
  vi.advanceTimersByTime(4 * 3_600_000);
  // 'error' is awaited too, so a failed check fails the comparison instead of looping. With
  // automatic download off, the update rests at zero percent until it is asked for.
  expect(await reaches(shell, 'available', 'error')).toMatchObject({
    version: '1.5.0',
    percent: 0,
  });
  await shell.call('updateDownload');
  expect(await shell.call('updateState')).toMatchObject({ status: 'ready' });
});

test.each(['at the start', 'during the run'])(
  'an update demanded %s comes unasked, is told to a reloaded page and ends a meeting',
  async (when) => {
    const { start, switches } = await serveFeed('1.5.0');
    const demand = () => switches.put('/local/desktop/compatibility', { minimumVersion: '1.5.0' });
    if (when === 'at the start') await demand();
    const shell = await start({ autoDownloadUpdates: false });
    // Waiting for 'available' puts the demand after the update is known but before it is
    // downloaded. The shell then meets the demand through an ordinary request that is answered
    // with 426.
    if (when === 'during the run') {
      await reaches(shell, 'available');
      await demand();
      expect((await shell.fetch(ME)).status).toBe(426);
    }
    // Automatic download is off, yet the state reaches 'ready': a demanded update overrides the
    // setting. The second 'ready' call plays the reloaded page, which has to be told again.
    expect(await outcomeOf(shell)).toMatchObject({ status: 'ready', mandatory: true });
    expect(shell.heard('update-required')).toHaveLength(1);
    await shell.call('ready');
    expect(shell.heard('update-required')).toHaveLength(2);

    await shell.call('meeting', true);
    await shell.call('updateInstall');
    await new Promise(setImmediate);
    expect(shell.app.hasQuit).toBe(true);
  },
);

const withFeed = { updateFeed: 'https://feed.example/' };

test.each<[string, ShellOptions]>([
  ['policy', {}],
  ['unsigned', { target: withFeed, info: { platform: 'darwin' } }],
])('updates are off by reason of "%s", and nonsense blocks nobody', async (reason, options) => {
  const folder = folderWith({ 'unsigned-mac.json': '{}' });
  // Each request gets the same meaningless JSON, which must not be taken for a demand to update.
  const shell = await startShell({ ...options, folder, network: () => Response.json({ ok: 1 }) });
  expect(await outcomeOf(shell)).toEqual({ status: 'disabled', reason });
  await shell.call('ready');
  expect(shell.heard('update-required')).toEqual([]);
});

test('a signature holds for one file name and one kind of key', () => {
  const pem = { type: 'spki', format: 'pem' } as const;
  const { publicKey, privateKey } = generateKeyPairSync('ed25519');
  const key = publicKey.export(pem).toString();
  const otherKind = generateKeyPairSync('ec', { namedCurve: 'P-256' }).publicKey.export(pem);
  const signature = sign(null, signedMessage('beta.yml', 'text'), privateKey);
  const text = signature.toString('base64');
  // The file name is part of the signed message, so a signature for beta.yml fails for latest.yml.
  // A trailing newline is tolerated, while a signature one byte short, a key of another kind and a
  // text that is no key give false instead of throwing.
  expect([
    verifyManifest(key, 'beta.yml', 'text', `${text}\n`),
    verifyManifest(key, 'latest.yml', 'text', text),
    verifyManifest(key, 'beta.yml', 'text', signature.subarray(1).toString('base64')),
    verifyManifest(otherKind.toString(), 'beta.yml', 'text', text),
    verifyManifest('no key', 'beta.yml', 'text', text),
  ]).toEqual([true, false, false, false, false]);
});

// The first message also contains 404, but the network pattern stands earlier in ERROR_CODES and
// wins.
test.each([
  ['getaddrinfo ENOTFOUND feed404.example', 'UPDATE_NETWORK'],
  ['Could not get code signature', 'UPDATE_CODE_SIGNATURE'],
  ['The disk is full', 'UPDATE_FAILED'],
])('the failure "%s" is told as %s', (message, code) => {
  expect(updateErrorCode({ message })).toBe(code);
});

// The entry without a note adds an empty part, whose blank lines the trim removes. A text of tags
// and spaces alone shrinks to nothing and becomes null.
test('notes of several releases become one plain text, and empty ones none', () => {
  expect(notesText([{ note: '<h1>One</h1>' }, { note: 'Two' }, {}])).toBe('One\n\nTwo');
  expect(notesText(' <br> ')).toBeNull();
});
