/*
 * Plays agents and customers against a running service, each in a browser of their own, and checks
 * that what one side does shows up on the other. Customers write straight into the service through
 * `customerWrites` or use the chat page at `chatAddress`, while agents mostly begin with
 * `agentAt`, which returns once the inbox is listening. Outcomes are read from the pages, or from
 * the store through `received`. Several tests cut, hold back or lose a request on purpose, and the
 * route for that has to stand before the step that sends it. A change made with `setChat` is not
 * undone here, so a test that needs a certain setting makes it first.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import type { WidgetSettings } from '#contracts/support/widget.ts';
import { MAX_VISITOR_FILE_BYTES } from '#contracts/uploads.ts';
import { widgetEventsIn } from '#service/areas/support/analytics/widget-events.ts';
import {
  messagesForCustomer,
  visitorTypes,
} from '#service/areas/support/customer/customer-messages.ts';
import { supportId } from '#service/areas/support/sample/sample-setup.ts';
import { businessHoursOf, widgetsOf } from '#service/areas/support/setup-records.ts';
import { SECOND_MS } from '#service/frame/clock.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { customerWrites, deskOf, INBOX, replyBoxOf } from '#tests/support/areas/support-desk.ts';
import { button } from '#tests/support/controls.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { asksBeforeClosing, prepareVisits } from '#tests/support/visits.ts';

const { url, service, clock, newVisitor } = prepareVisits();

/**
 * `hasText` finds the text anywhere in the row, so a piece of the latest message serves as well as
 * a name. An action on a locator that matches two rows fails, so the text has to single out one.
 */
const row = (page: Page, name: string) => page.locator('.sup-row', { hasText: name });
const told = (page: Page, text: string) => page.getByRole('log').getByText(text).waitFor();
/**
 * Reads the store once and does not wait. A caller first waits until a page shows the message, or
 * the list may still be short.
 */
const received = (id: string) => messagesForCustomer(deskOf(service()), id).map(({ body }) => body);

const WEBSITE = supportId('widget website');
/**
 * With a dot and a handle added, the address opens the chat of the customer who wrote under that
 * handle.
 */
const chatAddress = () => `${deskOf(service()).secondOrigin}/chat/c/${WEBSITE}`;

/**
 * Merges at the top level alone: settings that are not named stay, but a nested one such as
 * `prechat` is replaced whole and must be given with all its parts. Reading the old settings
 * inside the transaction keeps the read and the write together.
 */
function setChat(change: Partial<WidgetSettings>) {
  const widgets = widgetsOf(deskOf(service()));
  return service().store.transaction(() =>
    widgets.update(WEBSITE, { settings: { ...widgets.get(WEBSITE).settings, ...change } }),
  );
}

/**
 * The wait for the stream is set up before the page is opened, as a response that came earlier
 * would be missed. It needs an inbox with at least one row. A test that aborts the stream cannot
 * use this, because an aborted request has no response to wait for; such tests open the page
 * themselves.
 */
async function agentAt(path: string, as = 'support'): Promise<Page> {
  const page = await newVisitor({ as });
  // The desk's own stream: what happens before it stands rings no bell.
  await Promise.all([page.waitForResponse('**/support/stream'), page.goto(url(path))]);
  await page.locator('.sup-row').first().waitFor();
  return page;
}

