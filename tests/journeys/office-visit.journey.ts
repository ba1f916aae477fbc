/*
 * Takes two members through a whole visit to the office, from the browser and from the desktop
 * application, and then checks lifts, the palette and addresses. Both visits run through
 * `meetAndWork`, which is handed the way to follow a link, as the two differ there. One app and
 * one browser serve all tests, so the `network` switch and the list of `faults` are shared and
 * have to be reset after use.
 */
import type { Duplex } from 'node:stream';
import { setTimeout as sleep } from 'node:timers/promises';
import type { Browser, Page } from 'playwright';
import { afterAll, afterEach, beforeAll, expect, onTestFinished, test } from 'vitest';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { type RunningApp, startApp } from '#tests/support/app.ts';
import { launchBrowser } from '#tests/support/browser.ts';
import { installDesktop } from '#tests/support/desktop.ts';
import {
  button,
  MODEST,
  microphone,
  openComputer,
  plateOf,
  seesPeople,
  seesPlace,
  voiceLine,
  walk,
} from '#tests/support/in-office.ts';
import { signInAs } from '#tests/support/sign-in.ts';
import { expectAddress } from '#tests/support/visits.ts';
import { skipDrawing } from '#world/engine/testing/skip-drawing.ts';

const LAYLA = samplePerson('owner');
const COLLEAGUE = samplePerson('employee');
/**
 * The least time an outage lasts, even if the pages notice it sooner.
 */
const OUTAGE_MS = 10_000;

let app: RunningApp;
let browser: Browser;
const faults: string[] = [];
/**
 * The sockets are collected so that an outage can break the open connections, while `isCut` turns
 * new ones away.
 */
const network = { isCut: false, sockets: [] as Duplex[] };

beforeAll(async () => {
  [app, browser] = await Promise.all([startApp(), launchBrowser()]);
  // The listener is put in front of those already there, so that during an outage a socket is
  // destroyed before the app answers it.
  app.httpServer.prependListener('upgrade', (_request, socket) => {
    if (network.isCut) socket.destroy();
    else network.sockets.push(socket);
  });
});
// `splice(0)` empties the list as it reads it, so a fault fails the test it happened in and not
// the next one as well.
afterEach(() => expect(faults.splice(0)).toEqual([]));
afterAll(() => Promise.all([browser.close(), app.close()]));

async function computer(signedInAs?: SampleKey): Promise<Page> {
  const page = await openComputer(browser, faults);
  onTestFinished(async () => {
    // Going elsewhere leaves the office at once; a closed tab may be waited for.
    await page.goto('about:blank');
    await page.context().close();
  });
  if (signedInAs) await signInAs(page, app.origin, signedInAs);
  return page;
}

async function signIn(page: Page, email: string): Promise<void> {
  await page.getByLabel(/email/i).fill(email);
  await page.getByLabel(/^Password/).fill(SAMPLE_PASSWORD);
  await button(page, /^Sign in$/).click();
}

async function signOut(page: Page): Promise<void> {
  await button(page, /^Online: /).click();
  await page.getByRole('menuitem', { name: 'Sign out' }).click();
  await expectAddress(page, '/sign-in');
}

