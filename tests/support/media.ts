import type { Duplex } from 'node:stream';
import { type Browser, chromium, type Page } from 'playwright';
import { afterAll, beforeAll, expect, onTestFinished } from 'vitest';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { type RunningApp, startApp } from './app.ts';
import { launchBrowser, launchOptions, openPage } from './browser.ts';

/** One service and one browser with `tests/pages/media.ts`, for all tests of the calling file. */
export function prepareMediaPages() {
  let app: RunningApp;
  let browser: Browser;
  let isCut = false;
  const sockets: Duplex[] = [];

  beforeAll(async () => {
    [app, browser] = await Promise.all([
      startApp({ page: 'tests/pages/media.ts' }),
      launchBrowser(),
    ]);
    app.httpServer.prependListener('upgrade', (_request, socket) => {
      if (isCut) socket.destroy();
      else sockets.push(socket);
    });
  });
  afterAll(() => Promise.all([browser?.close(), app?.close()]));

  return {
    app: () => app,
    company: () => ({ ...app.service, organizationId: SAMPLE_COMPANY_ID }),

    async open(who?: SampleKey, ownBrowser = browser): Promise<Page> {
      const page = await openPage(ownBrowser, { viewport: { width: 320, height: 240 } });
      const faults: Error[] = [];
      page.on('pageerror', (fault) => faults.push(fault));
      onTestFinished(async () => {
        // Going elsewhere leaves the office at once; a closed tab may be waited for.
        await page.goto('about:blank');
        await page.context().close();
        expect(faults).toEqual([]);
      });
      await page.goto(app.origin);
      if (who) await signInOn(page, who);
      return page;
    },

    /** Cuts every socket without a word, and lets no new one through. Gives the way to mend it. */
    cutNetwork(): () => void {
      const mend = () => {
        isCut = false;
      };
      isCut = true;
      onTestFinished(mend);
      for (const socket of sockets.splice(0)) socket.destroy();
      return mend;
    },
  };
}

/** From inside the page, which is the only way in the desktop application. */
export async function signInOn(page: Page, who: SampleKey): Promise<void> {
  await page.waitForFunction(() => globalThis.media !== undefined);
  await page.evaluate(({ email, password }) => media.productApi.auth.signIn(email, password), {
    email: samplePerson(who).email,
    password: SAMPLE_PASSWORD,
  });
}

/** One that refuses camera and microphone until its context is granted them. */
export async function launchRefusingBrowser(): Promise<Browser> {
  const { args = [], ...options } = launchOptions();
  const asking = args.filter((flag) => flag !== '--use-fake-ui-for-media-stream');
  const browser = await chromium.launch({
    ...options,
    args: [...asking, '--deny-permission-prompts'],
  });
  onTestFinished(() => browser.close());
  return browser;
}

export const inPage = <Value>(page: Page, read: () => Value | Promise<Value>) =>
  expect.poll(() => page.evaluate(read));

/** Waits for sound that is decoded from now on: the fake microphone beeps twice a second. */
export async function expectSound(page: Page): Promise<void> {
  const heard = () => page.evaluate(() => media.soundEnergyHeard());
  let before = await heard();
  await expect
    .poll(async () => {
      const now = await heard();
      // The sum falls when a connection is replaced.
      before = Math.min(before, now);
      return now - before;
    })
    .toBeGreaterThan(1e-5);
}

/** Not one packet leaves, for as long as it takes to hear somebody else twice. */
export async function expectNoSoundLeaves(page: Page): Promise<void> {
  const sent = () => page.evaluate(() => media.soundPacketsSent());
  await expectSound(page);
  const before = await sent();
  await expectSound(page);
  await expectSound(page);
  expect(await sent()).toBe(before);
}

export const expectNothingLeft = (page: Page) => inPage(page, () => media.leftovers()).toEqual({});
