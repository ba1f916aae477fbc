/*
 * Follows a reader through the mailbox: pictures, keyboard, search, trash, long conversations,
 * shared mailboxes and the way from a mail to a task. Mail that arrives during a test is filed
 * straight into the service's store, so the page has to notice it by itself, on a focus event or
 * when its clock is moved on. What the page then did is read either from its rows or from the
 * store's unread count. Tests that move the page's clock install it before the first visit, so
 * that the page's timers run on it. A test that changes a shared mailbox puts it back when it
 * ends.
 */
import type { Page } from 'playwright';
import { expect, onTestFinished, test } from 'vitest';
import { mailboxesOf } from '#service/areas/mailbox/mailboxes.ts';
import { fileMessage, threadsOf } from '#service/areas/mailbox/threads.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import { sampleId } from '#service/sample/ids.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button } from '#tests/support/controls.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, service, company, clock } = prepareVisits({ strictness: 'specified' });

/**
 * The second part goes below the mailbox: `mailbox('hello', '/v/archive')` leads to the archive of
 * that mailbox, and without it the mailbox itself opens.
 */
const mailbox = (key: string, below = '') =>
  url(`/app/sample/email/m/${sampleId(`mailbox ${key}`)}${below}`);
/**
 * Builds addresses in the owner's mailbox only. Threads of another mailbox are reached through
 * `mailbox` with a path.
 */
const thread = (key: string) => mailbox('owner', `/t/${sampleId(`mail thread ${key}`)}`);
const row = (page: Page, text: string) => page.locator('.mb-row-open', { hasText: text });

test('pictures come only on request, and an archived thread is found again', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url('/app/sample/email'));
  await row(page, 'Five colours for winter').click();
  const mail = page.frameLocator('.mb-frame iframe');
  await mail.getByText('Travertine is back').waitFor();
  // Counted without waiting, which is sound only because the mail's text was already seen in the
  // frame.
  expect(await mail.locator('img').count()).toBe(0);
  // Only the first request for the pictures fails. Nobody presses the button again, so the page
  // has to keep the text readable, say what happened and fetch the pictures by itself.
  await page.route('**/body?images=1', (route) => route.abort(), { times: 1 });
  await button(page, 'Show pictures').click();
  await page.getByText('Velkari cannot be reached').waitFor();
  await mail.getByText('Travertine is back').waitFor();
  await mail.getByAltText('The winter palette').waitFor();

  await page.locator('.mb-reader-bar').getByLabel('Archive').press('Enter');
  await row(page, 'Five colours for winter').waitFor({ state: 'detached' });
  // The archived row had led to the open mail. Focus has to land on a remaining row, or someone at
  // the keyboard would lose their place.
  await page.locator('.mb-row-open:focus').waitFor();
  await page.getByLabel('Search this mailbox').fill('travertine');
  await row(page, 'Five colours for winter').waitFor();
});

test('arrows walk the rows, Enter leads into the mail, and Escape back to its row', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url('/app/sample/email'));
  const rows = page.locator('.mb-row-open');
  await rows.first().focus();
  await page.keyboard.press('ArrowDown');
  // A second round shows that Escape leaves the row in a state from which Enter works again. One
  // press of ArrowDown from the first row gives index 1, so both rounds have to end there.
  for (const _look of ['first', 'second']) {
    await page.keyboard.press('Enter');
    await page.locator('.mb-thread h2:focus').waitFor();
    await page.keyboard.press('Escape');
    await rows.nth(1).and(page.locator(':focus')).waitFor();
  }
});

test('an open conversation takes in the answer that arrives, and its row marks it read', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(thread('budget'));
  await page.locator('.mb-card').first().waitFor();
  // Files the answer in the store behind the page's back, as if it had come from outside. The
  // thread id puts it into the open conversation.
  const answer = (text: string) =>
    service().store.transaction(() =>
      fileMessage(company(), sampleId('mailbox owner'), {
        threadId: sampleId('mail thread budget'),
        from: { address: 'manager@sample.example', name: 'Sarah \u202ellehctiM' },
        to: [{ address: 'owner@sample.example', name: '' }],
        subject: 'Studio budget for next quarter',
        text,
        folder: 'inbox',
      }),
    );
  const isRead = () => threadsOf(company()).get(sampleId('mail thread budget')).unreadCount === 0;
  await answer('The second draft.');
  // Stands for a person who comes back to the window, upon which the page has to look for news
  // without a click.
  await page.evaluate(() => dispatchEvent(new Event('focus')));
  await page.locator('.mb-plain-text', { hasText: 'The second draft.' }).waitFor();
  // The sender's name holds a character that makes the letters after it run from right to left. It
  // has to be dropped, so that the letters are shown in the order in which they were stored.
  await page.getByText('Sarah llehctiM').first().waitFor();
  await expect.poll(isRead).toBe(true);

  await answer('The third draft.');
  // The thread is already open, so pressing its row again has to fetch the new answer rather than
  // do nothing.
  await row(page, 'Studio budget').click();
  await page.locator('.mb-plain-text', { hasText: 'The third draft.' }).waitFor();
  await expect.poll(isRead).toBe(true);
});

