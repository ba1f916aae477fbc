/*
 * Drives the installed desktop app against one running service, once on Chromium and once on
 * Electron where that is found. `startsAndEnds` opens an installation of its own in each test,
 * because its tests end the app. `inOneWindow` opens one for its whole group, so its tests share a
 * page, a log and a login, and what one leaves behind the next one meets. The service and its
 * probes are shared by both runtimes, so a test that turns a switch or moves the clock has to put
 * it back.
 */
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Page } from 'playwright';
import { afterAll, beforeAll, describe, expect, onTestFinished, test, vi } from 'vitest';
import { IPC } from '#contracts/desktop/bridge.ts';
import type { DesktopEvent } from '#contracts/desktop/desktop.ts';
import { BINDING } from '#desktop/runtime/local/page-script.ts';
import { findElectron } from '#scripts/build-desktop.ts';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { HOUR_MS } from '#service/frame/clock.ts';
import { type RunningApp, startApp } from '#tests/support/app.ts';
import {
  type DesktopOptions,
  installDesktop,
  type RuntimeName,
  routeOf,
} from '#tests/support/desktop/desktop.ts';
import { addProbes } from '#tests/support/desktop/probe-service.ts';

let app: RunningApp;
let probes: ReturnType<typeof addProbes>;
beforeAll(async () => {
  app = await startApp({ page: 'tests/pages/desktop-probe.ts' });
  probes = addProbes(app);
});
afterAll(() => app.close());

/**
 * Gives back the polling assertion itself, so that a caller can wait for an event that is still on
 * its way.
 */
const heard = (page: Page) => expect.poll(() => page.evaluate(() => globalThis.heardEvents));
/**
 * The fetch runs inside the page, so that it takes the desktop's way to the service and not
 * Node's.
 */
const textOf = (page: Page, path: string) =>
  page.evaluate(async (address) => (await fetch(address)).text(), path);

for (const runtime of ['Chromium', 'Electron'] as const) {
  describe.skipIf(runtime === 'Electron' && !findElectron())(`on ${runtime}`, () => {
    describe('from start to end', () => startsAndEnds(runtime));
    describe('while it runs', () => inOneWindow(runtime));
  });
}

/**
 * Resolves once the page has said it is ready. `has3d` stands after the spread, so a caller cannot
 * turn it on. `log` reads the file anew at each call, which lets `expect.poll(log)` wait for a
 * line not yet written.
 */
async function open(options: DesktopOptions, ...args: string[]) {
  const computer = await installDesktop(app, { ...options, has3d: false });
  const desktop = await computer.start(...args);
  await desktop.page.getByText('Ready for').waitFor();
  const log = () => readFile(join(computer.userData, 'logs/main.log'), 'utf8');
  return { computer, desktop, page: desktop.page, log };
}

function startsAndEnds(runtime: RuntimeName): void {
  test('it starts once: a later start hands its link over and brings the window back', async () => {
    const { desktop, page } = await open({ runtime }, 'velkari://world/sample/hq');
    await page.getByText('Ready for /sample/hq').waitFor();

    // With the settings as installed, the close button hides the window and the app runs on; the
    // next test sets `closeBehavior` to `quit`, and there the same button ends it.
    await desktop.pressCloseButton();
    await expect.poll(desktop.isVisible).toBe(false);
    await desktop.startAgain(['velkari://room/sample/r7']);
    await heard(page).toContainEqual({ type: 'navigate', path: '/sample?room=r7' });
    await expect.poll(desktop.isVisible).toBe(true);

    // This page never answers, and would rather stay.
    await page.evaluate(() =>
      addEventListener('beforeunload', (leaving) => leaving.preventDefault()),
    );
    // The clock starts before the request. As nobody calls `confirmQuit` here, the app has to end
    // by itself, and more than 2400 ms must have passed by then, which shows that it gave the page
    // time to answer.
    const askedAt = performance.now();
    await desktop.requestQuit();
    await expect.poll(desktop.hasEnded).toBe(true);
    expect(performance.now() - askedAt).toBeGreaterThan(2400);
  });

  test('after a restart without a network, page, storage and cached content are there', async () => {
    const { computer, desktop, page } = await open({ runtime });
    // Read while the network is there, to have something to compare with the cached copy after the
    // restart.
    const content = await textOf(page, '/characters/index.json');
    expect(JSON.parse(content)).toBeDefined();
    await page.evaluate(async () => {
      localStorage.setItem('note', 'kept');
      await globalThis.velkariDesktop?.setSettings({ closeBehavior: 'quit' });
      globalThis.velkariDesktop?.on(({ type }) => {
        if (type === 'quit-requested') globalThis.velkariDesktop?.confirmQuit();
      });
    });
    // The setting was awaited above, because it decides whether this press hides the window or
    // ends the app. The page confirms the quit itself.
    await desktop.pressCloseButton();
    await expect.poll(desktop.hasEnded).toBe(true);

    probes.switches.isOffline = true;
    // Runs after a failure too, or later tests would find the shared service offline.
    onTestFinished(() => void Object.assign(probes.switches, { isOffline: false }));
    // The same computer, and so the same user data; a fresh `open` would install another one.
    const again = (await computer.start()).page;
    await again.getByText('Ready for').waitFor();
    expect(await textOf(again, '/characters/index.json')).toBe(content);
    // An answer about the user must not come from a cache: the page gets an error code in its
    // place.
    expect(await textOf(again, '/api/v1/product/me')).toContain('NETWORK_UNAVAILABLE');
    expect(await again.evaluate(() => localStorage.getItem('note'))).toBe('kept');
    expect(await again.evaluate(() => globalThis.velkariDesktop?.settings())).toMatchObject({
      closeBehavior: 'quit',
    });
  });
}

