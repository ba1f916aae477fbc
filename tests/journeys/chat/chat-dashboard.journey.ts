/*
 * Exercises the chat in its dock and on its full page: toasts, drafts, addresses, read marks,
 * scrolling and failed sends. Layla is the one in the browser, on one page or two, while messages
 * from Sarah are written straight into the service and must reach the open page by themselves.
 * Network trouble is made with Playwright routes, where a route added later is asked before an
 * earlier one, and several tests depend on that order. The last test runs a server of its own,
 * because it has to stop and restart it.
 */
import { EventEmitter, once } from 'node:events';
import type { Page } from 'playwright';
import { expect, onTestFinished, test } from 'vitest';
import { PUBLIC_DIRECTORY, SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { sampleId } from '#service/sample/ids.ts';
import { startServer } from '#service/server.ts';
import { temporaryDirectory } from '#service/testing/data-directory.ts';
import { serveStaticFiles } from '#service/web/static-files.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import {
  addLongChat,
  chooseFor,
  composerOf,
  MESSAGES,
  messageOf,
  postAs,
  rowOf,
  say,
} from '#tests/support/areas/chat.ts';
import { button } from '#tests/support/controls.ts';
import { signInAs } from '#tests/support/sign-in.ts';
import { expectAddress, prepareVisits } from '#tests/support/visits.ts';

const { url, built, service, newVisitor } = prepareVisits();

const MARINA = sampleId('chat marina');
const SAFFRON = sampleId('chat saffron');

/**
 * Posts as the manager without a browser. Callers await it, so the message is stored before they
 * look for its effect.
 */
const sarahSays = (id: string, body: string) =>
  service().store.transaction(() => postAs(service(), 'manager', id, body));

/**
 * Gives the pixels left below the visible part of the log: 2000 high, scrolled by 1400 and 600
 * visible leaves 0, the very end. Callers accept anything under 2 because scroll positions can be
 * fractional.
 */
const hiddenBelow = (page: Page) =>
  page.getByRole('log').evaluate((log) => log.scrollHeight - log.scrollTop - log.clientHeight);

async function laylaAt(path: string): Promise<Page> {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(path));
  return page;
}

test('a toast opens the dock, Escape closes one layer, and the dock grows into the page', async () => {
  const page = await laylaAt('/app/sample/files');
  const launcher = page.getByRole('button', { name: /^Messages, \d+ unread/ });
  const dock = page.getByRole('dialog', { name: 'Messages' });
  await launcher.waitFor();
  // Both an image with a script and a script link must appear as plain text, so the message is
  // later checked to contain neither an image nor a link.
  await sarahSays(MARINA, '<img src=x onerror=alert(1)> [here](javascript:alert(1))');
  await page.getByRole('button', { name: /^Marina Bay lobby Sarah Mitchell: <img/ }).click();
  await messageOf(page, 'onerror').waitFor();
  expect(await messageOf(page, 'onerror').locator('img, a').count()).toBe(0);
  expect(await accessibilityFaults(page)).toEqual([]);

  await page.getByRole('button', { name: /^Open Palette warm/ }).click();
  await page.getByRole('link', { name: 'Download' }).waitFor();
  // The first Escape closes the picture and must leave the dock open. The second closes the dock
  // and returns the focus to the launcher, which is why Enter alone opens it again.
  await page.keyboard.press('Escape');
  await page.getByRole('link', { name: 'Download' }).waitFor({ state: 'detached' });
  await dock.waitFor();
  await page.keyboard.press('Escape');
  await page.locator('.app-chat-launcher:focus[aria-expanded="false"]').waitFor();

  await page.keyboard.press('Enter');
  await button(page, 'My status').click();
  await button(page, '🌴 On vacation').click();
  await button(page, 'Save').click();
  await rowOf(page, 'Saffron Café opening').click();
  await button(page, 'Open as a full page').click();
  await expectAddress(page, `${MESSAGES}/${SAFFRON}`);
  await button(page, 'Details').click();
  await page.getByText('🌴 On vacation').waitFor();
});