test('a search says that older hits are missing', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(mailbox('hello'));
  await page.getByLabel('Search this mailbox').fill('delivery note');
  await page.getByText('The newest 50 are shown.').waitFor();
  expect(await page.locator('.mb-row').count()).toBe(50);
});

test('what was read stays below the pointer among the unread, and what is thrown away leaves a search', async () => {
  for (const name of ['First', 'Second', 'Third']) {
    await service().store.transaction(() =>
      fileMessage(company(), sampleId('mailbox owner'), {
        from: { address: 'walk@x.example', name: '' },
        to: [],
        subject: `${name} walk`,
        text: 'Walk',
        folder: 'inbox',
      }),
    );
    // Gives each mail a later time than the one before, so the newest-first order is certain:
    // Third, Second, First.
    await clock().advance(1);
  }
  const page = await newVisitor({ as: 'owner' });
  await page.goto(mailbox('owner'));
  await page.getByRole('tab', { name: 'Unread' }).click();
  const rows = page.locator('.mb-row', { hasText: ' walk' });
  for (const name of ['Third', 'Second']) {
    // Waits for the unread list to be fetched again after a mail was opened. Only then does it
    // mean something that the read row is still there.
    const reloaded = page.waitForResponse(/threads\?.*unread=1/);
    await row(page, `${name} walk`).click();
    await page.locator('.mb-thread').getByText(`${name} walk`).waitFor();
    await reloaded;
  }
  await row(page, 'Second walk').hover();
  // Index 1 is "Second walk" only while "Third walk", read by now, still stands above it. Had the
  // reload taken the read row out, this would throw away the wrong mail.
  await rows.nth(1).getByLabel('Move to trash').click();
  await row(page, 'Second walk').waitFor({ state: 'detached' });
  await page.getByText('Choose a conversation to read it').waitFor();
  expect(await rows.count()).toBe(2);

  await page.getByRole('tab', { name: 'All' }).click();
  await page.getByLabel('Search this mailbox').fill('walk');
  // A third hit means that the search also finds the mail in the trash.
  await rows.nth(2).waitFor();
  // Thrown away before, it comes last.
  await expect.poll(() => rows.last().textContent()).toContain('Second walk');
  await page.getByLabel('Select First walk').click();
  const searchedAgain = page.waitForResponse('**/search?*');
  await page.locator('.mb-bulk').getByLabel('Move to trash').click();
  // The row has to be judged after the search was answered again. "Third walk" and "Second walk"
  // remain, the latter although it lies in the trash, because it was there before this search.
  await searchedAgain;
  await row(page, 'First walk').waitFor({ state: 'detached' });
  expect(await rows.count()).toBe(2);
  // Who threw it away by mistake looks for it.
  await page.getByLabel('Search this mailbox').fill('');
  // An ordinary row shows that the search was left, so the same word typed next starts a fresh one
  // that finds "First walk" in the trash.
  await row(page, 'Lobby finishes').waitFor();
  await page.getByLabel('Search this mailbox').fill('walk');
  await row(page, 'First walk').click();
  const reader = page.locator('.mb-reader');
  await reader.getByText('Trash', { exact: true }).waitFor();
  await reader.getByLabel('Restore').click();
  await page.goto(mailbox('owner'));
  await row(page, 'First walk').waitFor();
});

