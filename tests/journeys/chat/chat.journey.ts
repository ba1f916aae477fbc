/*
 * Plays chat between two or more visitors in real browser pages, each acting on one page and then
 * waiting for the effect on the other, so that delivery through the service is tested along with
 * the drawing. The steps of a test build on each other: a message sent early is later edited,
 * forwarded or searched for, and is found again by a piece of its text. Shared helpers find rows,
 * messages and composers, while the constants and functions below cover menus, the launcher and
 * the unread count. The last test reads the event stream itself inside the desktop application.
 */
import type { Page, Route } from 'playwright';
import { expect, test } from 'vitest';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { HOUR_MS } from '#service/frame/clock.ts';
import { SAMPLE_COMPANY_ID, sampleId } from '#service/sample/ids.ts';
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
import { installDesktop, routeOf } from '#tests/support/desktop/desktop.ts';
import { plateOf, seesPeople } from '#tests/support/in-office.ts';
import { enterUndrawnOffice, openInSheet } from '#tests/support/in-sheet.ts';
import { prepareVisits } from '#tests/support/visits.ts';

/**
 * Everything taken from here is a function, called only while a test runs and not while the file
 * loads.
 */
const { url, built, newVisitor, clock, service } = prepareVisits({ strictness: 'specified' });

/**
 * The exact match matters because one label may be contained in another, and a locator that fits
 * two entries makes the click fail.
 */
const menuItem = (page: Page, name: string) => page.getByRole('menuitem', { name, exact: true });
const launcher = (page: Page) => page.locator('.app-chat-launcher');
/**
 * A title such as "(3) Messages" gives 3, and a title without a leading number gives 0. A title
 * that has not caught up yet looks the same as nothing unread, so callers poll when they expect a
 * change.
 */
const unreadOf = async (page: Page) => Number(/^\((\d+)\)/.exec(await page.title())?.[1] ?? 0);

/** Layla on the Messages page, Yusuf in the office. */
async function twoPeople() {
  // The awaits inside the array run one after the other, so the owner's page exists before the
  // employee's is made. Only the loading that follows runs side by side.
  const [layla, yusuf] = [await newVisitor({ as: 'owner' }), await newVisitor({ as: 'employee' })];
  await Promise.all([layla.goto(url(MESSAGES)), enterUndrawnOffice(yusuf, url())]);
  // The title follows a moment after the page.
  await expect.poll(() => unreadOf(yusuf)).toBeGreaterThan(0);
  return { layla, yusuf };
}

/**
 * The same label serves the button that opens the menu and one of its entries, so `kind` may be
 * "New message" again, as in the direct chat.
 */
async function begin(page: Page, kind: string): Promise<void> {
  await button(page, 'New message').click();
  await menuItem(page, kind).click();
}

