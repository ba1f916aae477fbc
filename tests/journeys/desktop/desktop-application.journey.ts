/*
 * Drives the installed desktop application together with a browser that stands in for the system's
 * own. An installation is one computer with its own data folder, so starting it twice shows what
 * is remembered. Addresses that the application asks the system to open are collected, and a
 * helper visits them as a person would. The tests cover sign-in and hand-over, a required update,
 * and leaving during a meeting; they judge by the application's route, its windows, its files and
 * whether it has ended.
 */
import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Page } from 'playwright';
import { expect, onTestFinished, test } from 'vitest';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { TestClient } from '#service/testing/test-client.ts';
import { startApp } from '#tests/support/app.ts';
import { installDesktop, routeOf } from '#tests/support/desktop/desktop.ts';
import type { DesktopRun } from '#tests/support/desktop/launch.ts';
import { expectAddress, prepareVisits } from '#tests/support/visits.ts';

const ANY_TOKEN = /vkdr?_[\w-]{43}/;

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).click();
/**
 * The request is made inside the page, so the answer tells whom the service takes this window for.
 */
const whoAmI = (page: Page) =>
  page.evaluate(async () => (await fetch('/api/v1/product/me')).text());

const { url, built, newVisitor } = prepareVisits({ strictness: 'specified' });
const install = () => installDesktop({ origin: url(), built: built() }, { has3d: false });

/** Plays the system's browser: goes to the address that the application has asked it to open. */
async function followInBrowser(desktop: DesktopRun, part: string): Promise<Page> {
  // The list is read anew on each poll, because the application may ask for the address a little
  // later.
  const address = async () => (await desktop.opened()).find((each) => each.includes(part));
  await expect.poll(address).toBeDefined();
  const page = await newVisitor({ viewport: { width: 800, height: 700 } });
  await page.goto((await address()) ?? '');
  return page;
}

async function findInFiles(folder: string, secrets: (string | RegExp)[]): Promise<string[]> {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true });
  const found: string[] = [];
  for (const entry of entries.filter((each) => each.isFile())) {
    // Latin-1 gives each byte one character, so binary files can be searched as well and none
    // fails to decode.
    const content = await readFile(join(entry.parentPath, entry.name), 'latin1');
    // A secret given as text is turned into a regular expression by match, so it is read as a
    // pattern too.
    if (secrets.some((secret) => content.match(secret))) found.push(entry.name);
  }
  return found;
}

test('a first start signs in, hands over to a browser once, is remembered, and leaves no secret', async () => {
  const computer = await install();
  const desktop = await computer.start();
  const { page } = desktop;
  // The listener cannot wait for headers and bodies, so it gathers their promises and the test
  // awaits them together after the sign-in.
  const seenByPage: Promise<unknown>[] = [];
  page.on('requestfinished', (request) => {
    if (!request.url().includes('/api/')) return;
    const answer = request.response().then((own) => {
      // The browser keeps no body for an answer without content, and refuses to read one.
      const body = own?.status() === 204 ? '' : own?.text();
      return Promise.all([own?.allHeaders(), body]);
    });
    seenByPage.push(request.allHeaders(), answer);
  });
  await page.getByLabel(/email/i).fill('owner@sample.example');
  await page.getByLabel(/^Password/).fill(SAMPLE_PASSWORD);
  await press(page, /^Sign in$/);
  await expect.poll(() => routeOf(desktop)).toMatch(/^(\/app)?\/sample/);
  const seen = JSON.stringify(await Promise.all(seenByPage));
  // Finding the name first proves that answers were recorded, without which the two absences below
  // would mean nothing.
  expect(seen).toContain('Layla Haddad');
  expect(seen).not.toMatch(ANY_TOKEN);
  expect(seen).not.toContain('x-velkari-desktop-session');

  await page.evaluate(() => globalThis.velkariDesktop?.openInBrowser('/app/sample/files'));
  const browser = await followInBrowser(desktop, '/desktop/continue');
  await browser.getByText('owner@sample.example').waitFor();
  await expectAddress(browser, '/desktop/continue');
  await press(browser, 'Continue');
  await browser.getByRole('heading', { name: 'Files' }).waitFor();
  const [handOff = ''] = await desktop.opened();
  // The same address is opened a second time, and its code must no longer work.
  await browser.goto(handOff);
  await browser.getByText('This link has expired or was already used.').waitFor();
  // The code stands behind the # of the address, so splitting there leaves it as the second part.
  const handOffCode = handOff.split('#code=')[1] ?? '';

  // The files are searched after the application has ended, so that what it writes on quitting is
  // included.
  await desktop.requestQuit();
  await expect.poll(desktop.hasEnded).toBe(true);
  const secrets = [ANY_TOKEN, SAMPLE_PASSWORD, handOffCode];
  expect(await findInFiles(computer.userData, secrets)).toEqual([]);

  // The same computer starts again with its old data and a link: no sign-in may be needed, and the
  // link decides the route.
  const again = await computer.start('velkari://world/sample/studio');
  await expect.poll(() => routeOf(again)).toBe('/sample/studio');
  expect(await whoAmI(again.page)).toContain('Layla Haddad');
});