test('while one chat is open, a message in another shows and leads there', async () => {
  const page = await laylaAt('/app/sample/files');
  await page.getByRole('button', { name: /^Messages, \d+ unread/ }).click();
  await rowOf(page, 'Saffron Café opening').click();
  await composerOf(page).fill('Half a sentence');
  await sarahSays(MARINA, 'Can you come to the door?');
  await page.getByRole('button', { name: /Can you come to the door/ }).click();
  await messageOf(page, 'Can you come to the door').waitFor();

  // The same is tried at the width of a phone, this time from the full page, where following the
  // toast must also change the address.
  await page.setViewportSize({ width: 390, height: 800 });
  await page.goto(url(`${MESSAGES}/${MARINA}`));
  await composerOf(page).waitFor();
  await sarahSays(SAFFRON, 'And now to the café?');
  await page.getByRole('button', { name: /And now to the café/ }).click();
  await expectAddress(page, `${MESSAGES}/${SAFFRON}`);
});

test('a draft that was finished and sent on another device leaves this one’s field', async () => {
  const laptop = await laylaAt(`${MESSAGES}/${MARINA}`);
  // Listening starts before typing so that the saving of the draft is not missed. The second
  // device is opened only after it, or it could load the chat without the draft.
  const saved = laptop.waitForResponse((answer) => answer.url().endsWith('/draft'));
  await composerOf(laptop).fill('The samples');
  await saved;
  const phone = await laylaAt(`${MESSAGES}/${MARINA}`);
  await expect.poll(() => composerOf(phone).inputValue()).toBe('The samples');
  await say(phone, 'The samples are here');
  await messageOf(laptop, 'The samples are here').waitFor();
  // The laptop still held "The samples", the beginning of what was sent elsewhere, so its field
  // empties. "Only here" below is text of its own and has to survive a message sent from the
  // phone.
  await expect.poll(() => composerOf(laptop).inputValue()).toBe('');

  await composerOf(laptop).fill('Only here');
  await say(phone, 'Something else');
  await messageOf(laptop, 'Something else').waitFor();
  expect(await composerOf(laptop).inputValue()).toBe('Only here');
});

test('the address and the open conversation follow each other', async () => {
  const page = await laylaAt(`${MESSAGES}?conversation=${MARINA}`);
  const shows = (name: string) => page.getByRole('heading', { name, exact: true }).waitFor();
  await expectAddress(page, `${MESSAGES}/${MARINA}`);
  await shows('Marina Bay lobby');
  await rowOf(page, 'Saffron Café opening').click();
  await shows('Saffron Café opening');
  // Going back returns to the earlier chat, so opening a chat from the list must add a step to the
  // browser's history.
  await page.goBack();
  await shows('Marina Bay lobby');

  // Marking a message unread also leaves the chat: the address falls back to the list, where the
  // row then carries the unread mark.
  await chooseFor(page, 'The electrician', 'Mark unread');
  await expectAddress(page, MESSAGES);
  await rowOf(page, 'Marina Bay lobby')
    .getByLabel(/unread$/)
    .waitFor();

  await page.goto(url(`${MESSAGES}?general=1`));
  await shows('General');
  // The general chat is asked for by a flag and ends at an address with its own id, 36 characters
  // of hexadecimal digits and hyphens. A random id, which belongs to no chat, must give an alert.
  await page.waitForURL(/messages\/[\da-f-]{36}$/);
  await page.goto(url(`${MESSAGES}/${crypto.randomUUID()}`));
  await page.getByRole('alert').waitFor();
});

test('a message beneath a dialog or a call counts as read once it is in sight', async () => {
  const page = await laylaAt(`${MESSAGES}/${SAFFRON}`);
  await messageOf(page, 'door chime').waitFor();
  const unread = rowOf(page, 'Saffron Café opening').getByLabel(/unread$/);

  // The shortcut lays a dialog over the open chat. A message arriving beneath it stays unread
  // until Escape uncovers it.
  await page.keyboard.press('Control+k');
  await sarahSays(SAFFRON, 'The client is here');
  await unread.waitFor();
  await page.keyboard.press('Escape');
  await unread.waitFor({ state: 'detached' });

  await button(page, 'Call').click();
  await page.locator('.communications-shell[data-room]').waitFor();
  await sarahSays(SAFFRON, 'The client has gone');
  // Asks only that the mark is in the document, not that it is visible, because the call lies over
  // the list at this point.
  await unread.waitFor({ state: 'attached' });
  await button(page, 'Move to the side').click();
  await unread.waitFor({ state: 'detached' });
  // Beside it, one writes, and presses the buttons of the chat.
  await composerOf(page).fill('Here is the plan');
  await button(page, 'Send').click();
  await button(page, 'Details').click();
});