test('a direct chat between the dashboard and the office', async () => {
  const { layla, yusuf } = await twoPeople();
  // The sample already leaves him unread messages, so the count is compared with this start: from
  // 2, say, it must go to 3 on her message and back to 2 once he has read it.
  const unread = await unreadOf(yusuf);
  await begin(layla, 'New message');
  await layla
    .locator('.app-chat-new')
    .getByRole('button', { name: /^Yusuf Karim/ })
    .click();
  await say(layla, 'Are the samples here?');
  await expect.poll(() => unreadOf(yusuf)).toBe(unread + 1);
  // An element in the document's head is never visible, so the default wait would time out; being
  // attached is enough.
  await yusuf.locator('link[rel="icon"][href^="data:image/png"]').waitFor({ state: 'attached' });

  // He reads, types and answers. The keys that would walk stay in the composer.
  const place = () => yusuf.locator('.velkari-map .self').getAttribute('transform');
  // His place on the map is taken before the typing and compared afterwards. "was sad" holds no
  // letters but W, A, S and D, so a key that slipped through to the office would move him.
  const before = await place();
  await launcher(yusuf).click();
  await rowOf(yusuf, 'Layla Haddad').click();
  await layla.getByText('Seen by Yusuf Karim').waitFor({ state: 'attached' });
  await expect.poll(() => unreadOf(yusuf)).toBe(unread);
  // The pause between the keys spreads seven characters over some 400 ms, as a person would type.
  await yusuf.keyboard.type('was sad', { delay: 60 });
  await layla.getByText('Yusuf Karim typing…').waitFor();
  expect(await place()).toBe(before);
  // The slip in "Mnday" is needed: the edit below corrects it, and a search for "Monday" on
  // Layla's page can match only once the edit has reached her.
  await say(yusuf, 'They came on Mnday');
  // The message is hovered over first, as the button for reactions belongs to the message under
  // the pointer.
  await messageOf(layla, 'Mnday').hover();
  await button(layla, 'React').click();
  await button(layla, 'React with 👍').click();
  await messageOf(yusuf, 'Mnday').getByText('👍').waitFor();

  await composerOf(yusuf).press('ArrowUp');
  await yusuf.getByRole('textbox', { name: 'Edit' }).fill('They came on Monday');
  await yusuf.keyboard.press('Enter');
  await messageOf(layla, 'Monday').getByText('(edited)').waitFor();

  // Only "Undo" keeps a message: a second deletion, or closing the window, sends the waiting one.
  for (const text of ['Kept', 'First slip', 'Second slip']) await say(yusuf, text);
  // All three must have been sent before the deletions begin. Otherwise a message missing from her
  // page could be one that never arrived.
  await messageOf(layla, 'Second slip').waitFor();
  await chooseFor(yusuf, 'Kept', 'Delete for everyone');
  await button(yusuf, 'Undo').click();
  // This deletion is still waiting when the next one starts, and the second is still waiting when
  // Escape closes the window. The two slips thus cover both ways in which a waiting deletion is
  // sent.
  await chooseFor(yusuf, 'First slip', 'Delete for everyone');
  await chooseFor(yusuf, 'Second slip', 'Delete for everyone');
  await yusuf.keyboard.press('Escape');
  // `nth` counts from zero, so this waits for the second such notice: both slips must be gone, not
  // just one.
  await messageOf(layla, 'This message was deleted').nth(1).waitFor();
  expect(await messageOf(layla, 'Kept').count()).toBe(1);
  // The window is closed by now, which is why Yusuf has to use the launcher again before he can
  // play the recording.
  expect(await yusuf.getByRole('dialog').count()).toBe(0);

  // A file and a voice note.
  const file = { name: 'plan.svg', mimeType: 'image/svg+xml', buffer: Buffer.from('<svg/>') };
  // The file goes straight into the input, since a page cannot drive the system's file picker.
  await layla.locator('.app-chat-composer input[type="file"]').setInputFiles(file);
  await layla.locator('.app-chat-pending').getByText('plan.svg').waitFor();
  await button(layla, 'Send').click();
  await button(layla, 'Voice message').click();
  // Stopping waits for a full second of sound, so that the recording has a length and its playback
  // can move on from zero.
  await layla.getByText('0:01').waitFor();
  await button(layla, 'Stop').click();
  await button(layla, 'Use this recording').click();
  await button(layla, 'Send').click();
  await launcher(yusuf).click();
  await rowOf(yusuf, 'Layla Haddad').click();
  await button(yusuf, 'Play').click();
  // The wait goes on while the value is falsy, which covers both a missing audio element and a
  // `currentTime` of 0. It ends only when the sound really plays.
  await yusuf.waitForFunction(
    () => document.querySelector<HTMLAudioElement>('.app-chat-msg audio')?.currentTime,
  );
  // The wait is set up before the click, since a download that began earlier would be missed. The
  // promise is awaited only afterwards.
  const download = yusuf.waitForEvent('download');
  await yusuf.getByRole('link', { name: /plan\.svg/ }).click();
  expect((await download).suggestedFilename()).toBe('plan.svg');
  await composerOf(layla).click();
  expect(await accessibilityFaults(layla)).toEqual([]);

  // This text is never sent. After the reload the field may be filled a moment late, hence the
  // poll.
  await composerOf(layla).fill('Half a thou');
  await layla.reload();
  await expect.poll(() => composerOf(layla).inputValue()).toBe('Half a thou');
});