test('a customer is routed and rings the bell; one of two agents gets her, until it is resolved', async () => {
  const [priya, yusuf] = await Promise.all([agentAt(INBOX), agentAt(INBOX, 'employee')]);
  await priya.getByRole('combobox', { name: 'My availability' }).selectOption('online');
  await priya.locator('.sup-presence [data-status=online]').waitFor();
  const id = await customerWrites(service(), 'Dana', 'Does <b>oak</b> leak?');
  const lastChime = () => priya.evaluate(() => localStorage.getItem('velkari.support.bell.last'));
  // A sound cannot be heard from here, so the id that the bell leaves in the browser's storage
  // stands for it.
  await expect.poll(lastChime).toContain(id);
  await row(yusuf, 'Dana').getByText('Urgent').waitFor();
  for (const page of [priya, yusuf]) {
    await row(page, 'Dana').press('Enter');
    // The tags are part of the text looked for: were the message rendered as markup, they would be
    // gone and nothing would match.
    await told(page, 'Does <b>oak</b> leak?');
    await told(page, 'Routed by the company’s rules');
  }
  await priya.locator('.sup-header').getByText('Yusuf is viewing').waitFor();
  // Who came second learns at once, and not by the next signal half a minute later.
  await yusuf.locator('.sup-header').getByText('Priya is viewing').waitFor({ timeout: 10_000 });

  // His press is under way while hers arrives.
  await yusuf.route('**/take', async (route) => {
    // His request is held in this handler until her page shows that she has the conversation. That
    // fixes the order in which the service gets the two, however fast either browser is, and
    // `continue()` then lets his run into a conversation already taken.
    await button(priya, 'Take').click();
    await told(priya, 'took the conversation');
    await route.continue();
  });
  await button(yusuf, 'Take').click();
  await yusuf.getByText('Another agent already took this conversation.').waitFor();

  await service().store.transaction(() => visitorTypes(deskOf(service()), id, 'And waln'));
  await Promise.all([told(priya, 'And waln'), told(yusuf, 'Customer is typing…')]);
  // The words not yet sent are shown to the agent who took the conversation; the other learns just
  // that somebody types. His typing line has appeared by now, so a zero here is not merely early.
  expect(await yusuf.getByText('And waln').count()).toBe(0);

  await button(priya, 'Canned replies').click();
  await priya.getByRole('option', { name: 'Welcome' }).waitFor();
  await priya.keyboard.type('hello');
  await priya.keyboard.press('Enter');
  await yusuf.locator('.sup-header').getByText('Priya is replying…').waitFor();
  await priya.locator('.sup-composer input[type=file]').setInputFiles([
    { name: 'setup.exe', mimeType: 'application/x-msdownload', buffer: Buffer.from('MZ') },
    { name: 'stock.txt', mimeType: 'text/plain', buffer: Buffer.from('Oak: 4') },
  ]);
  await button(priya, 'Remove stock.txt').waitFor();
  await priya.getByText('This file type is not accepted.').waitFor();
  // The Enter before this one picked the canned reply into the box; this one sends it together
  // with stock.txt. The refusal of setup.exe has not cost the other file its place.
  await priya.keyboard.press('Enter');
  await yusuf.getByRole('link', { name: 'Download stock.txt' }).waitFor();
  await told(priya, 'The visitor is not looking at the chat.');
  // Five seconds is far below the half minute between two signals, so the end of her replying must
  // be passed on at once.
  await yusuf.locator('.sup-header').getByText('Priya is viewing').waitFor({ timeout: 5000 });

  await button(priya, 'Internal note').click();
  await replyBoxOf(priya).fill('She asked last year too');
  await priya.keyboard.press('Enter');
  await told(yusuf, 'She asked last year too');
  // Exactly two entries: the customer's question and the canned reply. The note, the half-typed
  // "And waln" and lines such as "took the conversation" must not be among what the customer gets.
  expect(received(id)).toEqual(['Does <b>oak</b> leak?', expect.stringContaining('Thank you')]);
  expect(await accessibilityFaults(priya)).toEqual([]);

  await button(priya, 'More ways to close').click();
  await priya.getByRole('menuitem', { name: 'Snooze for 1 hour' }).click();
  await row(yusuf, 'Dana').waitFor({ state: 'detached' });
  // A new message ends the snooze early: the row that had just left the list is back, found by its
  // latest words.
  await customerWrites(service(), 'Dana', 'And my invoice?');
  await row(yusuf, 'And my invoice?').waitFor();

  await priya.getByTitle('Assign / transfer').click();
  await priya.getByRole('dialog').getByRole('combobox').first().selectOption({ label: 'Billing' });
  await button(priya, 'Transfer').click();
  await told(yusuf, 'transferred the conversation');

  await replyBoxOf(yusuf).fill('It is on its way.');
  await button(yusuf, 'More ways to send').click();
  // The star in the pattern stops at a slash, so an address that goes on to `/reply` does not
  // match. The reply goes through undisturbed, and it is the answer to the closing that gets lost.
  await loseNextAnswer(yusuf, '**/support/tickets/*');
  await yusuf.getByRole('menuitem', { name: 'Send and resolve' }).click();
  await priya.getByText('This conversation is closed.').waitFor();
  // The next one opens: his page has seen that only the answer was lost.
  await row(yusuf, 'Dana').waitFor({ state: 'detached' });
  expect(await yusuf.locator('.sup-composer [role=alert]').count()).toBe(0);
});

