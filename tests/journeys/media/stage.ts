import type { Duplex } from 'node:stream';
import { type Browser, chromium, type Page } from 'playwright';
import { expect } from 'vitest';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { type RunningApp, sampleCompanyOf, startApp } from '#tests/support/app.ts';
import { launchOptions, openPage } from '#tests/support/browser.ts';
import { expectNothingLeft, signInOn } from './probes.ts';

type Who = 'owner' | 'employee' | 'guest';

const DEVICES = ['microphone', 'camera'];

/**
 * A service, a browser, and one page of `tests/pages/media.ts` for each person. Opening a page
 * costs more than most journeys do, so pages stay, and each journey must leave nothing in them.
 */
class MediaStage {
  readonly #pages = new Map<Who, Page>();
  readonly #inUse = new Set<Page>();
  readonly #sockets: Duplex[] = [];
  readonly #faults: Error[] = [];
  #isCut = false;
  #browser!: Browser;
  app!: RunningApp;

  get company() {
    return sampleCompanyOf(this.app);
  }

  get office() {
    return liveChannelOf(this.app.service).room(SAMPLE_COMPANY_ID, SAMPLE_STUDIO_ID);
  }

  async start(): Promise<void> {
    this.app = await startApp({ page: 'tests/pages/media.ts' });
    this.#browser = await launchAskingBrowser();
    this.app.httpServer.prependListener('upgrade', (_request, socket) => {
      if (this.#isCut) socket.destroy();
      else this.#sockets.push(socket);
    });
  }

  /** Without `mayCapture`, camera and microphone are refused until the context is granted them. */
  async pageOf(who: Who, { mayCapture = true } = {}): Promise<Page> {
    const page = this.#pages.get(who) ?? (await this.#open(who));
    this.#inUse.add(page);
    if (mayCapture) await page.context().grantPermissions(DEVICES);
    else await page.context().clearPermissions();
    return page;
  }

  /** Cuts every socket without a word, and lets no new one through. */
  cutNetwork(): void {
    this.#isCut = true;
    for (const socket of this.#sockets.splice(0)) socket.destroy();
  }

  mendNetwork(): void {
    this.#isCut = false;
  }

  async clear(): Promise<void> {
    const pages = [...this.#inUse];
    this.#inUse.clear();
    this.mendNetwork();
    await Promise.all(pages.map((page) => page.evaluate(() => media.startOver())));
    for (const session of this.office.sessions) this.office.remove(session);
    expect(this.#faults.splice(0)).toEqual([]);
    await Promise.all(pages.map(expectNothingLeft));
  }

  async close(): Promise<void> {
    await Promise.all([this.#browser?.close(), this.app?.close()]);
  }

  async #open(who: Who): Promise<Page> {
    const page = await openPage(this.#browser, { viewport: { width: 320, height: 240 } });
    this.#pages.set(who, page);
    page.on('pageerror', (fault) => this.#faults.push(fault));
    await page.goto(this.app.origin);
    if (who !== 'guest') await signInOn(page, who);
    return page;
  }
}

/** It refuses what was not granted. Its camera is slow, and its screen is the page itself. */
function launchAskingBrowser(): Promise<Browser> {
  const { args = [], ...options } = launchOptions();
  const unwanted = args.find((flag) => flag.startsWith('--disable-features='));
  return chromium.launch({
    ...options,
    args: [
      ...args.filter((flag) => flag !== unwanted && !flag.startsWith('--use-fake-')),
      '--use-fake-device-for-media-stream=fps=4',
      '--deny-permission-prompts',
      '--auto-select-tab-capture-source-by-title=Velkari',
      // Nothing is drawn here, and passing every packet from process to process is much of the cost.
      '--disable-gpu',
      '--disable-software-rasterizer',
      '--in-process-gpu',
      '--enable-features=NetworkServiceInProcess2',
      `${unwanted},AudioServiceOutOfProcess,GlobalMediaControls`,
    ],
  });
}

export const stage = new MediaStage();