test('a group and a channel: mention, thread, poll, pin, forward, search and for later', async () => {
  const { layla, yusuf } = await twoPeople();
  await begin(layla, 'New group');
  await layla.getByLabel('Group name').fill('Tiles');
  await layla.getByRole('checkbox', { name: 'Yusuf Karim' }).click();
  expect(await accessibilityFaults(layla)).toEqual([]);
  await button(layla, 'Create group').click();
  await composerOf(layla).pressSequentially('Terrazzo or slate @Yus');
  await layla.keyboard.press('Enter');
  await layla.keyboard.press('Enter');

  await launcher(yusuf).click();
  await rowOf(yusuf, 'Tiles').click();
  await messageOf(yusuf, 'Terrazzo').getByText('@Yusuf Karim').waitFor();
  await chooseFor(yusuf, 'Terrazzo', 'Reply in thread');
  await yusuf.getByPlaceholder('Reply in the thread…').fill('Slate wears better');
  await yusuf.keyboard.press('Enter');
  await layla.locator('.app-chat-threadlink').click();
  await layla.getByRole('region', { name: 'Thread' }).getByText('Slate wears better').waitFor();
  await button(layla, 'Close').click();
  await button(yusuf, 'Close').click();

  // A locator is looked up anew at each use, so this one serves again for the scheduled message.
  // It is held to the composer because other parts of the page may have a "More" button too.
  const more = layla.locator('.app-chat-composer').getByRole('button', { name: 'More' });
  await more.click();
  await menuItem(layla, 'Poll').click();
  await layla.getByLabel('Question').fill('Which grout?');
  await layla.getByLabel('Option 1').fill('Sand');
  await layla.getByLabel('Option 2').fill('Charcoal');
  await button(layla, 'Send poll').click();
  await messageOf(yusuf, 'Which grout?').getByText('Charcoal').click();
  await layla.getByText('1 voted').waitFor();

  await chooseFor(layla, 'Terrazzo', 'Pin');
  await button(layla, 'Details').click();
  // The search is held to the details, since the message itself also shows "Terrazzo" in the
  // conversation.
  await layla.getByRole('region', { name: 'Details' }).getByText('Terrazzo').waitFor();
  expect(await accessibilityFaults(layla)).toEqual([]);
  await button(layla, 'Close').click();
  await chooseFor(layla, 'Terrazzo', 'In 20 minutes');
  await composerOf(layla).fill('Order them today');
  await more.click();
  await menuItem(layla, 'In 1 hour').click();
  await layla.getByText(/^Scheduled for/).waitFor();
  // Both the reminder and the scheduled message must be seen here before the clock moves, as the
  // message leaves the list of what is still to come once it is sent.
  await button(layla, 'Saved').click();
  await layla.getByRole('button', { name: /^Tiles ⏰.*Terrazzo/ }).waitFor();
  await layla.locator('.app-chat-entry', { hasText: 'Order them today' }).waitFor();
  await button(layla, 'Close').click();
  // One hour and one minute go by at once, 3,660,000 ms, which takes the service past the time
  // chosen with "In 1 hour" without a real wait.
  await clock().advance(HOUR_MS + 60_000);
  await messageOf(yusuf, 'Order them today').waitFor();

  // He finds her new channel, joins it, and gets the message forwarded there.
  await begin(layla, 'New channel');
  await layla.getByLabel('Channel name').fill('Floors');
  await button(layla, 'Create channel').click();
  await layla.getByText('This is the start of the conversation. Say hello.').waitFor();
  await button(yusuf, 'Back').click();
  await begin(yusuf, 'Browse channels');
  await yusuf.locator('.app-chat-item', { hasText: 'Floors' }).getByText('Join').click();
  // Creating the channel left Layla in "Floors", so she goes back to the group that holds the
  // message to forward.
  await rowOf(layla, 'Tiles').click();
  await chooseFor(layla, 'Terrazzo', 'Forward');
  await layla.getByRole('dialog').getByRole('button', { name: 'Floors' }).click();
  await messageOf(yusuf, 'Forwarded from Layla Haddad').waitFor();

  await button(yusuf, 'Back').click();
  await yusuf.getByRole('dialog').getByLabel('Search', { exact: true }).click();
  await yusuf.keyboard.type('terrazzo');
  // The row is found by the name of its chat, and the `mark` inside it shows that the searched
  // word is what brought it up.
  await yusuf
    .getByRole('button', { name: /^Tiles/ })
    .locator('mark')
    .click();
  await yusuf.locator('[data-highlight]', { hasText: 'Terrazzo' }).waitFor();

  await button(yusuf, 'Details').click();
  await button(yusuf, 'Leave group').click();
  await button(yusuf, 'Leave').click();
  // His list must be there before "Tiles" is counted. On a list not yet drawn the count would be 0
  // as well and prove nothing.
  await rowOf(yusuf, 'Floors').waitFor();
  expect(await rowOf(yusuf, 'Tiles').count()).toBe(0);
});