test('a suggested answer that a customer presses is their message, and the agent sees it read', async () => {
  const handle = crypto.randomUUID();
  const id = await customerWrites(service(), handle, 'Hello');
  const agent = await agentAt(`${INBOX}/${id}`);
  const customer = await newVisitor();
  const { organizationId } = deskOf(service());
  // The height that does not fit into the composer: content of 320 pixels in a box of 300 gives
  // 20, and 0 means that nothing is cut off. The window is made low, and the measure is taken with
  // a suggested answer in place, when room is shortest.
  const hiddenHeight = () =>
    agent.locator('.sup-composer').evaluate((box) => box.scrollHeight - box.clientHeight);
  await agent.setViewportSize({ width: 1280, height: 600 });
  // One customer, reached by the same handle through two different chat pages. Both answers must
  // end up in the conversation `id`, which is why the last entry of `received(id)` is compared in
  // each round.
  for (const [address, answer] of [
    [`${chatAddress()}.${handle}`, 'Yes, please'],
    [
      url(`/local/customer/${organizationId}/${supportId('channel web')}?handle=${handle}`),
      'Not today',
    ],
  ] as const) {
    await button(agent, 'Add to reply').click();
    await agent.getByRole('textbox', { name: 'Suggested answer' }).fill(answer);
    await agent.keyboard.press('Enter');
    await button(agent, new RegExp(answer)).waitFor();
    expect(await hiddenHeight()).toBe(0);
    await replyBoxOf(agent).fill('Shall we deliver it?');
    await replyBoxOf(agent).press('Enter');
    await customer.goto(address);
    await button(customer, answer).click();
    await customer.locator('.own', { hasText: answer }).waitFor();
    // Once the answer stands as the customer's own message, its button has to be gone, so that it
    // cannot be pressed twice.
    expect(await button(customer, answer).count()).toBe(0);
    expect(received(id).at(-1)).toBe(answer);
    expect(await accessibilityFaults(customer)).toEqual([]);
  }
  // The agent wrote one message per round, and the customer's page showed each, which makes two
  // marks. `exact` leaves out longer texts that merely contain the word.
  await expect
    .poll(() => agent.getByRole('log').getByText('Read', { exact: true }).count())
    .toBe(2);
});

test('a visitor looks for help, says who they are, and follows the agent’s link into live support', async () => {
  const desk = deskOf(service());
  await setChat({ prechat: { enabled: true, name: 'required', email: 'optional', phone: 'off' } });
  const name = `Nadia ${crypto.randomUUID()}`;
  // The range is wide enough for whatever day the service's clock shows. The counts are taken
  // before the visit and compared as differences, so earlier events do not matter.
  const figures = () => widgetEventsIn(desk, WEBSITE, { from: '2000-01-01', to: '2999-12-31' });
  const { opens, starters, helpSearches, articleViews } = figures();
  const [agent, visitor] = await Promise.all([agentAt(INBOX, 'owner'), newVisitor()]);
  // Before the page loads: between its steady questions, Chromium can let one more pass.
  await visitor.route('**/help*', (route) => route.abort(), { times: 1 });
  await visitor.goto(chatAddress());
  await button(visitor, /^Find an answer/).click();
  await visitor.getByRole('searchbox').fill('warranty');
  await visitor.keyboard.press('Enter');
  await visitor.getByText('The search did not work. Try again.').waitFor();
  // The route dropped one request and is used up, so the same words, still in the box, now reach
  // the service.
  await visitor.keyboard.press('Enter');
  // Waiting for an article that does not fit the search to vanish makes sure that the click below
  // meets the results and not the list from before.
  await visitor.getByText('Delivery times and areas').waitFor({ state: 'detached' });
  await visitor.getByText('Warranty and repairs').click();
  await button(visitor, 'Back to the start').click();
  await button(visitor, /^Ask a question/).click();
  await visitor.getByLabel('Your message').fill('Is my <b>door</b> covered?');
  await visitor.keyboard.press('Enter');
  expect(await visitor.locator('.own').count()).toBe(0);
  // Because the name is required, the first Enter led to this form and sent nothing. The Enter
  // after the name sends the question typed before; the optional email stays empty.
  await visitor.getByLabel('Name').fill(name);
  await visitor.keyboard.press('Enter');
  await visitor.locator('.own', { hasText: 'Is my <b>door</b> covered?' }).waitFor();
  expect(await accessibilityFaults(visitor)).toEqual([]);

  await row(agent, name).click();
  await told(agent, 'Is my <b>door</b> covered?');
  await agent.getByRole('tab', { name: 'Details' }).click();
  await button(agent, 'Live support').click();
  await button(agent, 'Start live support').click();
  // The link opens a page of its own, so the context is asked for it, and before the click, or the
  // event could pass unnoticed.
  const [lobby] = await Promise.all([
    visitor.context().waitForEvent('page'),
    visitor.getByRole('link', { name: 'Join live support' }).click(),
  ]);
  await button(lobby, 'Join').waitFor();
  // Two starters were pressed, "Find an answer" and "Ask a question", hence 2. Enter was pressed
  // twice in the search, yet the first request never arrived, hence 1.
  await expect.poll(figures).toMatchObject({
    opens: opens + 1,
    starters: starters + 2,
    helpSearches: helpSearches + 1,
    articleViews: articleViews + 1,
  });
});