/** Starting a window costs more than any of these does. */
function inOneWindow(runtime: RuntimeName): void {
  let running: Awaited<ReturnType<typeof open>>;
  const cleanUps: (() => Promise<void>)[] = [];
  beforeAll(async () => {
    // The clean-ups are collected here and run by `afterAll`, since the installation has to
    // outlive the single test.
    running = await open({ runtime, onFinished: (remove) => cleanUps.push(remove) });
  });
  afterAll(() => Promise.all(cleanUps.map((remove) => remove())));

  test('compressed answers, large uploads and event streams pass the proxy', async () => {
    const { page } = running;
    // 9 characters 500 times, so 4500 after unpacking. A body passed on with the wrong encoding
    // header would not come out like this.
    expect(await textOf(page, '/api/probe/gzip')).toBe('squeezed '.repeat(500));

    // 9 MiB, or 9,437,184 bytes, each of them 7. Comparing hashes shows that none was lost or
    // changed without sending the body back.
    const size = 9 * 1024 * 1024;
    const received = await page.evaluate(async (length) => {
      const body = new Blob([new Uint8Array(length).fill(7)]);
      return (await fetch('/api/probe/upload', { method: 'POST', body })).text();
    }, size);
    expect(received).toBe(createHash('sha256').update(Buffer.alloc(size, 7)).digest('hex'));

    // Asked for before the page fetches, so that the opening of the stream cannot be missed.
    const opening = probes.nextStream();
    // A reader cannot be copied out of the page, so a handle keeps it there between the reads.
    const reader = await page.evaluateHandle(async () => {
      const { body } = await fetch('/api/probe/stream');
      return body?.pipeThrough(new TextDecoderStream()).getReader();
    });
    const stream = await opening;
    // The second event is written after the first was read. A proxy that collected the body until
    // its end would hang at the first read.
    for (const event of ['data: one\n\n', 'data: two\n\n']) {
      stream.write(event);
      expect(await reader.evaluate(async (own) => (await own?.read())?.value)).toBe(event);
    }
    // Cancelling in the page must close the connection at the service. Both are awaited together,
    // because the close may come before the cancel has returned.
    await Promise.all([once(stream, 'close'), reader.evaluate((own) => own?.cancel())]);
  });

  test('a call that wants no credentials is answered too', async () => {
    const status = await running.page.evaluate(
      async () => (await fetch('/api/probe/gzip', { credentials: 'omit' })).status,
    );
    expect(status).toBe(200);
  });

  test('a token that has run out is renewed once for all the calls that wait', async () => {
    const { page } = running;
    const credentials = JSON.stringify({
      email: 'owner@sample.example',
      password: SAMPLE_PASSWORD,
    });
    await page.evaluate(async (body) => {
      const headers = { 'content-type': 'application/json' };
      await fetch('/api/v1/product/auth/login', { method: 'POST', headers, body });
    }, credentials);

    // `Date.now()` is read once, so the service's clock stands still one hour ahead until it is
    // restored.
    const later = vi.spyOn(app.service.clock, 'now').mockReturnValue(Date.now() + HOUR_MS);
    onTestFinished(() => later.mockRestore());
    const calls = Array.from({ length: 10 }, (_, call) => `/api/v1/product/me?call=${call}`);
    // Emptied after the login, so that the count below covers the ten calls and nothing earlier.
    probes.requested.length = 0;
    const answers = await Promise.all(calls.map((path) => textOf(page, path)));
    for (const answer of answers) expect(answer).toContain('Layla Haddad');
    // Ten calls meet the same expired token at once. One request for a new one has to serve them
    // all; a renewal for each call would make this ten.
    expect(probes.requested.filter((path) => path.endsWith('/desktop/token'))).toHaveLength(1);
  });

  test('the page stays in its window, and only its main frame has the bridge', async () => {
    const { desktop, page, log } = running;
    // The link is never put into the document; a click on it navigates all the same.
    const follow = (href: string, target = '') =>
      page.evaluate((link) => Object.assign(document.createElement('a'), link).click(), {
        href,
        target,
      });
    // The order matters: the list of opened links is compared with this one as a whole at the end.
    const safe = [
      ['https://one.example/a#b', ''],
      ['https://two.example/', '_blank'],
      ['mailto:layla@sample.example', ''],
      // Over HTTP, as only a test build's own service may be.
      [`${app.origin}/local/book/sample/first-call`, '_blank'],
    ] as const;
    for (const [href, target] of safe) {
      await follow(href, target);
      await expect.poll(desktop.opened).toContain(href);
    }
    // A refusal opens nothing that could be waited for, so the log line is awaited instead.
    await follow('http://plain.example/');
    await expect.poll(log).toContain('"external link refused","data":{"scheme":"http"}');
    await Promise.all([page.waitForEvent('requestfailed'), follow('/api/probe/redirect')]);
    expect(routeOf(desktop)).toBe('/');

    // A path of the app's own, even with `_blank`, is shown in the window that is there, and the
    // number of pages stays at one.
    await follow('/sample/studio', '_blank');
    await expect.poll(() => routeOf(desktop)).toBe('/sample/studio');
    await page.getByText('Ready for').waitFor();
    await expect.poll(() => page.context().pages().length).toBe(1);
    expect(await desktop.opened()).toEqual(safe.map(([href]) => href));

    // `inFrame` is missing from the expected object because `toEqual` takes an undefined property
    // as absent; a bridge in the frame would fail the comparison.
    const sight = await page.evaluate(async () => {
      const frame = document.body.appendChild(document.createElement('iframe'));
      const { state } = await navigator.permissions.query({ name: 'geolocation' });
      const inFrame = Reflect.get(frame.contentWindow ?? {}, 'velkariDesktop');
      return { inFrame, geolocation: state, cookie: document.cookie, node: typeof process };
    });
    expect(sight).toEqual({ geolocation: 'denied', cookie: '', node: 'undefined' });

    // Only there can a frame get at the wire under the bridge.
    if (runtime !== 'Chromium') return;
    const quit = JSON.stringify({ kind: 'message', channel: IPC.confirmQuit, args: [] });
    // Frame 0 is the main one, and frame 1 is the iframe added above. The refusal is awaited in
    // the log first, so that `hasEnded` is asked after the message was dealt with.
    await page.frames()[1]?.evaluate(`${BINDING}('${quit}')`);
    await expect.poll(log).toContain('untrusted message refused');
    expect(desktop.hasEnded()).toBe(false);
  });

  test('the bridge cannot be changed, and tells each listener once whatever another does', async () => {
    const { desktop, page } = running;
    const changes = await page.evaluate(() => {
      const bridge = globalThis.velkariDesktop;
      globalThis.heardEvents = [];
      const echo = (event: DesktopEvent) =>
        event.type === 'navigate' && globalThis.heardEvents.push({ ...event, path: 'echo' });
      // Throws at each event, and the listeners after it must be called nonetheless.
      bridge?.on(() => JSON.parse('broken'));
      bridge?.on(echo);
      bridge?.on(echo);
      // `Reflect.set` answers false for a property that cannot be written. With no bridge it would
      // write to the empty object and answer true, so the test cannot pass by accident.
      return [bridge, bridge?.info].map((part) => Reflect.set(part ?? {}, 'version', 'mine'));
    });
    expect(changes).toEqual([false, false]);

    await desktop.startAgain(['velkari://world/sample']);
    const paths = () =>
      page.evaluate(() =>
        globalThis.heardEvents.flatMap((each) => ('path' in each ? each.path : [])),
      );
    // The page's own listener notes `/sample`, and `echo`, though registered twice, adds one
    // entry. A second call would add a third.
    await expect.poll(paths).toEqual(['/sample', 'echo']);
  });

  test('a screen is shared only after a choice', async () => {
    const { page } = running;
    const share = ({ chooses }: { chooses: boolean }) =>
      page.evaluate((wanted) => {
        // Each listener removes itself at its first request; otherwise the one that refuses would
        // also answer the second attempt.
        const stop = globalThis.velkariDesktop?.on((event) => {
          if (event.type !== 'screen-share-request') return;
          stop?.();
          const source = wanted ? (event.sources[0]?.id ?? null) : null;
          void globalThis.velkariDesktop?.chooseScreenSource(event.requestId, source, false);
        });
        // Tracks cannot leave the page, so their kinds stand for them.
        return navigator.mediaDevices.getDisplayMedia().then(
          (stream) => stream.getTracks().map(({ kind }) => kind),
          () => 'refused',
        );
      }, chooses);
    expect(await share({ chooses: false })).toBe('refused');
    expect(await share({ chooses: true })).toEqual(['video']);
  });

  // Last, because Playwright does not find its way back into a page that has crashed.
  test('a crashed page comes back with its bridge', async () => {
    const { desktop, page, log } = running;
    const session = await page.context().newCDPSession(page);
    // The command may fail or stay unanswered, as the page that should answer is gone; whichever
    // sign comes first will do.
    await Promise.race([session.send('Page.crash').catch(String), page.waitForEvent('crash')]);
    await expect.poll(log).toContain('crashed; reloading');
    // Asked through `desktop`, not through `page`. An error during the reload becomes a text that
    // does not match, and the poll goes on.
    await expect
      .poll(() => desktop.evaluate('document.body.innerText').catch(String))
      .toContain('Ready for');
  });
}