test('Google sign-in through the consent page ends on the wanted route', async () => {
  const computer = await install();
  // The wanted route is given before anybody is signed in, and has to be kept until the browser
  // has finished the sign-in.
  const desktop = await computer.start('velkari://world/sample/studio');
  await press(desktop.page, 'Continue with Google');
  await desktop.page.getByText('Finish signing in with Google').waitFor();

  const browser = await followInBrowser(desktop, '/google/start');
  await press(browser, /Layla Haddad/);
  await browser.getByText('You are signed in.').waitFor();
  await desktop.page
    .getByRole('button', { name: 'Continue with Google' })
    .waitFor({ state: 'detached' });
  await expect.poll(() => routeOf(desktop)).toBe('/sample/studio');
  expect(await whoAmI(desktop.page)).toContain('Layla Haddad');
});

function serviceSwitches(origin: string) {
  const client = new TestClient({ origin, fetch });
  return {
    demand: (minimumVersion: string) =>
      client.put('/local/desktop/compatibility', { minimumVersion }),
    release: (version: string) => client.put('/local/desktop/updates', { version }),
  };
}

test('a required update keeps the page closed until it can be installed', async () => {
  const computer = await install();
  const service = serviceSwitches(url());
  await service.demand('99.0.0');
  // These switches act on the service that the other tests here use too, so they are put back even
  // if this test fails.
  onTestFinished(async () => {
    await Promise.all([service.demand('0.0.0'), service.release('0.0.0')]);
  });
  const desktop = await computer.start();
  const { page } = desktop;
  // A newer version is demanded but none has been released yet, so there is nothing to install.
  await page.getByText('The required update could not be installed.').waitFor();
  // The reload is put off by a timer so that evaluate can return before its page goes away.
  await page.evaluate(() => void setTimeout(() => location.reload()));
  await page.waitForEvent('load');
  await page.getByText('The required update could not be installed.').waitFor();
  // Even after a reload the sign-in form must not appear behind the notice.
  expect(await page.getByLabel(/email/i).count()).toBe(0);

  await service.release('99.0.0');
  await press(page, 'Try again');
  await expect.poll(desktop.hasEnded).toBe(true);
  // The log is read once the application has ended, and shows that it closed to install 99.0.0 and
  // did not just stop.
  const log = await readFile(join(computer.userData, 'logs/main.log'), 'utf8');
  expect(log).toContain('"restarting to install","data":{"version":"99.0.0"}');
});

test('during a meeting a link and a quit both ask first', async () => {
  const app = await startApp({ page: 'tests/pages/desktop-meeting.tsx' });
  onTestFinished(() => app.close());
  const desktop = await (await installDesktop(app, { has3d: false })).start();
  const { page } = desktop;
  await press(page, 'Join the meeting');

  // The application is already running, so a second start hands its link over to the open window.
  await desktop.startAgain(['velkari://world/sample/studio']);
  await page.getByText('Opening this link may take you out of it.').waitFor();
  await press(page, 'Stay');
  // Staying drops the link: the route is still that of the meeting.
  expect(routeOf(desktop)).toBe('/');

  // The close button only hides the window during a meeting, so the quit that follows has to show
  // it again to ask.
  await desktop.pressCloseButton();
  await expect.poll(desktop.isVisible).toBe(false);
  await desktop.requestQuit();
  await page.getByRole('dialog', { name: 'Quit Velkari?' }).waitFor();
  expect(await desktop.isVisible()).toBe(true);
  await press(page, 'Stay');
  expect(desktop.hasEnded()).toBe(false);

  // Staying has cancelled the first request, so the application must be asked again before it can
  // be left.
  await desktop.requestQuit();
  // The window may be gone before the click is confirmed.
  await page
    .getByRole('button', { name: 'Leave and quit' })
    .click({ noWaitAfter: true })
    .catch(String);
  await expect.poll(desktop.hasEnded).toBe(true);
});