test('a file that a visitor may not send, or takes back, does not hold up their words', async () => {
  // With the form before the chat switched off, a message goes out at the first Enter.
  await setChat({ prechat: { enabled: false, name: 'off', email: 'off', phone: 'off' } });
  const visitor = await newVisitor();
  await visitor.goto(chatAddress());
  // Each file claims to be plain text and holds nothing but the letter a. That leaves the size as
  // the one thing wrong with film.txt, and the name as the one thing wrong with setup.exe.
  const attach = (name: string, size: number) =>
    visitor
      .locator('#composer input[type=file]')
      .setInputFiles({ name, mimeType: 'text/plain', buffer: Buffer.alloc(size, 'a') });
  await attach('film.txt', MAX_VISITOR_FILE_BYTES + 1);
  await visitor.getByText('Choose a file of at most 5 MB.').waitFor();
  await attach('setup.exe', 2);
  await visitor.getByLabel('Your message').fill('Here is my plan');
  await visitor.keyboard.press('Enter');
  // Unlike the file that was too large, this one is refused at sending and not at choosing. The
  // words stay in the box: the later press on "Send" sends them without their being typed again.
  await visitor.getByText('This file is not accepted.').waitFor();
  await attach('wrong.txt', 2);
  await button(visitor, 'Remove the file').click();
  await button(visitor, 'Send').click();
  await visitor.locator('.own', { hasText: 'Here is my plan' }).waitFor();
  expect(await visitor.locator('.own a').count()).toBe(0);
});

