import type { Browser, BrowserContext, CDPSession, Disposable, Page } from 'playwright';
import type { TestContext } from 'vitest';
import { deviceOf, launchBrowser, type PageOptions, prepare } from './browser.ts';

/** Playwright itself listens for the others. */
const HEARD = [
  'console',
  'pageerror',
  'request',
  'requestfailed',
  'requestfinished',
  'response',
  'websocket',
] as const;

interface Computer {
  device: ReturnType<typeof deviceOf>;
  /** What a journey adds to a page runs in each of its later documents, too. */
  scripts: Disposable[];
  /** Its clock was replaced, and stays so. */
  isOutOfTime: boolean;
}

const computers = new WeakMap<Page, Computer>();
const free = new Map<string, Page[]>();
let launching: Promise<Browser> | undefined;

/**
 * A page as on another person's computer. Most were used by an earlier journey of this process:
 * their code is compiled already, which halves what a visit costs.
 */
export async function takePage(options: PageOptions = {}): Promise<Page> {
  const device = deviceOf(options);
  const page = free.get(JSON.stringify(device))?.pop() ?? (await openNew(device));
  await prepare(page.context(), options);
  return page;
}

/** Nothing stays of who was here. What a failed journey still does may not reach the next one. */
export async function leavePage(page: Page, { task }: Pick<TestContext, 'task'>): Promise<void> {
  const computer = computers.get(page);
  const isUsable = task.result?.state !== 'fail' && !page.isClosed() && !computer?.isOutOfTime;
  if (!computer || !isUsable) return page.context().close();
  try {
    await clean(page, computer);
  } catch (failure) {
    await page.context().close();
    throw failure;
  }
  const kind = JSON.stringify(computer.device);
  free.set(kind, [...(free.get(kind) ?? []), page]);
}

async function openNew(device: Computer['device']): Promise<Page> {
  const context = await (await sharedBrowser()).newContext(device);
  const page = await context.newPage();
  const computer: Computer = { device, scripts: [], isOutOfTime: false };
  computers.set(page, computer);
  for (const target of [context, page]) noteScripts(target, computer.scripts);

  const install = page.clock.install.bind(page.clock);
  page.clock.install = (time) => {
    computer.isOutOfTime = true;
    return install(time);
  };
  const setOffline = context.setOffline.bind(context);
  context.setOffline = async (isOffline) => {
    // Code that only an earlier journey has needed would be there without a network.
    if (isOffline) await tellDevtools(page, 'Network.clearBrowserCache');
    return setOffline(isOffline);
  };
  return page;
}

/** It goes with the process. One that has crashed, or never started, is replaced. */
function sharedBrowser(): Promise<Browser> {
  const forget = () => {
    launching = undefined;
    free.clear();
  };
  launching ??= launchBrowser().then((browser) => browser.once('disconnected', forget));
  launching.catch(forget);
  return launching;
}

async function clean(page: Page, { device, scripts }: Computer): Promise<void> {
  const context = page.context();
  for (const other of context.pages()) if (other !== page) await other.close();
  for (const script of scripts.splice(0)) await script.dispose();
  // A question before leaving is answered by itself where nobody listens.
  page.removeAllListeners('dialog');
  await page.goto('about:blank');
  for (const event of HEARD) page.removeAllListeners(event);
  context.removeAllListeners('weberror');
  await page.unrouteAll({ behavior: 'ignoreErrors' });
  await context.setOffline(false);
  await context.clearPermissions();
  await page.emulateMedia({ media: null, reducedMotion: null, colorScheme: device.colorScheme });
  await page.setViewportSize(device.viewport);

  await context.clearCookies();
  await tellDevtools(page, 'Storage.clearDataForOrigin', { origin: '*', storageTypes: 'all' });
  await tellDevtools(page, 'Page.resetNavigationHistory');
}

async function tellDevtools(page: Page, ...command: Parameters<CDPSession['send']>) {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send(...command);
  await devtools.detach();
}

function noteScripts(target: Page | BrowserContext, scripts: Disposable[]) {
  const add = target.addInitScript.bind(target) as (...script: unknown[]) => Promise<Disposable>;
  target.addInitScript = async (...script: unknown[]) => {
    const added = await add(...script);
    scripts.push(added);
    return added;
  };
}