test('side by side in the office: a name plate opens the chat, bubbles, and video tiles', async () => {
  const [layla, sarah] = [await newVisitor({ as: 'owner' }), await newVisitor({ as: 'manager' })];
  await Promise.all([layla, sarah].map((page) => enterUndrawnOffice(page, url())));
  await seesPeople(layla, 2);

  await plateOf(layla, 'Sarah Mitchell').click();
  await button(layla, 'Message').click();
  await say(layla, 'Coffee *now*?');
  // The asterisks are formatting, so the bubble's accessible name reads "Coffee now?" without
  // them.
  await sarah.getByRole('status', { name: 'Layla Haddad: Coffee now?' }).waitFor();

  const tile = (page: Page, name: string) => page.locator(`video[aria-label="${name}"]`);
  // `videoWidth` stays 0 until the element knows the size of its picture, so a value above 0 shows
  // that a stream arrived and not merely that a tile was drawn.
  const plays = (page: Page, name: string) =>
    expect
      .poll(() => tile(page, name).evaluate((video: HTMLVideoElement) => video.videoWidth))
      .toBeGreaterThan(0);
  await button(layla, 'Turn the camera on').click();
  await button(sarah, 'Share your screen').click();
  await plays(layla, 'You · Camera');
  await plays(sarah, 'Layla Haddad · Camera');
  await plays(layla, 'Sarah Mitchell · Screen');
  await layla.locator('figure[data-kind="screen"]').getByLabel('Enlarge').click();
  await layla.locator('.velkari-huddle[data-large]').waitFor();
  // The shared screen is the enlarged tile on Layla's page, so its end must also take her view
  // back to the normal size.
  await button(sarah, 'Stop sharing your screen').click();
  await layla.locator('.velkari-huddle:not([data-large])').waitFor();

  // The replacement holds only for Sarah's page as it is now loaded, and must come before her
  // click. "NotReadableError" is the browser's name for a device that is there but cannot be
  // opened.
  await sarah.evaluate(() => {
    navigator.mediaDevices.getUserMedia = () =>
      Promise.reject(new DOMException('', 'NotReadableError'));
  });
  await button(sarah, 'Turn the camera on').click();
  await sarah.locator('.velkari-huddle').getByText('Another app is using the camera.').waitFor();
});