test('150 threads go to the trash at once, and come back', async () => {
  const page = await newVisitor({ as: 'owner' });
  const rows = page.locator('.mb-row');
  // The second round needs the first: 160 threads in the archive less 150 leave 10, and the trash
  // then holds the 150 that are restored, which leaves 0.
  for (const [view, action, notice, left] of [
    ['archive', 'Move to trash', 'Moved to Trash: 150', 10],
    ['trash', 'Restore', 'Conversations updated: 150', 0],
  ] as const) {
    await page.goto(mailbox('hello', `/v/${view}`));
    // A page holds 50 rows, so two presses bring the list to 100 and then 150. The last expected
    // row is at index `count - 1`.
    for (const count of [100, 150]) {
      await button(page, 'Load more').click();
      await rows.nth(count - 1).waitFor({ state: 'attached' });
    }
    await page.getByRole('status').getByText('More entries are shown').waitFor();
    await page.getByLabel('Select Delivery note 4360').click();
    await page.getByLabel('Select all').click();
    await page.locator('.mb-bulk').getByLabel(action).click();
    await page.getByText(notice).waitFor();
    await expect.poll(() => rows.count()).toBe(left);
  }

  // A folder is not said to be empty because its first page is.
  await page.goto(mailbox('hello', '/v/archive'));
  await page.getByLabel('Select Delivery note 4360').click();
  await page.getByLabel('Select all').click();
  // Every reload of the list fails now. The 50 rows on show leave and nothing takes their place,
  // although 110 of the 160 threads are still in the archive, so "Load more" has to stay on offer.
  await page.route('**/threads?*', (route) => route.abort());
  await page.locator('.mb-bulk').getByLabel('Move to trash').click();
  await page.getByText('Moved to Trash: 50').waitFor();
  await page.unroute('**/threads?*');
  await button(page, 'Load more').click();
  // The list may load on by itself once it is drawn.
  await expect.poll(() => rows.count()).toBeGreaterThan(0);
});

test('a long conversation opens at its newest mail', async () => {
  const threadId = sampleId('mail thread long');
  const from = { address: 'manager@sample.example', name: 'Sarah' };
  await service().store.transaction(() => {
    for (let place = 1; place <= 40; place++) {
      const text = `Answer ${place}`;
      const mail = { threadId, from, to: [], subject: 'Lobby', text, unread: false };
      fileMessage(company(), sampleId('mailbox owner'), { ...mail, folder: 'archive' });
    }
  });
  const page = await newVisitor({ as: 'owner', theme: 'dark' });
  await page.goto(thread('long'));
  const newest = page.locator('.mb-plain-text', { hasText: 'Answer 40' });
  // Gives undefined until the mail is drawn, which fails the comparison, and the poll tries again.
  const top = async () => (await newest.boundingBox())?.y;
  await expect.poll(top).toBeLessThan(700);
  // Printing lays the page out anew. The newest mail has to be in view afterwards as it was
  // before.
  await page.pdf();
  await expect.poll(top).toBeLessThan(700);

  // On paper nobody can scroll to the others, nor read pale letters.
  await page.emulateMedia({ media: 'print' });
  // A conversation scrolled inside its own box would leave the document about as tall as the
  // window. A height above 2000 shows that the mails are laid out below one another on paper.
  const length = await page.evaluate(() => document.documentElement.scrollHeight);
  expect(length).toBeGreaterThan(2000);
  // The visitor uses the dark theme, so a dark ink here shows that print does not take over its
  // pale letters.
  const ink = await newest.evaluate((text) => getComputedStyle(text).color);
  expect(ink).toBe('rgb(25, 34, 52)');
  await page.goto(mailbox('owner'));
  await row(page, 'Lobby finishes').waitFor();
});

test('an answer that arrives below the fold is neither answered nor read until it was shown', async () => {
  const threadId = sampleId('mail thread busy');
  const write = (name: string, count: number) =>
    service().store.transaction(() => {
      const from = { address: `${name}@x.example`, name };
      // Eighty lines make each mail so tall that the next one begins below the visible part.
      const mail = { threadId, from, to: [], subject: 'Salary', text: 'One\n'.repeat(80) };
      for (let place = 0; place < count; place++) {
        fileMessage(company(), sampleId('mailbox owner'), { ...mail, folder: 'inbox' });
      }
    });
  const unread = () => threadsOf(company()).get(threadId).unreadCount;
  await write('Sarah', 1);
  const page = await newVisitor({ as: 'owner' });
  await page.goto(thread('busy'));
  await expect.poll(unread).toBe(0);

  await write('Enquiries', 1);
  await page.evaluate(() => dispatchEvent(new Event('focus')));
  const news = button(page, 'New message below');
  await news.waitFor();
  await button(page, 'Reply').first().click();
  const composer = page.getByRole('dialog', { name: 'Reply' });
  // The reply has to go to the writer of the mail that was on show, not to the one whose answer
  // waits unseen below.
  await composer.getByText('Sarah', { exact: true }).waitFor();
  await button(composer, 'Close').click();
  // Opening and closing a reply must not count as having read the new mail.
  expect(unread()).toBe(1);
  await news.click();
  await expect.poll(unread).toBe(0);
  await news.waitFor({ state: 'detached' });
});

