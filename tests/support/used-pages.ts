import type { Browser, BrowserContext, Disposable, Page } from 'playwright';
import { deviceOf, launchBrowser, type PageOptions, prepare } from './browser.ts';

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

/** Nothing stays of who was here. */
export async function leavePage(page: Page): Promise<void> {
  const computer = computers.get(page);
  if (!computer || computer.isOutOfTime || page.isClosed()) return page.context().close();
  await clean(page, computer);
  const kind = JSON.stringify(computer.device);
  free.set(kind, [...(free.get(kind) ?? []), page]);
}

async function openNew(device: Computer['device']): Promise<Page> {
  const context = await (await sharedBrowser()).newContext(device);
  const page = await context.newPage();
  const computer: Computer = { device, scripts: [], isOutOfTime: false };
  for (const target of [context, page]) noteScripts(target, computer.scripts);
  const install = page.clock.install.bind(page.clock);
  page.clock.install = (time) => {
    computer.isOutOfTime = true;
    return install(time);
  };
  computers.set(page, computer);
  return page;
}

/** It goes with the process. */
function sharedBrowser(): Promise<Browser> {
  launching ??= launchBrowser().then((browser) =>
    browser.once('disconnected', () => {
      launching = undefined;
      free.clear();
    }),
  );
  return launching;
}

async function clean(page: Page, { device, scripts }: Computer): Promise<void> {
  const context = page.context();
  for (const other of context.pages()) if (other !== page) await other.close();
  page.removeAllListeners();
  context.removeAllListeners('weberror');
  await page.unrouteAll({ behavior: 'ignoreErrors' });
  await context.setOffline(false);
  await context.clearPermissions();
  for (const script of scripts.splice(0)) await script.dispose();
  await page.emulateMedia({ media: null, reducedMotion: null, colorScheme: device.colorScheme });
  await page.setViewportSize(device.viewport);

  await page.goto('about:blank');
  await context.clearCookies();
  const devtools = await context.newCDPSession(page);
  await devtools.send('Storage.clearDataForOrigin', { origin: '*', storageTypes: 'all' });
  await devtools.send('Page.resetNavigationHistory');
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