test('a link opens its chat in the office, where a call posts its address and keeps the draft', async () => {
  const page = await newVisitor({ as: 'owner' });
  // The dock's code comes late, when the panel's own chats have begun to show in its place.
  const afterPanel = (route: Route) =>
    page.waitForSelector('.cm-chat-list li').then(() => route.continue());
  // The route is laid before the office is entered, or the script could pass unhindered. With
  // `times: 1` only the first request is held back.
  await page.route(/world-messenger-dock.*\.js/, afterPanel, { times: 1 });
  await enterUndrawnOffice(page, url());
  // The function runs inside the page and cannot see the test's variables, so the path is handed
  // over as its argument.
  await page.evaluate(
    (detail) => dispatchEvent(new CustomEvent('velkari:open-dashboard', { detail })),
    { path: `messages/${sampleId('chat saffron')}` },
  );
  await messageOf(page, 'door chime').waitFor();
  await composerOf(page).fill('Before I forget');
  await button(page, 'Call').click();
  await page.locator('#vk-world-messenger').waitFor({ state: 'detached' });
  await page.getByRole('heading', { name: 'Saffron Café opening' }).waitFor();
  // The panel must not cover the button, however little room is beside it.
  await page.setViewportSize({ width: 800, height: 700 });
  // Playwright clicks only where the button itself would receive the click, so a panel lying over
  // it makes this line fail.
  await button(page, /^Messages/).click();
  await page.locator('.communications-shell').waitFor({ state: 'detached' });

  // The same chat now opens as a full page, where the draft typed in the office must turn up
  // again.
  await page.goto(url(`${MESSAGES}/${sampleId('chat saffron')}`));
  const link = messageOf(page, '📞 Join the call').getByRole('link');
  expect(await link.getAttribute('href')).toMatch(/\/app\/sample\/meetings\?meeting=/);
  await expect.poll(() => composerOf(page).inputValue()).toBe('Before I forget');
});

test('"Message" in the sheet opens the chat beside it, and a link leads to its message', async () => {
  // The ids count from zero, so `messageIds[4]` belongs to the fifth message. The full stop in
  // "Note 5." below keeps the text from matching notes 50 to 59.
  const { id, messageIds } = await addLongChat(service(), 60);
  const page = await newVisitor({ as: 'owner' });
  const sheet = await openInSheet(page, url(), 'people');
  await sheet.getByRole('searchbox').fill('sarah');
  await sheet.getByRole('button', { name: /^Send a message: .*Sarah Mitchell/ }).click();
  await page.locator('.app-chat-thread[aria-label="Sarah Mitchell"] textarea:focus').waitFor();
  // The sheet must still hold its search, which shows that the chat opened beside it and did not
  // replace it.
  expect(await sheet.getByRole('searchbox').inputValue()).toBe('sarah');

  await page.evaluate(
    (detail) => dispatchEvent(new CustomEvent('velkari:open-dashboard', { detail })),
    { path: `messages/${id}?message=${messageIds[4]}` },
  );
  await page.locator('[data-highlight]', { hasText: 'Note 5.' }).waitFor();
});

test('the desktop application passes on each event of the stream as it comes', async () => {
  const computer = await installDesktop({ origin: url(), built: built() }, { has3d: false });
  const desktop = await computer.start();
  const { page } = desktop;
  await page.getByLabel(/email/i).fill('owner@sample.example');
  await page.getByLabel(/^Password/).fill(SAMPLE_PASSWORD);
  await button(page, 'Sign in').click();
  await expect.poll(() => routeOf(desktop)).toMatch(/^(\/app)?\/sample/);

  // The handle refers to the array inside the page. The piping is not awaited, so the array is
  // returned at once and goes on growing, and each later `heard()` reads what has come in so far.
  const stream = await page.evaluateHandle(async (address) => {
    const heard: string[] = [];
    const { body } = await fetch(address, { headers: { Accept: 'text/event-stream' } });
    const sink = new WritableStream({ write: (text) => void heard.push(text) });
    body?.pipeThrough(new TextDecoderStream()).pipeTo(sink).catch(console.debug);
    return heard;
  }, `/api/v1/organizations/${SAMPLE_COMPANY_ID}/communications/stream`);
  const heard = () => stream.evaluate((texts) => texts.join(''));
  // The stream must be open before anything is posted, or the event could go out with nobody
  // listening.
  await expect.poll(heard).toContain('ready');
  const id = sampleId('chat marina');
  await service().store.transaction(() => postAs(service(), 'manager', id, 'Through the shell'));
  await expect.poll(heard).toContain(id);
});