test('a list that was scrolled on shows new mail, and stays as long when a thread far down gets a star', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.clock.install();
  const rows = page.locator('.mb-row');
  await page.goto(mailbox('hello', '/v/archive'));
  await button(page, 'Load more').click();
  await rows.nth(99).waitFor({ state: 'attached' });
  await service().store.transaction(() =>
    fileMessage(company(), sampleId('mailbox hello'), {
      from: { address: 'news@x.example', name: '' },
      to: [],
      subject: 'Just in',
      text: '',
      folder: 'archive',
    }),
  );
  // Moves the page's clock on by a minute, so its regular look for new mail happens now instead of
  // after a real wait.
  await page.clock.fastForward(MINUTE_MS);
  await row(page, 'Just in').waitFor();
  // The new mail joins the 100 rows already loaded; none of them may drop out to make room.
  expect(await rows.count()).toBe(101);
  await rows.nth(99).hover();
  // A request with a cursor is one for a further page, so this waits until the list was fetched
  // beyond its first 50.
  const reloaded = page.waitForResponse(/threads\?.*cursor=/);
  await rows.nth(99).getByLabel('Star', { exact: true }).click();
  await reloaded;
  await rows.nth(99).getByLabel('Remove star').waitFor({ state: 'attached' });
  // Two pages of 50 were fetched again, which now include the new mail. The starred row at index
  // 99 is just still among them; a reload of the first page alone would have lost it.
  expect(await rows.count()).toBe(100);
});

test('a mail becomes a task and a ticket', async () => {
  const page = await newVisitor({ as: 'owner' });
  for (const [create, open] of [
    ['Create task', 'Open the task'],
    ['Create ticket', 'Open the ticket'],
  ] as const) {
    await page.goto(thread('lobby'));
    await page.getByText('moss and sand').last().waitFor();
    await page.locator('.mb-card').getByLabel('More actions').waitFor();
    expect(await accessibilityFaults(page)).toEqual([]);
    await page.locator('.mb-card').getByLabel('More actions').click();
    await page.getByRole('menuitem', { name: create }).click();
    await button(page, create).click();
    await page.getByRole('link', { name: open }).click();
    // The mail area has to be gone first, because the subject checked next also stands in the mail
    // itself.
    await page.locator('.mb-area').waitFor({ state: 'detached' });
    await page.getByText('Lobby finishes: final selection').first().waitFor();
  }
});

test('a task that somebody writes from a mail outlasts the mail and its mailbox', async () => {
  const page = await newVisitor({ as: 'sales' });
  await page.clock.install();
  await page.goto(mailbox('hello', `/t/${sampleId('mail thread villa')}`));
  await page.locator('.mb-card').getByLabel('More actions').click();
  await page.getByRole('menuitem', { name: 'Create task' }).click();
  const description = page.getByRole('dialog').getByLabel('Description');
  await description.fill('Half a thought');

  const mailboxes = mailboxesOf(company());
  const shared = mailboxes.get(sampleId('mailbox hello'));
  const keep = (mailbox: typeof shared) =>
    service().store.transaction(() => void mailboxes.save(mailbox));
  // Registered before the members are taken away, so the mailbox other tests use gets them back
  // even if this one fails.
  onTestFinished(() => keep(shared));
  // Without members the visitor loses the mailbox while the task's form is open. The page learns
  // of it when its clock is moved on, and the form must not close with the mail.
  await keep({ ...shared, members: [] });
  await page.clock.fastForward(MINUTE_MS);
  await page.locator('.mb-reader').getByText('It may have been removed').waitFor();
  await page.locator('.mb-nav', { hasText: 'Enquiries' }).waitFor({ state: 'detached' });
  expect(await description.inputValue()).toBe('Half a thought');
});

test('a viewer reads a reply that Ailune drafts, and is not led to send it', async () => {
  const page = await newVisitor({ as: 'employee' });
  await page.goto(mailbox('hello', `/t/${sampleId('mail thread villa')}`));
  await button(page, 'Ailune').click();
  await page.getByRole('menuitem', { name: 'Draft a reply' }).click();
  await page.getByText('Ailune never sends mail.').waitFor();
  // Meaningful only after the wait above: before the draft is shown, the count would be zero in
  // any case.
  expect(await button(page, 'Use as reply').count()).toBe(0);
});

test('the office’s sheet has the folders in a pane of its own', async () => {
  const page = await newVisitor({ as: 'owner' });
  const sheet = await openInSheet(page, url(), 'email');
  await sheet.locator('.mb-nav-pane').getByText('Trash').dispatchEvent('click');
  await row(page, 'Car park closed').click();
  await sheet.locator('.mb-plain-text').getByText('Level 2 is closed').waitFor();
});
