/*
 * Drives a whole shell through the events and channels a page can use, and looks at what reaches
 * the recorded system, the log and the page. Most cases start from something that would be
 * accepted and spoil one detail, so that a refusal can be traced to that detail. Screen sharing is
 * followed from the capture request through the offer to the single answer.
 */
import { expect, test, vi } from 'vitest';
import { IPC } from '#contracts/desktop/bridge.ts';
import { goesAhead } from '#desktop/runtime/local/notices.ts';
import type { PageContents } from '#desktop/runtime/runtime.ts';
import { RecordingWindow } from '#desktop/testing/recording-runtime.ts';
import { startShell, type TestShell } from '#desktop/testing/test-shell.ts';

const APP = 'app://velkari/sample';
/**
 * Same options, but not the window that the shell holds.
 */
const anotherPage = ({ window }: TestShell) => new RecordingWindow(window.options).contents;

test.each([
  { who: 'a sub-frame', isMainFrame: false },
  { who: 'a frame that is gone', frameUrl: null },
  { who: 'another site', frameUrl: 'https://velkari/' },
  { who: 'another host of the scheme', frameUrl: 'app://velkari.evil/' },
  { who: 'another port', frameUrl: 'app://velkari:81/' },
  { who: 'an address with a user', frameUrl: 'app://evil@velkari/' },
  { who: 'a data address', frameUrl: 'data:text/html,app://velkari' },
  { who: 'another window' },
])('every channel refuses $who', async ({ who, ...difference }) => {
  const shell = await startShell();
  const { handlers, app, system } = shell;
  const sender = { ...shell.sender, ...difference };
  // Frame and address stay valid here, so the refusal rests on the window alone.
  if (who === 'another window') sender.contents = anotherPage(shell);
  for (const handler of handlers.requests.values()) {
    expect(() => handler(sender, [])).toThrow(/^Refused$/);
  }
  // Messages have no answer to fail with, so they are judged by their effects. `true` is what
  // would start a meeting and block the display's sleep.
  for (const handler of handlers.messages.values()) handler(sender, [true]);
  expect([app.hasQuit, system.displayBlockers]).toEqual([false, 0]);
  // One entry of `IPC` is not counted as a channel from the page. A newly added name without a
  // handler makes the count below fail.
  const channelsFromPage = Object.keys(IPC).length - 1;
  expect(shell.log().match(/untrusted (invoke|message) refused/g)).toHaveLength(channelsFromPage);
});

test('only safe addresses leave the application, and the log keeps only their scheme', async () => {
  const { call, system, log } = await startShell();
  // 18 characters and 4096 more, beyond the limit of 4096. Like the object, it is turned down
  // before the opener is reached, which is why the log holds just the line about "file".
  const tooLong = `https://a.example/${'x'.repeat(4096)}`;
  const addresses = ['https://A.example', 'file:///etc/passwd', tooLong, { href: 'x' }];
  const answers = await Promise.all(addresses.map((url) => call('openExternal', url)));
  expect(answers).toEqual([true, false, false, false]);
  expect(system.opened).toEqual(['https://a.example/']);
  expect(log().match(/external link refused.*/g)).toEqual([
    'external link refused","data":{"scheme":"file"}}',
  ]);
});

// A refused navigation to a public address moves to the browser, whereas a refused redirect is
// merely stopped.
test.each([
  { event: 'will-navigate', url: APP, loads: true, opens: false },
  { event: 'will-navigate', url: 'https://a.example/', loads: false, opens: true },
  { event: 'will-navigate', url: 'file:///etc/passwd', loads: false, opens: false },
  { event: 'will-navigate', url: 'app://elsewhere/', loads: false, opens: false },
  { event: 'will-redirect', url: APP, loads: true, opens: false },
  { event: 'will-redirect', url: 'https://a.example/', loads: false, opens: false },
] as const)('$event to $url', async ({ event, url, loads, opens }) => {
  const { window, system } = await startShell();
  expect(goesAhead((notice) => window.contents.events.emit(event, notice, url))).toBe(loads);
  expect(system.opened).toEqual(opens ? [url] : []);
});