test('older and newer messages leave the place as it is, and a link finds an old one', async () => {
  const { id, messageIds } = await addLongChat(service(), 200);
  const page = await laylaAt(`${MESSAGES}/${id}`);
  const log = page.getByRole('log');
  // Without a box the result is NaN, and every comparison with NaN is false, so a message that
  // cannot be found fails the checks instead of passing as position 0.
  const topOf = async (text: string) =>
    (await messageOf(page, text).boundingBox())?.y ?? Number.NaN;
  await messageOf(page, 'Note 200.').waitFor();

  const held = new EventEmitter();
  // One promise holds back the requests for older messages. Once released it stays settled, so
  // later requests pass without delay.
  const isReleased = once(held, 'release');
  await page.route(/messages\?.*before=/, (route) => isReleased.then(() => route.continue()));
  await log.evaluate((element) => element.scrollTo(0, 150));
  // The disabled button shows that loading has begun. Position and count are taken while the
  // answer is held, which gives a fixed state to compare with.
  await page.locator('.app-chat-earlier :disabled').waitFor();
  const [place, loaded] = [await topOf('Note 190.'), await messageOf(page, 'Note').count()];
  held.emit('release');
  // nth counts from zero, so with 50 messages loaded this waits for the 51st. Note 190 may then
  // have moved by less than a pixel, although older messages were added above it.
  await messageOf(page, 'Note').nth(loaded).waitFor();
  expect(Math.abs((await topOf('Note 190.')) - place)).toBeLessThan(1);

  await sarahSays(id, 'Something new');
  await button(page, 'Latest messages').waitFor();
  expect(Math.abs((await topOf('Note 190.')) - place)).toBeLessThan(1);
  // A message from someone else leaves the place alone and offers a button, whereas one's own
  // takes the log to its end.
  await say(page, 'My answer');
  await button(page, 'Latest messages').waitFor({ state: 'detached' });
  expect(await hiddenBelow(page)).toBeLessThan(2);

  // The list of ids starts at zero, so index 49 is "Note 50.". The message parameter then leaves
  // the address, and the note must lie in the middle part of the window, between 150 and 650
  // pixels from the top.
  await page.goto(url(`${MESSAGES}/${id}?message=${messageIds[49]}`));
  await page.locator('[data-highlight]', { hasText: 'Note 50.' }).waitFor();
  await expectAddress(page, `${MESSAGES}/${id}`);
  expect(await messageOf(page, 'Note').count()).toBe(200);
  expect(await topOf('Note 50.')).toBeGreaterThan(150);
  expect(await topOf('Note 50.')).toBeLessThan(650);
});