/** Layla stands at the entrance. Her colleague follows a link to the desks, out of earshot. */
async function meetAndWork(layla: Page, followLink: (path: string) => Promise<unknown>) {
  await seesPeople(layla, 1);
  const colleague = await computer('employee');
  const received: string[] = [];
  // Has to be registered before the page is loaded, because sockets that are already open are not
  // reported. The frames later prove that the door's new state reached him.
  colleague.on('websocket', (socket) =>
    socket.on('framereceived', ({ payload }) => received.push(String(payload))),
  );
  await colleague.goto(`${app.origin}/sample/studio?room=open-area`);
  await Promise.all([seesPeople(layla, 2), seesPlace(colleague, 'Open area')]);
  await button(colleague, /Sit down/).click();
  await button(colleague, /Stand up/).waitFor();
  await plateOf(layla, COLLEAGUE.name).waitFor();
  // He sits out of earshot, so her voice line has to stay hidden although two people are in the
  // office.
  await voiceLine(layla).waitFor({ state: 'hidden' });

  // Both came in muted. She walks up, talks, mutes and waves.
  await walk(layla, 'west', -0.6);
  await voiceLine(layla).getByText('You are muted').waitFor();
  await microphone(layla).click();
  await voiceLine(layla).getByText('Hearing 1 person').waitFor();
  await plateOf(colleague, LAYLA.name, 'Speaking').waitFor();
  // The button's pressed state and what the colleague sees are checked together, here and after
  // "Stop", so that neither can be right alone.
  expect(await microphone(layla).getAttribute('aria-pressed')).toBe('true');
  await button(layla, 'Stop').click();
  await plateOf(colleague, LAYLA.name, 'Online').waitFor();
  expect(await microphone(layla).getAttribute('aria-pressed')).toBe('false');
  await button(layla, 'React').click();
  await Promise.all([
    colleague.getByRole('status', { name: `${LAYLA.name}: 👋` }).waitFor(),
    button(layla, '👋').click(),
  ]);

  // She opens the door for everybody, and a link takes her through it.
  await walk(layla, 'east', 2.2);
  await layla.keyboard.press('e');
  // The door is checked in what the colleague's page received: opening it must reach the others
  // and not just change her own view.
  await expect.poll(() => received.join()).toMatch(/"entityId":"door-meeting","state":"open"/);
  await followLink('/sample/studio?room=meeting');
  await seesPlace(layla, 'Meeting Room');
  // The walk has to be over before she sets out again, or two destinations would overlap.
  await layla.getByText('Walking to your destination').waitFor({ state: 'hidden' });

  // She goes over by the palette, and they talk until the network fails.
  await layla.keyboard.press('Control+k');
  await layla.getByRole('combobox').fill(COLLEAGUE.name);
  await layla.keyboard.press('Enter');
  await seesPlace(layla, 'Open area');
  await microphone(layla).click();
  await plateOf(colleague, LAYLA.name, 'Speaking').waitFor();
  // Both sides are checked while the outage lasts. He is told that he has no network; she, whose
  // browser still believes it is online, is told that the office is reconnecting.
  await loseNetwork(colleague, async () => {
    await button(colleague, 'Connection: No network').waitFor();
    await layla.getByText('Reconnecting to the office').waitFor();
    await voiceLine(layla).waitFor({ state: 'hidden' });
  });
  // Nobody presses anything after the outage. Her microphone must be on again for him, and he must
  // still be in his seat.
  await plateOf(colleague, LAYLA.name, 'Speaking').waitFor();
  await button(colleague, /Stand up/).waitFor();
  // The link that she once followed has not walked her away again.
  await seesPlace(layla, 'Open area');
  expect(await layla.getByText('Walking to your destination').count()).toBe(0);
  return colleague;
}

/** Every socket falls silent, and this page's browser knows that it is offline. */
async function loseNetwork(page: Page, meanwhile: () => Promise<void>): Promise<void> {
  network.isCut = true;
  try {
    // Taking the sockets out of the list while they are destroyed leaves it empty for the
    // connections that come after the outage.
    for (const socket of network.sockets.splice(0)) socket.destroy();
    await page.context().setOffline(true);
    // Waits for both, the checks and the full outage. If the checks are done after 3 seconds, the
    // cut still lasts the remaining 7.
    await Promise.all([meanwhile(), sleep(OUTAGE_MS)]);
  } finally {
    // Reset even when a check fails, since later tests use the same service and could not connect
    // otherwise. The service takes sockets again before the browser goes back online.
    network.isCut = false;
  }
  await page.context().setOffline(false);
}