/**
 * A request that is granted as it stands; the rows below replace one field each.
 */
const media = { permission: 'media', requestingUrl: APP, pageUrl: APP, mediaTypes: ['audio'] };

test.each([
  { request: {}, isGranted: true },
  { request: { permission: 'geolocation' }, isGranted: false },
  { request: { requestingUrl: 'https://framed.example/' }, isGranted: false },
  { request: { pageUrl: 'https://framing.example/' }, isGranted: false },
])('a permission request with $request is granted: $isGranted', async ({ request, isGranted }) => {
  const { handlers, log } = await startShell();
  expect(await handlers.rules?.request({ ...media, ...request })).toBe(isGranted);
  expect(log().includes('permission refused')).toBe(!isGranted);
});

test('macOS is still asked for the microphone when the camera is refused', async () => {
  const { handlers, system } = await startShell({ info: { platform: 'darwin' } });
  // A settled refusal brings no prompt, so only the undecided microphone is asked about, even
  // though the camera comes first and has already decided the result.
  system.consent = { camera: 'refused', microphone: 'undecided' };
  expect(await handlers.rules?.request({ ...media, mediaTypes: ['video', 'audio'] })).toBe(false);
  expect(system.consentPrompts).toEqual(['microphone']);
});

async function askToShare(shell: TestShell, contents: PageContents = shell.window.contents) {
  const answer = vi.fn();
  shell.handlers.capture({ contents, wantsAudio: true, answer });
  // Lets the promises behind the offer settle before it is read, without moving the clock on.
  await vi.advanceTimersByTimeAsync(0);
  // The newest offer the page has heard, which may be an earlier one when this request produced
  // none.
  return { answer, offer: shell.heard('screen-share-request').at(-1) };
}

test.each([
  { platform: 'win32', source: 'screen:0', grant: { withAudio: true } },
  { platform: 'linux', source: 'screen:0', grant: { withAudio: false } },
  { platform: 'win32', source: 'window:never-offered', grant: null },
])('choosing $source with sound on $platform', async ({ platform, source, grant }) => {
  const shell = await startShell({ info: { platform } });
  const { answer, offer } = await askToShare(shell);
  expect(offer).toMatchObject({ audio: platform === 'win32', sources: [{ kind: 'screen' }] });
  await shell.call('chooseScreen', offer?.requestId, source, true);
  // A second choice for the same request must change nothing: the answer is called once, even if
  // the first choice was invalid and this one is valid.
  await shell.call('chooseScreen', offer?.requestId, 'screen:0', true);
  expect(answer.mock.calls).toMatchObject([[grant]]);
});

test('a capture is refused after a minute, at a quit, for another page and without sources', async () => {
  const shell = await startShell();
  const late = await askToShare(shell);
  // The minute runs out, so the choice that follows comes too late to count.
  vi.advanceTimersByTime(60_000);
  await shell.call('chooseScreen', late.offer?.requestId, 'screen:0', false);
  const foreign = await askToShare(shell, anotherPage(shell));
  // Still the first offer alone: the request from the other page was refused without asking
  // anybody.
  expect(shell.heard('screen-share-request')).toHaveLength(1);
  const pending = await askToShare(shell);

  shell.system.captureSources = () => Promise.reject(new Error('Not allowed to record'));
  const denied = await askToShare(shell);
  // The page is told of the failure by an offer with no sources, while the capture itself is
  // answered with null.
  expect(denied.offer).toMatchObject({ requestId: 'denied', sources: [], audio: false });
  // Settles the request that is still open; the other three must not be answered a second time.
  shell.app.quit();
  for (const { answer } of [late, foreign, pending, denied]) {
    expect(answer.mock.calls).toEqual([[null]]);
  }
});