test('a chat that hides after hours stays with whoever is in a conversation, to the rating', async () => {
  const businessHoursId = supportId('hours studio');
  // An empty schedule has no open hours, so the chat counts as closed whatever time the clock
  // shows.
  await service().store.transaction(() =>
    businessHoursOf(deskOf(service())).update(businessHoursId, { schedule: {} }),
  );
  // Without business hours the chat is open, even with "hide" set. The conversation begins in that
  // state, and the hours are put in place afterwards.
  await setChat({ businessHoursId: null, offlineBehavior: 'hide' });
  const handle = crypto.randomUUID();
  const id = await customerWrites(service(), handle, 'Hello');
  const [visitor, stranger, agent] = await Promise.all([
    newVisitor(),
    newVisitor(),
    agentAt(`${INBOX}/${id}`),
  ]);
  await setChat({ businessHoursId });
  await loseNextAnswer(visitor, '**/messages*');
  // A rating that is aborted never reaches the service, whereas the message above does arrive and
  // loses just its answer. So the page must report the first and may stay silent about the second.
  await visitor.route('**/rating*', (route) => route.abort(), { times: 1 });
  await visitor.goto(`${chatAddress()}.${handle}`);
  await visitor.getByLabel('Your message').fill('Still here');
  await visitor.keyboard.press('Enter');
  await told(agent, 'Still here');
  // The page finds out by itself that only the answer was lost.
  await expect.poll(() => visitor.getByLabel('Your message').inputValue()).toBe('');
  expect(await visitor.getByRole('alert').count()).toBe(0);
  await visitor.context().setOffline(true);
  await visitor.getByText('No connection.').waitFor();
  await visitor.context().setOffline(false);
  await visitor.getByText('No connection.').waitFor({ state: 'hidden' });
  await stranger.goto(chatAddress());
  await stranger.getByText('We are closed right now.').waitFor();
  // `isVisible()` answers at once, so the closed notice has to be awaited first.
  expect(await stranger.getByLabel('Your message').isVisible()).toBe(false);

  await button(agent, 'Resolve').click();
  await button(visitor, '4 ★').click();
  await visitor.getByText('Your rating was not saved. Try again.').waitFor();
  await button(visitor, '4 ★').click();
  await button(visitor, '4 ★').waitFor({ state: 'hidden' });
  // The stranger's page is not reloaded: it has to notice by itself that the chat is open again.
  await setChat({ businessHoursId: null });
  await stranger.getByLabel('Your message').waitFor();
});

test('of two managers who take a conversation at once, the second is told', async () => {
  const id = await customerWrites(service(), 'Dalia', 'Hello');
  const second = await newVisitor({ as: 'owner' });
  // Cut off from the stream, her page does not hear that somebody else was quicker and goes on
  // offering the button.
  await second.route('**/support/stream*', (route) => route.abort());
  const [first] = await Promise.all([
    agentAt(`${INBOX}/${id}`, 'manager'),
    second.goto(url(`${INBOX}/${id}`)),
  ]);
  // "Take over" where it was routed to somebody.
  const take = (page: Page) => page.getByRole('button', { name: /^Take/ });
  const isWith = (page: Page, name: string) =>
    page.locator('.sup-handler', { hasText: name }).waitFor();
  // Her page must have loaded while the conversation was still free. Were the other press to come
  // first, she would see the new holder from the start and there would be no conflict.
  await take(second).waitFor();
  await take(first).click();
  await isWith(first, 'Sarah');
  await take(second).click();
  await second.getByText('Another agent already took this conversation.').waitFor();
  // Nobody has read that within the same second.
  await clock().advance(SECOND_MS);
  // She has now been told who holds it, so the same press counts as a takeover and succeeds. The
  // manager's page, whose stream stands, shows the handler change from Sarah to Layla.
  await take(second).click();
  await isWith(first, 'Layla');
});

test('a reply whose answer is lost is sent once, across conversations and edits', async () => {
  const id = await customerWrites(service(), 'Bilal', 'Hello');
  const page = await agentAt(`${INBOX}/${id}`);
  const box = replyBoxOf(page);
  // Returns with the message stored by the service but an error on the page, which has not learned
  // that it arrived. The text stays in the box, ready to be sent again.
  async function sendUnheard(text: string): Promise<void> {
    await loseNextAnswer(page, '**/reply');
    await box.fill(text);
    await box.press('Enter');
    await page.locator('.sup-composer [role=alert]').waitFor();
  }

  await sendUnheard('One');
  await row(page, 'Mina Park').click();
  await told(page, 'green armchair');
  // The box on screen belongs to the other conversation and is empty, yet closing the page must
  // still ask, because the unsent reply is kept for Bilal.
  expect(await box.inputValue()).toBe('');
  expect(await asksBeforeClosing(page)).toBe(true);
  await row(page, 'Bilal').click();
  await page.getByText('Your unsent reply was kept.').waitFor();
  await box.press('Enter');
  await expect.poll(() => box.inputValue()).toBe('');
  expect(await asksBeforeClosing(page)).toBe(false);

  await sendUnheard('Two');
  await box.fill('Three');
  await box.press('Enter');
  // The box no longer holds what was sent before, so this Enter settles the fate of "Two" and
  // leaves "Three" unsent. It takes another Enter to send it.
  await page.getByText('Your first attempt had arrived after all.').waitFor();
  await box.press('Enter');
  await told(page, 'Three');
  // "One" was sent twice and "Two" once, and each is there once: the repeat was recognised as the
  // same reply.
  expect(received(id)).toEqual(['Hello', 'One', 'Two', 'Three']);
});