test('two members meet in the office, work there, outlast the network and leave', async () => {
  const layla = await computer();
  await layla.goto(`${app.origin}/sign-in`);
  await signIn(layla, LAYLA.email);
  await layla.locator('.ws-other-offices button').click();
  const colleague = await meetAndWork(layla, (path) => layla.goto(app.origin + path));
  expect(await accessibilityFaults(layla)).toEqual([]);

  await button(layla, /^Open the menu/).click();
  await button(layla, 'Dashboard').click();
  await button(layla, 'Return to the office').first().waitFor();
  await seesPeople(colleague, 1);
  // The dataset is spread into a plain object so that it can be handed out of the page. Leaving
  // for the dashboard must take the office's mark off the document.
  const marks = await layla.evaluate(() => ({ ...document.documentElement.dataset }));
  expect(marks).not.toHaveProperty('worldUi');
  await signOut(colleague);
});

test('the same from the desktop application, which has no dashboard', async () => {
  const installed = await installDesktop(app, { preferences: MODEST });
  const { page } = await installed.start('velkari://world/sample/studio');
  // This page does not come from `computer`, so its errors have to be added to the shared list
  // here.
  page.on('pageerror', (fault) => faults.push(String(fault)));
  await page.evaluate(skipDrawing);
  await signIn(page, LAYLA.email);
  const colleague = await meetAndWork(page, (path) =>
    page.evaluate((address) => {
      // `pushState` does not fire `popstate` by itself. The event is sent by hand so that the page
      // follows the new address without being loaded again, which `goto` in the browser's version
      // would do.
      history.pushState(null, '', address);
      dispatchEvent(new PopStateEvent('popstate'));
    }, path),
  );

  await button(page, /^Open the menu/).click();
  await button(page, /^Office$/).waitFor();
  // The count does not wait, so the menu is known to be open by its "Office" entry before the
  // missing dashboard is checked.
  expect(await button(page, 'Dashboard').count()).toBe(0);
  await signOut(page);
  await seesPeople(colleague, 1);
});

test('in the headquarters the lift leads to another floor, and the palette to another office', async () => {
  const page = await computer('admin');
  await page.goto(`${app.origin}/sample?room=lifts-ground`);
  await seesPlace(page, 'Ground floor');
  // The text must first appear and then go. Waiting only for it to be hidden would succeed before
  // the walk had begun.
  await page.getByText('Walking to your destination').waitFor();
  await page.getByText('Walking to your destination').waitFor({ state: 'hidden' });
  await button(page, /Go there · Lift/).click();
  // Either upper floor will do, because the test does not depend on where the lift goes first.
  await page.getByRole('img', { name: /^Map · (First|Second) floor$/ }).waitFor();

  await page.keyboard.press('Control+k');
  await page.getByRole('combobox').fill('studio');
  await page.getByRole('group', { name: 'Other offices' }).getByRole('option').click();
  await page.getByRole('img', { name: 'Map · Ground floor' }).waitFor();
  await seesPlace(page, 'Corridor');
  await expectAddress(page, '/sample/studio');
});

test('the long address becomes the short one, and a failure says what to do', async () => {
  const page = await computer('manager');
  // Set up before the visit and used up by one request, so the first snapshot fails and "Try
  // again" gets through.
  await page.route('**/snapshot', (route) => route.abort(), { times: 1 });
  await page.goto(`${app.origin}/app/${SAMPLE_COMPANY_ID}/world/${SAMPLE_STUDIO_ID}?room=meeting`);
  await page.getByRole('alert').getByText('We couldn’t open this workplace').waitFor();
  // The address is shortened even though the office did not open, and it keeps the room, which is
  // where the retry then leads.
  await expectAddress(page, '/sample/studio?room=meeting');
  expect(await accessibilityFaults(page)).toEqual([]);
  await button(page, 'Try again').click();
  await seesPlace(page, 'Meeting Room');

  // Without a world the address leads to the office that was visited last.
  await page.goto(`${app.origin}/app/sample/world`);
  await expectAddress(page, '/sample/studio');
});