test('without a network nothing written is lost, and each failure is said', async () => {
  const page = await laylaAt(`${MESSAGES}/${SAFFRON}`);
  const unreachable = page.getByRole('alert').filter({ hasText: 'could not be reached' });
  await messageOf(page, 'door chime').waitFor();
  // Reading still works and anything that writes is cut off, so the pages load while calls,
  // channels, messages and uploads fail.
  await page.route(/communications/, (route) =>
    route.request().method() === 'GET' ? route.continue() : route.abort(),
  );
  await button(page, 'Call').click();
  // Dismissing this alert matters for the next step, which waits for the same words and would
  // otherwise be satisfied by the old one.
  await unreachable.getByLabel('Dismiss').click();

  await button(page, 'New message').click();
  await page.getByRole('menuitem', { name: 'New channel' }).click();
  await page.getByLabel('Channel name').fill('Lighting');
  await button(page, 'Create channel').click();
  await unreachable.waitFor();
  expect(await page.getByLabel('Channel name').inputValue()).toBe('Lighting');

  await rowOf(page, 'Saffron Café opening').click();
  await say(page, 'Kept for later');
  await messageOf(page, 'Kept for later').getByText('Not sent').waitFor();
  const plan = { name: 'plan.txt', mimeType: 'text/plain', buffer: Buffer.from('The plan') };
  await page.locator('.app-chat-composer input[type="file"]').setInputFiles(plan);
  await button(page, 'Try again').waitFor();
  await composerOf(page).fill('Half a thought');
  await expect.poll(() => hiddenBelow(page)).toBeLessThan(2);
  // Being newer, this route lets file uploads through while other writes stay blocked, so the
  // retry can succeed for the file alone.
  await page.route(/files\?name/, (route) => route.continue());
  await button(page, 'Try again').click();
  await page.locator('.app-chat-pending-file:not([data-tone])', { hasText: 'plan.txt' }).waitFor();

  // The reload happens while writes are still cut off. The unsent message and the half-written
  // text therefore cannot have come back from the service and must have been kept in the browser.
  await page.reload();
  await page.unrouteAll();
  await messageOf(page, 'Kept for later').getByText('Send again').click();
  await messageOf(page, 'Kept for later').locator('.app-chat-ticks').waitFor();
  await expect.poll(() => composerOf(page).inputValue()).toBe('Half a thought');
  await composerOf(page).press('Enter');
  await messageOf(page, 'Half a thought').getByText('plan.txt').waitFor();
});

test('after a lost answer and a restart of the service, each message is there once', async () => {
  // Both starts share these settings. The same data directory is what lets the second server know
  // what the first one stored.
  const settings = {
    dataDirectory: await temporaryDirectory(),
    samplePassword: SAMPLE_PASSWORD,
    serveWeb: serveStaticFiles({ built: built(), publicFiles: PUBLIC_DIRECTORY }),
  };
  let server = await startServer({ ...settings, port: 0 });
  // Reads the variable when the test ends, so it closes the restarted server and not the first
  // one.
  onTestFinished(() => server.close());
  const page = await newVisitor();
  await signInAs(page, server.origin, 'owner');
  await page.goto(`${server.origin}${MESSAGES}/${SAFFRON}`);
  await messageOf(page, 'door chime').waitFor();

  // The service takes the first message, and nothing comes back.
  await page.route(/\/messages(\?|$)/, async (route) => {
    // Passes the request on to the service and throws the answer away, so "Taken" is stored
    // although the page sees a failure. Other texts are aborted without reaching the service.
    if (route.request().postData()?.includes('Taken')) await route.fetch();
    await route.abort();
  });
  await say(page, 'Taken');
  await messageOf(page, 'Taken').getByText('Not sent').waitFor();
  await server.close();
  await say(page, 'Never arrived');
  await messageOf(page, 'Never arrived').getByText('Not sent').waitFor();
  await page.getByRole('alert').first().waitFor();
  await composerOf(page).fill('Still typing');

  // Port 0 let the system pick a free port at first. The restart must reuse that number, or the
  // open page would be calling an address where nobody answers.
  server = await startServer({ ...settings, port: Number(new URL(server.origin).port) });
  // Matches addresses that end in "/messages", so sending works again while requests with a query
  // stay blocked by the older route.
  await page.route(/\/messages$/, (route) => route.continue());
  for (const text of ['Taken', 'Never arrived']) {
    // Each answer is awaited before the next message is sent again, which keeps the two in the
    // order checked at the end.
    const isAnswered = page.waitForResponse(/\/messages$/);
    await messageOf(page, text).getByText('Send again').click();
    await isAnswered;
  }
  expect(await composerOf(page).inputValue()).toBe('Still typing');
  await page.unrouteAll();
  await page.reload();
  await messageOf(page, 'Never arrived').waitFor();
  // Read after a reload, so the list reflects what the service holds. "Taken" was delivered twice
  // and must be there once, and the filter leaves out Layla's other messages.
  const sent = await page.locator('.app-chat-msg[data-mine] .app-chat-bubble').allInnerTexts();
  expect(sent.filter((text) => /Taken|Never/.test(text))).toEqual(['Taken', 'Never arrived']);
});