test('a stream that is cut catches up by itself, and the menu keeps its channels meanwhile', async () => {
  const id = await customerWrites(service(), 'Noura', 'Hello');
  const page = await newVisitor({ as: 'support' });
  await page.route('**/support/stream*', (route) => route.abort());
  await page.goto(url(`${INBOX}/${id}`));
  await replyBoxOf(page).fill('Half a thought');
  const email = page.locator('a[href$="channel=email"]').first();
  await email.waitFor();
  // Blocked only after the email link has been seen, so that the menu has channels to keep.
  await page.route('**/support/channels', (route) => route.abort());
  // Listens before the message that sets off the request. The failure proves that the page did ask
  // for the channels anew; without it, the menu could look right simply because nothing had
  // happened.
  const isUnheard = page.waitForEvent('requestfailed', (one) => one.url().endsWith('/channels'));
  await customerWrites(service(), 'Noura', 'Anybody there?');
  // From here the page's own next attempt gets through. There is no reload, which would also lose
  // the half-written reply.
  await page.unroute('**/support/stream*');
  await Promise.all([isUnheard, told(page, 'Anybody there?')]);
  expect(await email.count()).toBe(1);
  expect(await replyBoxOf(page).inputValue()).toBe('Half a thought');
});

test('a second tab learns what was read, and the keyboard keeps its place in the header', async () => {
  const id = await customerWrites(service(), 'Samir', 'Hello');
  const list = await agentAt(INBOX);
  const unread = row(list, 'Samir').getByRole('img', { name: '1 unread' });
  await unread.waitFor();
  const page = await agentAt(`${INBOX}/${id}`);
  // Nothing is done on the first page: opening the conversation on the other one clears the mark
  // here.
  await unread.waitFor({ state: 'detached' });
  const priority = page.locator('.sup-header').getByLabel('Priority');
  for (const key of ['ArrowDown', 'ArrowDown', 'Enter']) await priority.press(key);
  await told(page, 'set the priority');
  expect(await priority.inputValue()).toBe('urgent');
  // Saving draws the header afresh, and the focus must still be on a select there, or the next key
  // would go nowhere.
  await page.locator('.sup-header select:focus').waitFor();
});

test('from a row to the reply is one key, Escape leads back, and the next customer has the focus', async () => {
  await customerWrites(service(), 'Amal', 'Hello');
  await customerWrites(service(), 'Bilal', 'Hello');
  // Sorted by the most recent, Bilal stands before Amal, since he wrote last. She is therefore the
  // next one when he is resolved.
  const page = await agentAt(`${INBOX}?sort=recent`, 'owner');
  await row(page, 'Bilal').press('Enter');
  await page.locator('.sup-composer textarea:focus').waitFor();
  await page.keyboard.press('Escape');
  // `and` asks that the row itself has the focus, not something inside it.
  await row(page, 'Bilal').and(page.locator(':focus')).waitFor();
  await button(page, 'Resolve').click();
  await row(page, 'Amal').and(page.locator(':focus')).waitFor();
  await row(page, 'Bilal').waitFor({ state: 'detached' });
  // Checked again once Bilal's row has left, because taking a row out of the list could lose the
  // focus that was right a moment ago.
  await row(page, 'Amal').and(page.locator(':focus')).waitFor();

  // An answer takes the row to the end of those who wait.
  await page.goto(url(`${INBOX}?sort=waiting`));
  const rowAt = (at: number) => page.locator('.sup-row').nth(at);
  // The ids are noted before the order changes. With A and B in front, answering A moves it behind
  // the others.
  const [first, second] = await Promise.all([0, 1].map((at) => rowAt(at).getAttribute('data-id')));
  await rowAt(0).press('Enter');
  await page.locator('.sup-composer textarea:focus').waitFor();
  await page.keyboard.type('On its way.');
  await page.keyboard.press('Enter');
  await page.locator(`li:not(:first-child) > [data-id="${first}"]`).waitFor();
  await button(page, 'Resolve').click();
  // Resolving A must lead to B, who was next when A was opened. Nobody follows A at its new place,
  // so going by the present position would not find B.
  await page.locator(`[data-id="${second}"]:focus`).waitFor();
});

