import type { Page } from 'playwright';
import { expect, onTestFinished, test, vi } from 'vitest';
import { samplePerson } from '#service/sample/people.ts';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage, WAIT_MS } from '#tests/support/browser.ts';
import {
  button,
  IN_OFFICE,
  microphone,
  openComputer,
  paceFrames,
  plateOf,
  seesPeople,
  voiceLine,
  walk,
} from '#tests/support/in-office.ts';
import { signInAs } from '#tests/support/sign-in.ts';

declare global {
  /** How many connections and devices the page holds open now. */
  var countOpen: () => Record<string, number>;
  var texturesMade: number;
}

const ROUNDS = { settling: 2, anHour: 10 };
const ROUND_MS = 3_600_000 / ROUNDS.anHour;
const HEAP_NOISE_BYTES = 100_000;
/**
 * Avatars keep each pose once it was shown, as a texture. That store is bounded, but the slower the
 * machine, the later it is full: standing and walking have this many poses of this size.
 */
const POSES = { most: 2 * 181, bytes: 5000 };
/**
 * Machine code lies in the heap too, and grows for as long as the compiler learns. This way each
 * function is compiled once, when it first runs, and the heap's size tells of data alone.
 */
const STEADY_CODE =
  '--js-flags=--no-turbofan --no-maglev --always-sparkplug --no-lazy-feedback-allocation --no-flush-bytecode';

/** Runs in the page before its own scripts. */
function watchOpenThings(): void {
  const watched: { kind: string; thing: WeakRef<object>; isOpen(thing: never): boolean }[] = [];
  function watch<Made extends object>(kind: string, thing: Made, isOpen: (made: Made) => boolean) {
    watched.push({ kind, thing: new WeakRef(thing), isOpen });
    return thing;
  }
  function watchClass<Class extends new (...args: never[]) => object>(
    original: Class,
    isOpen: (made: InstanceType<Class>) => boolean,
  ): Class {
    return new Proxy(original, {
      construct: (target, args) => watch(target.name, Reflect.construct(target, args), isOpen),
    });
  }
  window.WebSocket = watchClass(WebSocket, ({ readyState }) => readyState <= WebSocket.OPEN);
  window.AudioContext = watchClass(AudioContext, ({ state }) => state !== 'closed');
  window.RTCPeerConnection = watchClass(
    RTCPeerConnection,
    (peer) => peer.signalingState !== 'closed',
  );

  const { mediaDevices } = navigator;
  const capture = mediaDevices.getUserMedia.bind(mediaDevices);
  mediaDevices.getUserMedia = async (wanted) => {
    const stream = await capture(wanted);
    for (const track of stream.getTracks())
      watch('device', track, (own) => own.readyState === 'live');
    return stream;
  };

  const { createTexture } = WebGL2RenderingContext.prototype;
  globalThis.texturesMade = 0;
  WebGL2RenderingContext.prototype.createTexture = function () {
    texturesMade++;
    return createTexture.call(this);
  };

  globalThis.countOpen = () => {
    const counts: Record<string, number> = {};
    for (const { kind, thing, isOpen } of watched) {
      const held = thing.deref();
      if (held && Reflect.apply(isOpen, null, [held])) counts[kind] = (counts[kind] ?? 0) + 1;
    }
    return counts;
  };
}

async function inspect(page: Page) {
  const devtools = await page.context().newCDPSession(page);
  return {
    async counts() {
      await devtools.send('HeapProfiler.collectGarbage');
      const { nodes, jsEventListeners: listeners } = await devtools.send('Memory.getDOMCounters');
      return { open: await page.evaluate(() => countOpen()), nodes, listeners };
    },
    async dataBytes() {
      await devtools.send('HeapProfiler.collectGarbage');
      const { usedSize, backingStorageSize } = await devtools.send('Runtime.getHeapUsage');
      return usedSize + backingStorageSize;
    },
  };
}

/** Notes what the page holds now. Gives the check that it holds no more than that. */
async function noteHoldings(page: Page): Promise<() => Promise<void>> {
  const { counts, dataBytes } = await inspect(page);
  const countTextures = () => page.evaluate(() => texturesMade);
  const textures = await countTextures();
  const bytes = await dataBytes();
  const { open, nodes, listeners } = await counts();
  expect(open).toMatchObject({ WebSocket: 1 });
  // The last parting takes a moment to close its connections.
  return async () => {
    await vi.waitFor(async () => {
      const now = await counts();
      expect(now.open).toEqual(open);
      expect(now.listeners).toBeLessThanOrEqual(listeners);
      expect(now.nodes).toBeLessThanOrEqual(nodes);
      const grownBytes = (await dataBytes()) - bytes;
      const newPoses = (await countTextures()) - textures;
      expect(newPoses).toBeLessThan(POSES.most);
      expect(grownBytes).toBeLessThan(newPoses * POSES.bytes + HEAP_NOISE_BYTES);
    }, WAIT_MS);
  };
}

test('an hour of meeting and parting ends with what it began with', async () => {
  const [app, browser] = await Promise.all([startApp(), launchBrowser([STEADY_CODE])]);
  onTestFinished(async () => void (await Promise.all([browser.close(), app.close()])));
  const faults: string[] = [];

  async function enter(key: 'owner' | 'employee'): Promise<Page> {
    const page = await openComputer(faults, (options) => openPage(browser, options));
    await page.addInitScript(watchOpenThings);
    await page.clock.install();
    await signInAs(page, app.origin, key);
    await page.goto(`${app.origin}/sample/studio`);
    // The installed clock has brought frames of its own.
    await page.evaluate(paceFrames, IN_OFFICE);
    await microphone(page).click();
    return page;
  }
  const pages = await Promise.all([enter('owner'), enter('employee')]);
  const [walker, stayer] = pages;
  await Promise.all(pages.map((page) => seesPeople(page, 2)));
  await walk(walker, 'west', -3);

  /** They meet, talk, react and part; the pages' clocks jump over the rest of the round. */
  async function round(): Promise<void> {
    await walk(walker, 'east', -0.5);
    await plateOf(stayer, samplePerson('owner').name, 'Speaking').waitFor();
    await button(stayer, 'React').click();
    await button(stayer, '👏').click();
    await walk(walker, 'west', -3);
    await Promise.all(pages.map((page) => voiceLine(page).waitFor({ state: 'hidden' })));
    await Promise.all(pages.map((page) => page.clock.fastForward(ROUND_MS)));
    await stayer.locator('.velkari-reaction').waitFor({ state: 'detached' });
  }

  for (let done = 0; done < ROUNDS.settling; done++) await round();
  const checks = await Promise.all(pages.map(noteHoldings));
  for (let done = 0; done < ROUNDS.anHour; done++) await round();
  await Promise.all(checks.map((check) => check()));
  expect(faults).toEqual([]);
});