test('the panel shows the deals of the linked customer, and the task that was made from it', async () => {
  const page = await agentAt(`${INBOX}/${supportId('conversation marina')}`, 'owner');
  const panel = page.getByRole('complementary', { name: 'Customer and ticket' });
  const deals = panel.getByRole('heading', { name: 'Deals' });
  await deals.waitFor();
  await button(page, 'Unlink').click();
  // The deals depend on the link alone: they go when it is removed and return when the same
  // customer is linked again.
  await deals.waitFor({ state: 'detached' });
  await button(page, 'Link existing customer').click();
  await page.getByRole('dialog').getByRole('searchbox').fill('Marina');
  await page.getByRole('dialog').getByRole('button', { name: 'Marina' }).click();
  await deals.waitFor();
  await button(page, 'Booking').click();
  await expect
    .poll(() => page.getByRole('dialog').getByLabel('Visitor’s name').inputValue())
    .toBe('Karim Mansour');
  await page.keyboard.press('Escape');
  await button(page, 'Task').click();
  await page.getByLabel('Task name').fill('Call the loading bay');
  await button(page, 'Create').click();
  await page.getByText('The task was created').waitFor();
  await page.keyboard.press('Escape');
  // The panel lists the new task without a reload, and its link leads to the task's own page.
  await panel.getByRole('link', { name: 'Call the loading bay' }).click();
  await page.waitForURL(/work\/tasks\//);
});

test('earlier messages and new ones leave the reader in place, without a gap', async () => {
  const lines = Array.from({ length: 60 }, (_, index) => `Line ${index}.`);
  const page = await agentAt(`${INBOX}/${await customerWrites(service(), 'Lena', ...lines)}`);
  const earlier = button(page, 'Load earlier messages');
  // Gives undefined when the line has no box on the page. `Number` turns that into NaN, which is
  // not less than 2, so a line that vanished fails the test.
  const place = async () => (await page.getByRole('log').getByText('Line 10.').boundingBox())?.y;
  // A click scrolls to its button by itself. Doing so beforehand keeps that movement out of the
  // measurement.
  await earlier.scrollIntoViewIfNeeded();
  const before = await place();
  await earlier.click();
  await told(page, 'Line 9.');
  await customerWrites(service(), 'Lena', 'Still there?');
  await told(page, 'Still there?');
  // The 60 lines and the new one make 61: fewer would be a gap, more a message shown twice.
  expect(await page.locator('.sup-bubble').count()).toBe(61);
  // A shift from 212 to 212.6 is rounding and passes; a jump by the height of a single message
  // does not.
  expect(Math.abs(Number(await place()) - Number(before))).toBeLessThan(2);
});

test('in the office a manager sends a template, makes a task and starts live support', async () => {
  const page = await newVisitor({ as: 'owner' });
  await openInSheet(page, url(), `support/inbox/${supportId('conversation hinge')}`);
  await page.getByLabel('Choose a template').selectOption('follow_up · en');
  await page.getByLabel('Value 1').fill('Farah');
  await page.getByLabel('Value 2').fill('the door');
  await button(page, 'Send template').click();
  // The two values fill the template's places in order, "Farah" first and "the door" second.
  await told(page, 'Hello Farah, we have news about the door.');

  await row(page, 'Mina Park').click();
  await told(page, 'green armchair');
  await button(page, 'Customer and ticket details').click();
  await page.getByRole('tab', { name: 'Details' }).click();
  await button(page, 'Create task').click();
  await button(page, 'Create').click();
  await page.getByText('The task was created and linked to this ticket.').waitFor();
  await page.keyboard.press('Escape');
  await button(page, 'Live support').click();
  await button(page, 'Start live support').click();
  await page.getByLabel('Invitation link', { exact: true }).waitFor();
  await page.keyboard.press('Escape');
  await button(page, 'Back to the conversation').click();
  // Starting live support also leaves the invitation in the conversation, visible once the details
  // are closed.
  await told(page, 'Live support invitation');
});
